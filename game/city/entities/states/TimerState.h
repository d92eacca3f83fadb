#pragma once
#include "game/base/TimerManager.h"
#include "game/city/entities/states/EntityState.h"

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
  void EndAt(Moment endTime);  // instead of when it would have ended
  // What interrupts a wait doesn't prolong it: the server goes on counting.
  void Pause();
  void Resume();
  bool IsPaused() const { return pausedEnd.has_value(); }

  void OnDestroy() override;
  std::string ToString() const override;

 protected:
  virtual void OnEnd();

 private:
  void Watch();

  TimerPtr timer;
  Subscription end;
  std::optional<Moment> pausedEnd;
};
