#pragma once
#include "game/city/entities/states/PreparingState.h"

// A friend's help shortens the timer that waits behind this state.
class AcceptHelpSpeedUpState : public PreparingState {
 public:
  AcceptHelpSpeedUpState() : PreparingState(::PreparingType::Helping) { keepsPreviousState = true; }
};
