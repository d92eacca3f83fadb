#include "game/city/entities/states/EntityState.h"

// A house takes its income along. Other buildings first hand out what they have made.
bool EntityState::CanMoveToWarehouse(BuildingType building) const {
  switch (stateType) {
    case EntityStateType::Timer:
    case EntityStateType::Loot:
    case EntityStateType::Preparing:
      return building == BuildingType::Simple || building == BuildingType::NewResidence || building == BuildingType::Yacht;
    case EntityStateType::ProductionQueue: return false;
    default: return true;
  }
}

const char* EntityState::Bubble() const {
  return stateType == EntityStateType::Loot ? "Sprite/Awards/Simple/Money/brm_icon_coin" : nullptr;
}
