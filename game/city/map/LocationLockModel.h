#pragma once
#include "engine/base/Describe.h"
#include "engine/base/Streams.h"
#include "game/base/TimerManager.h"
#include "game/profile/PayData.h"
#include "game/rules/records/DbLocations.h"

class ProfileLocationData;

enum class LocationState {
  Locked = 0,
  OpenedForUnlock = 1,  // its quests are running
  CanBeVisited = 2,
  CloseTimer = 3,  // can be visited, but not for long
  Finished = 4
};
constexpr auto NamesOf(LocationState) {
  using enum LocationState;
  return Names<LocationState>({{"Locked", Locked},
                               {"OpenedForUnlock", OpenedForUnlock},
                               {"CanBeVisited", CanBeVisited},
                               {"CloseTimer", CloseTimer},
                               {"Finished", Finished}});
}

// May the player go there?
class ILocationLockModel : public Living {
 public:
  Event<LocationState> OnStateChanged;

  explicit ILocationLockModel(const DbLocation& data) : Data(data) {}
  virtual ~ILocationLockModel() = default;
  virtual LocationState State() const = 0;
  bool IsOpened() const { return State() == LocationState::CanBeVisited || State() == LocationState::CloseTimer; }

  const DbLocation& Data;
};

// The lock of one of the player's own locations. It follows quests, level and time by itself.
class LocationLockModel : public ILocationLockModel {
 public:
  LocationLockModel(const DbLocation& data, const ProfileLocationData* visited);

  LocationState State() const override { return state; }
  Stream<LocationState> StateChangedObservable() { return StreamOf(this, &LocationLockModel::OnStateChanged); }
  const std::vector<int>& LockingQuests() const { return lockingQuests; }
  std::optional<int> LockObject() const;  // the building that still has to be finished there
  std::optional<Moment> RemoveAt() const { return removeAt; }
  const TimerPtr& CloseTimer() const { return closeTimer; }  // null as long as it stays open
  int GetExpeditionActiveQuestId() const;                    // -1 without one

  void MakeCloseTimer(Moment closeTime);
  void TryToOpenWithCash(PayConfirmType payConfirmType, Callback<PayResult> callback);
  static void CheatUnlockLocation(const std::string& id);

 private:
  LocationState GetLockState() const;
  void SetState(LocationState to);
  void FollowQuestsAndLevel();
  void OnNewQuestHolder(int questId);
  void OnQuestChanged(int questId);
  void OnLevelChanged(int level, int oldLevel);
  bool MayBeOpenedWithCash() const;
  void OpenWithCash();

  LocationState state = LocationState::Locked;
  std::vector<int> lockingQuests;
  std::optional<Moment> removeAt;
  TimerPtr closeTimer;
  Subscription waitForHolder;
};

// The same of a friend on a visit, as his city tells it.
class FriendLocationModel : public ILocationLockModel {
 public:
  FriendLocationModel(const DbLocation& data, LocationState state) : ILocationLockModel(data), state(state) {}

  LocationState State() const override { return state; }
  void SetState(LocationState to) { state = to; }
  bool KeeperUnlocked() const;  // has the friend finished the building that lifts the veil?

 private:
  LocationState state;
};

namespace LocationHelper {

std::string GetLocationFileName(const std::string& id);
std::optional<LocationState> GetPreviousState(LocationState state);  // from which the world map shows the change

}  // namespace LocationHelper
