#pragma once
#include "game/city/entities/states/TimerState.h"

enum class PreparingType { Resolving, Building, BuildingFinish, Looting, Starting, Helping, Demolishing };

// A short action that the server has to confirm. It takes at least its time, so that its animation can be seen.
class PreparingState : public TimerState {
 public:
  static constexpr Duration PREPARE_STATE_TIME = std::chrono::milliseconds(1800);

  Event<> OnPrepared;  // the time is over and the answer is here, whichever came last

  explicit PreparingState(::PreparingType preparingType, Duration duration = PREPARE_STATE_TIME)
      : TimerState(Clock::Now() + duration, EntityStateType::Preparing), preparingType(preparingType), doneAt(Timer()->EndTime()) {}

  ::PreparingType PreparingType() const { return preparingType; }
  Moment DoneAt() const { return doneAt; }  // what follows counts from here, as in the server's books, however late the answer comes
  bool IsMovable() const override { return preparingType != ::PreparingType::Resolving; }
  bool HasWorkers() const override { return true; }
  std::optional<TooltipType> Tooltip(const Entity&) const override;
  const char* ProgressText() const;  // the key of what it is busy with
  void Prepare();                    // the answer is here

 protected:
  void OnEnd() override;

 private:
  ::PreparingType preparingType;
  Moment doneAt;
  bool prepared = false;
};
