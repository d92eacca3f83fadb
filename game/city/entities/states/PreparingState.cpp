#include "game/city/entities/states/PreparingState.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/placement/IQuests.h"
#include "game/city/tooltips/TooltipType.h"

void PreparingState::Prepare() {
  prepared = true;
  if (!Timer()) OnPrepared.Raise();
}

void PreparingState::OnEnd() {
  TimerState::OnEnd();
  if (prepared) OnPrepared.Raise();
}

std::optional<TooltipType> PreparingState::Tooltip(const Entity&) const {
  if (preparingType == ::PreparingType::Demolishing) return {};
  return TooltipType::slider;
}

namespace {

// Some buildings have words of their own, and some of those have them for each step.
std::string BuildingText(const Entity& entity) {
  std::string key = "#PROGRESS_BAR_BUILDING";
  int own = entity.Data->buildingData->customBuildKey.value_or(0);
  if (own >= 1) key += fmt::format("_{}", entity.Data->id);
  if (own >= 2) key += fmt::format("_{}", dynamic_cast<const BuildingEntity&>(entity).CurrentBuildStepNumber() + 1);
  return key;
}

}  // namespace

std::string PreparingState::ProgressText(const Entity& entity) const {
  using enum ::PreparingType;
  switch (preparingType) {
    case Resolving: return "#EXTINGUISHING";
    case Building: return BuildingText(entity);
    case BuildingFinish: return "#PROGRESS_BAR_BUILDING_3016_11";
    case Looting: {
      bool isTicket = IQuests::Current().CheckOnTicketExercise(entity.Data->buildingData->productions).has_value();
      return isTicket ? "#PROGRESS_BAR_DELIVERING" : "#PROGRESS_BAR_COLLECTING";
    }
    case Starting: return "#PROGRESS_BAR_STARTING_PRODUCTIOIN";
    case Helping: return "#HELPING";
    case Demolishing: break;
  }
  return "";
}
