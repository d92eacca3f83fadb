#include "game/city/entities/states/BuildingState.h"

#include "game/city/tooltips/TooltipType.h"
#include "game/config/EntityData.h"

// Time passes without the player. A quest has to be finished first, all else waits for a tap.
std::optional<TooltipType> BuildingState::Tooltip(const Entity&) const {
  using enum ::BuildingStateType;
  if (buildingStateType == Cooldown || buildStep.type == BuildingStepType::Time) return TooltipType::cooldownBuilding;
  bool isQuest = buildingStateType == NoCooldown && buildStep.type == BuildingStepType::Quest;
  return isQuest ? TooltipType::questBuilding : TooltipType::building;
}
