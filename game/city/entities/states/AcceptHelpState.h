#pragma once
#include "game/city/entities/states/PreparingState.h"

// The player thanks a friend for his help. What the building was doing waits behind this state until the server has said what came of it.
class AcceptHelpState : public PreparingState {
 public:
  bool HasCollected = false;  // else it has only saved time

  AcceptHelpState() : PreparingState(::PreparingType::Helping) { keepsPreviousState = true; }
};
