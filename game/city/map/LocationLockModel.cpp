/*
 * Works out whether the player may go to a location and moves that answer on as quests, level and
 * time change. The constructor settles a first state and subscribes to quests and level where the
 * lock still depends on them. Their events lead through GetLockState to SetState, which tells the
 * listeners. Entering Locked also starts a wait for the opening quest, whose offer asks the server
 * to open the place. Paying with cash sends that request at once and ends the wait.
 */
#include "game/city/map/LocationLockModel.h"

#include <fmt/format.h>

#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/LocationsController.h"
#include "game/city/placement/IQuests.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

LocationLockModel::LocationLockModel(const DbLocation& data, const ProfileLocationData* visited) : ILocationLockModel(data) {
  // The state begins as Locked, and SetState ignores an equal state. Leaving Locked here is what
  // lets a later SetState(Locked) count as a change and start the wait for the quest holder.
  if (visited && visited->RemoveAt) MakeCloseTimer(*visited->RemoveAt);
  else SetState(LocationState::CanBeVisited);
  // The valley is opened by its first quest, long before the player may go there.
  if (visited && visited->IsOpen && data.id != "valley") return;
  if (data.questHolderOpen) lockingQuests.push_back(*data.questHolderOpen);
  lockingQuests.insert(lockingQuests.end(), data.quests.begin(), data.quests.end());
  // With no condition at all the state from above stands, CanBeVisited or CloseTimer.
  if (lockingQuests.empty() && !data.level && !data.finishQuest) return;
  SetState(GetLockState());
  FollowQuestsAndLevel();
}

void LocationLockModel::FollowQuestsAndLevel() {
  bool isClosed = state == LocationState::Locked || state == LocationState::OpenedForUnlock;
  if (!isClosed && !(state == LocationState::CanBeVisited && Data.finishQuest)) return;
  if (!lockingQuests.empty() || Data.finishQuest) {
    IQuests::Current().OnQuestFinished.On(this, &LocationLockModel::OnQuestChanged);
    IQuests::Current().OnNewQuestHolder.On(this, &LocationLockModel::OnQuestChanged);
  }
  if (Data.level) Player::Level().OnLevelChanged.On(this, &LocationLockModel::OnLevelChanged);
}

// The finish quest outranks the other conditions. Without locking quests all_of is true and any_of
// false, so a location that asks only for level 12 goes from Locked at 11 straight to CanBeVisited
// at 12, without OpenedForUnlock.
LocationState LocationLockModel::GetLockState() const {
  auto& quests = IQuests::Current();
  if (Data.finishQuest && quests.IsQuestFinished(*Data.finishQuest)) {
    return removeAt && Clock::Now() > *removeAt ? LocationState::Finished : LocationState::CloseTimer;
  }
  bool areFinished = std::ranges::all_of(lockingQuests, [&](int quest) { return quests.IsQuestFinished(quest); });
  if (areFinished && Player::Level().Value() >= Data.level.value_or(0)) return LocationState::CanBeVisited;
  auto hasBegun = [&](int quest) { return quests.IsQuestActive(quest) || quests.CanActivateQuestHolder(quest); };
  return std::ranges::any_of(lockingQuests, hasBegun) ? LocationState::OpenedForUnlock : LocationState::Locked;
}

void LocationLockModel::SetState(LocationState to) {
  if (to == state) return;
  // The field changes before the event, so a listener that asks State() gets the new answer.
  state = to;
  if (state == LocationState::Locked) {
    waitForHolder.End();
    waitForHolder = IQuests::Current().OnNewQuestHolder.On(this, &LocationLockModel::OnNewQuestHolder);
  }
  OnStateChanged.Raise(state);
}

// The quest that leads there has been offered, so the server may prepare what stands there.
void LocationLockModel::OnNewQuestHolder(int questId) {
  if (state != LocationState::Locked || questId != Data.questHolderOpen) return;
  // With the wait ended, a second offer sends no second request. SetState starts a new wait if the
  // state comes back to Locked.
  waitForHolder.End();
  Player::Locations().Open(Data.id);
}

void LocationLockModel::OnQuestChanged(int questId) {
  // Both finished and newly offered quests arrive here: the first may complete the conditions, the
  // second may turn Locked into OpenedForUnlock.
  if (std::ranges::count(lockingQuests, questId)) SetState(GetLockState());
}

