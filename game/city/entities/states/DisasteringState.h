#pragma once
#include "engine/base/Callback.h"
#include "game/city/entities/states/TimerState.h"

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

// Fire or water rages in a building. What it was doing waits behind this state.
class DisasteringState : public TimerState {
 public:
  DisasteringState(Moment endTime, Ref<IDisaster> disaster, Callback<> onEnd)
      : TimerState(endTime, EntityStateType::Disastering), disaster(disaster), onEnd(std::move(onEnd)) {
    keepsPreviousState = true;
  }

  const Ref<IDisaster>& Disaster() const { return disaster; }
  bool IsMovable() const override { return false; }

 protected:
  void OnEnd() override;

 private:
  Ref<IDisaster> disaster;
  Callback<> onEnd;
};
