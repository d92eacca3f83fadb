/*
 * Reports the finished production when the timer ends, and names the animation to show meanwhile.
 * Only a factory has one.
 */
#include "game/city/entities/states/ProductionState.h"

#include "game/city/entities/Entity.h"
#include "game/city/tooltips/TooltipType.h"
#include "game/rules/records/DbSkins.h"

void ProductionState::OnEnd() {
  // Clears the timer first, so listeners to OnProductionEnd find the state without one.
  TimerState::OnEnd();
  ProductionFinished();
}

std::optional<TooltipType> ProductionState::Tooltip(const Entity&) const { return TooltipType::working; }

std::string ProductionState::WorkAnimation(const Entity& factory) const {
  if (factory.Data->buildingData->type != BuildingType::Factory) return {};
  // A skin's animation takes precedence, whatever is being produced.
  if (factory.SkinData()) return factory.SkinData()->WorkAnimationModel();
  auto& productions = factory.Data->buildingData->productions;
  auto running = productions.find(currentProductionId);
  return running == productions.end() ? "" : running->second.animation;
}
