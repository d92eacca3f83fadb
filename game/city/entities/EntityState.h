#pragma once
#include <memory>
#include <optional>

#include "engine/base/Event.h"
#include "game/base/TimerManager.h"
#include "game/config/EntityData.h"

enum class EntityStateType { Building, Disastering, Timer, Loot, Waiting, Preparing, Disabled, Coupon, Advertisement, ProductionQueue, Ghost };
constexpr auto NamesOf(EntityStateType) {
  using enum EntityStateType;
  return Names<EntityStateType>({{"Building", Building}, {"Disastering", Disastering}, {"Timer", Timer}, {"Loot", Loot},
                                 {"Waiting", Waiting}, {"Preparing", Preparing}, {"Disabled", Disabled}, {"Coupon", Coupon},
                                 {"Advertisement", Advertisement}, {"ProductionQueue", ProductionQueue}, {"Ghost", Ghost}});
}

enum class PreparingType { Resolving, Building, BuildingFinish, Looting, Starting, Helping, Demolishing };
enum class BuildingStateType { NoCooldown, Cooldown, CooldownComplete };
enum class DisasterType;

// A fire or a flood, as far as its building knows it.
class IDisaster : public Living {
 public:
  virtual ~IDisaster() = default;

  virtual DisasterType Type() const = 0;
  virtual int Id() const = 0;
  virtual Duration ProgressBarTime() const = 0;          // so long it takes to put it out
  virtual void Deactivate(Callback<bool> onAnswer) = 0;  // takes its price, and says whether it was paid
  virtual void RunOut() = 0;                             // nobody has put it out
};

// What an entity is doing. Its entity owns it and replaces it by the next one.
class EntityState : public Living {
 public:
  explicit EntityState(EntityStateType stateType) : stateType(stateType) {}
  virtual ~EntityState() = default;

  EntityStateType StateType() const { return stateType; }
  virtual void OnDestroy() {}  // it is being replaced
  virtual std::string ToString() const { return std::string(NameOf(stateType)); }

  // A state that only interrupts the one before keeps it here and gives it back when it is over.
  std::unique_ptr<EntityState> previousState;
  bool keepsPreviousState = false;

 private:
  EntityStateType stateType;
};

// A state with an end.
class TimerState : public EntityState {
 public:
  Event<> OnTimer;  // it has ended, by itself or by FinishTimer

  explicit TimerState(EntityStateType stateType) : EntityState(stateType) {}
  TimerState(Moment endTime, EntityStateType stateType);
  TimerState(Duration spanTime, EntityStateType stateType);

  const TimerPtr& Timer() const { return timer; }
  void MakeTimer(Moment endTime);
  void MakeTimer(Duration duration);

  void FinishTimer();
  void SpeedUpTimer(Duration offset);
  void Pause();  // keeps the time that is left
  void Resume();
  bool IsPaused() const { return pauseTimerLeft.has_value(); }

  void OnDestroy() override;
  std::string ToString() const override;

 protected:
  virtual void OnEnd();

 private:
  void Watch();

  TimerPtr timer;
  Subscription end;
  std::optional<Duration> pauseTimerLeft;
};

// A construction step that waits for the player, for its cooldown, or for its time.
class BuildingState : public TimerState {
 public:
  BuildingState(::BuildingStateType type, const BuildingStep& buildStep)
      : TimerState(EntityStateType::Building), buildingStateType(type), buildStep(buildStep) {}

  ::BuildingStateType BuildingStateType() const { return buildingStateType; }
  const BuildingStep& BuildStep() const { return buildStep; }

 private:
  ::BuildingStateType buildingStateType;
  BuildingStep buildStep;
};

class CooldownState : public BuildingState {
 public:
  CooldownState(const BuildingStep& buildStep, Moment endTime, Callback<> onComplete);
  CooldownState(const BuildingStep& buildStep, Callback<> onComplete);

  Duration CooldownTime() const { return Timer() ? Timer()->Duration() : Duration(0); }

 protected:
  void OnEnd() override;

 private:
  Callback<> onComplete;
};

// A short action that the server has to confirm. It takes at least its time, so that its animation can be seen.
class PreparingState : public TimerState {
 public:
  static constexpr Duration PREPARE_STATE_TIME = std::chrono::milliseconds(1800);

  Event<> OnPrepared;  // the time is over and the answer is here, whichever came last

  explicit PreparingState(::PreparingType preparingType, Duration duration = PREPARE_STATE_TIME)
      : TimerState(Clock::Now() + duration, EntityStateType::Preparing), preparingType(preparingType), doneAt(Timer()->EndTime()) {}

  ::PreparingType PreparingType() const { return preparingType; }
  Moment DoneAt() const { return doneAt; }  // what follows counts from here, however late the answer comes
  void Prepare();  // the answer is here

 protected:
  void OnEnd() override;

 private:
  ::PreparingType preparingType;
  Moment doneAt;
  bool prepared = false;
};

// An obstacle is being cleared away.
class DemolishingState : public PreparingState {
 public:
  static constexpr Duration DURATION = std::chrono::milliseconds(3500);

  DemolishingState() : PreparingState(::PreparingType::Demolishing, DURATION) {}
};

// A friend's help shortens the timer that waits behind this state.
class AcceptHelpSpeedUpState : public PreparingState {
 public:
  AcceptHelpSpeedUpState() : PreparingState(::PreparingType::Helping) { keepsPreviousState = true; }
};

// A factory at work, then with its goods at the door, then handing them over.
class ProductionState : public TimerState {
 public:
  Event<int> OnProductionEnd;  // productionId

  ProductionState(int currentProductionId, Moment endTime)
      : TimerState(endTime, EntityStateType::Timer), currentProductionId(currentProductionId) {}

  int CurrentProductionId() const { return currentProductionId; }
  void ProductionFinished() { OnProductionEnd.Raise(currentProductionId); }

 protected:
  void OnEnd() override;

 private:
  int currentProductionId;
};

class ProductionLootState : public EntityState {
 public:
  explicit ProductionLootState(int productionId) : EntityState(EntityStateType::Loot), productionId(productionId) {}
  int ProductionId() const { return productionId; }

 private:
  int productionId;
};

class ProductionLootingState : public PreparingState {
 public:
  explicit ProductionLootingState(int productionId) : PreparingState(::PreparingType::Looting), productionId(productionId) {}
  int ProductionId() const { return productionId; }

 private:
  int productionId;
};

// Fire or water rages in a building. What it was doing waits behind this state.
class DisasteringState : public TimerState {
 public:
  DisasteringState(Moment endTime, Ref<IDisaster> disaster, Callback<> onEnd)
      : TimerState(endTime, EntityStateType::Disastering), disaster(disaster), onEnd(std::move(onEnd)) {
    keepsPreviousState = true;
  }

  const Ref<IDisaster>& Disaster() const { return disaster; }

 protected:
  void OnEnd() override;

 private:
  Ref<IDisaster> disaster;
  Callback<> onEnd;
};
