/*
 * Default answers that follow from the type of the state, for states that don't override them:
 * whether a building may go to the warehouse, and which sign it wears. Both only read.
 */
#include "game/city/entities/states/EntityState.h"

#include "game/city/entities/Entity.h"
#include "game/city/placement/IQuests.h"
#include "game/city/tooltips/TooltipType.h"

// A house takes its income along. Other buildings first hand out what they have made.
bool EntityState::CanMoveToWarehouse(BuildingType building) const {
  // A factory with loot at its door has to stay, while a Simple building may go with its loot. A
  // production queue holds back even those three types.
  switch (stateType) {
    case EntityStateType::Timer:
    case EntityStateType::Loot:
    case EntityStateType::Preparing:
      return building == BuildingType::Simple || building == BuildingType::NewResidence || building == BuildingType::Yacht;
    case EntityStateType::ProductionQueue: return false;
    default: return true;
  }
}

std::optional<TooltipType> EntityState::Tooltip(const Entity& entity) const {
  switch (stateType) {
    case EntityStateType::Waiting: return TooltipType::zzz;
    case EntityStateType::Coupon: return TooltipType::coupon;
    case EntityStateType::Advertisement: return TooltipType::advertisement;
    case EntityStateType::Loot: {
      // Only an entity with building data may be in the Loot state, as nothing checks for it here.
      auto& building = *entity.Data->buildingData;
      if (building.type == BuildingType::Factory) return TooltipType::material;
      return IQuests::Current().CheckOnTicketExercise(building.productions) ? TooltipType::ticket : TooltipType::money;
    }
    default: return {};
  }
}