void LocationLockModel::OnLevelChanged(int level, int oldLevel) {
  // Just the step across the limit counts: for level 10, 9 to 10 and 8 to 11 pass, 10 to 11
  // doesn't. Data.level has a value, since FollowQuestsAndLevel subscribes only with one.
  if (oldLevel < *Data.level && level >= *Data.level) SetState(GetLockState());
}

std::optional<int> LocationLockModel::LockObject() const { return LocationsController::LockObject(Data.id); }

int LocationLockModel::GetExpeditionActiveQuestId() const {
  if (!Data.finishQuest) return -1;
  auto& quests = IQuests::Current();
  return quests.GetAnyActiveQuestOrParentRecursive(quests.GetExpeditionQuestHolderChildren(*Data.finishQuest, false));
}

void LocationLockModel::MakeCloseTimer(Moment closeTime) {
  Report::ErrorIf(closeTimer != nullptr, "Second finish location model");
  SetState(LocationState::CloseTimer);
  auto onTimer = [this] { state = LocationState::Finished; };
  closeTimer = MainController::Instance()->TimerManager().MakeTimer(closeTime, {this, onTimer});
  removeAt = closeTime;
}

// TryToOpenWithCash and OpenWithCash read unlockCost and questHolderOpen without asking again, so
// both must stay part of this condition.
bool LocationLockModel::MayBeOpenedWithCash() const { return state == LocationState::Locked && Data.unlockCost && Data.questHolderOpen; }

void LocationLockModel::TryToOpenWithCash(PayConfirmType payConfirmType, Callback<PayResult> callback) {
  if (!MayBeOpenedWithCash()) {
    Report::Error("try to open location with incorrect state");
    return callback(PayResult::Cancelled);
  }
  PayData data{.payConfirmType = payConfirmType, .what = Localization::GetLocationNameTag(Data.id)};
  // Looks at the lock afresh at each call, as the state may have changed since the payment began.
  // IsAlive comes first because the members can't be read once the model is gone.
  data.isWanted = [this, life = GetHandle()] { return life.IsAlive() && MayBeOpenedWithCash(); };
  auto onPaid = [this, callback](PayResult result) {
    // The request to open goes out before the caller hears of the success.
    if (result == PayResult::Success) OpenWithCash();
    callback(result);
  };
  Player::Currencies().TryToUseResources({{AwardType::cash, *Data.unlockCost}}, {this, onPaid}, std::move(data));
}

void LocationLockModel::OpenWithCash() {
  // Must come before SpecialEvent: were the opening quest offered while the wait still runs,
  // OnNewQuestHolder would send a second Open, without the cash flag.
  waitForHolder.End();
  Player::Locations().Open(Data.id, true);
  IQuests::Current().SpecialEvent(*Data.questHolderOpen);
}

void LocationLockModel::CheatUnlockLocation(const std::string& id) {
  auto& model = Player::Locations().GetLocationModel(id);
  auto lock = model.LockObject();
  if (lock && Player::City().HaveEntity(*lock, false, false, 1)) BuildingEntity::CheatFinishBuilding(*lock);
  // Bypasses GetLockState, so neither quests nor level are asked.
  model.SetState(LocationState::CanBeVisited);
}

bool FriendLocationModel::KeeperUnlocked() const {
  auto& city = FriendProfileController::Instance()->EntityController;
  return city && Data.objectUnlockBuildingMode && city->HaveEntity(*Data.objectUnlockBuildingMode, true, false, 1);
}

std::string LocationHelper::GetLocationFileName(const std::string& id) { return "default_map_" + id + ".dat"; }

std::optional<LocationState> LocationHelper::GetPreviousState(LocationState state) {
  switch (state) {
    case LocationState::Locked: return {};
    case LocationState::OpenedForUnlock: return LocationState::Locked;
    case LocationState::CanBeVisited: return LocationState::OpenedForUnlock;
    // CloseTimer and Finished end in the error below. Locked has no earlier state either, but
    // there the empty answer is expected.
    default: break;
  }
  Report::Error(fmt::format("GetPreviousState not implemented for {}", NameOf(state)));
  return {};
}
