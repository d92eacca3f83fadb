#pragma once
#include "engine/base/Callback.h"
#include "game/city/entities/states/BuildingState.h"

// The workers need a while before the step can be finished.
class CooldownState : public BuildingState {
 public:
  CooldownState(const BuildingStep& buildStep, Moment endTime, Callback<> onComplete);

  Duration CooldownTime() const { return Timer() ? Timer()->Duration() : Duration(0); }

 protected:
  void OnEnd() override;

 private:
  Callback<> onComplete;
};
