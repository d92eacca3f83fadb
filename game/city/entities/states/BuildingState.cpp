#include "game/city/entities/states/BuildingState.h"

#include "game/city/entities/Entity.h"
#include "game/city/tooltips/TooltipType.h"

// Time passes without the player. A quest has to be finished first, all else waits for a tap.
std::optional<TooltipType> BuildingState::Tooltip(const Entity& entity) const {
  using enum ::BuildingStateType;
  if (buildingStateType == Cooldown || buildStep.type == BuildingStepType::Time) return TooltipType::cooldownBuilding;
  bool isQuest = buildingStateType == NoCooldown && buildStep.type == BuildingStepType::Quest;
  if (isQuest) return TooltipType::questBuilding;
  bool isHelped = entity.Data->buildingData->customBuildKey.has_value();  // the monster's mother
  return isHelped ? TooltipType::customForEntity : TooltipType::building;
}
