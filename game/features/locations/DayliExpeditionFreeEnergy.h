#pragma once
#include "engine/base/Json.h"
#include "engine/base/Streams.h"
#include "game/base/TimerManager.h"
#include "game/profile/OfPlayer.h"
#include "game/rules/Resource.h"

// Once a day there is some energy for expeditions for nothing.
class DayliExpeditionFreeEnergy : public OfPlayer<DayliExpeditionFreeEnergy> {
 public:
  explicit DayliExpeditionFreeEnergy(const Json& profile);

  ReadOnlyRxProperty<bool> HaveAwardEnergy() const { return haveAwardEnergy; }
  bool IsAwaited() const { return !haveAwardEnergy.Value() && !nextFreeEnergyTimer; }  // asked for, and not here yet
  int AwardEnergyCount() const { return awardEnergyCount; }
  std::shared_ptr<IReadOnlyTimer> NextFreeEnergyTimer() const { return nextFreeEnergyTimer; }  // null while there or awaited

  Stream<std::vector<Resource>> OnGetFreeEnergyObservable() const { return onGetFreeEnergySubject; }

  void GetFreeEnergy();

 private:
  void MakeTimer(int64_t serverTime);
  void OnTimer();
  void OnAnswer(const Json::Object& answer);

  BehaviourSubject<bool> haveAwardEnergy{false};
  int awardEnergyCount = 0;
  TimerPtr nextFreeEnergyTimer;
  Subject<std::vector<Resource>> onGetFreeEnergySubject;
};
