#pragma once
#include "game/city/entities/states/PreparingState.h"

// An obstacle is being cleared away.
class DemolishingState : public PreparingState {
 public:
  static constexpr Duration DURATION = std::chrono::milliseconds(3500);

  DemolishingState() : PreparingState(::PreparingType::Demolishing, DURATION) {}
};
