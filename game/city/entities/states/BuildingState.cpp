#include "game/city/entities/states/BuildingState.h"

// Time passes without the player.
const char* BuildingState::Bubble() const {
  bool waits = buildingStateType != ::BuildingStateType::Cooldown && buildStep.type != BuildingStepType::Time;
  return waits ? "Sprite/Glyphs/build" : nullptr;
}
