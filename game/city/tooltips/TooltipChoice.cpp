/*
 * Turns an entity's present state into the kind of sign it wears, and a preparing state into the
 * key of its words. ChooseTooltip settles what holds for any entity first and asks OfSite about
 * building sites; an empty answer means no sign.
 */
#include "game/city/tooltips/TooltipChoice.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/profile/ProfileController.h"

namespace {

using enum TooltipType;

std::optional<TooltipType> OfSite(const Entity& entity, const BuildingState& state) {
  if (entity.Data->viewData.noBuildingStepsTooltip) return {};
  if (!ProfileController::Instance()->entityController->IsSceneEntityUnlocked(entity)) return {};
  // A step of type Time counts as waiting even when the site isn't in its cooldown, so this is
  // asked before the quest.
  bool isWaiting = state.BuildingStateType() == BuildingStateType::Cooldown || state.BuildStep().type == BuildingStepType::Time;
  if (isWaiting) return cooldownBuilding;
  bool isQuest = state.BuildingStateType() == BuildingStateType::NoCooldown && state.BuildStep().type == BuildingStepType::Quest;
  return isQuest ? questBuilding : building;
}

}  // namespace

std::optional<TooltipType> ChooseTooltip(const Entity& entity) {
  auto* state = entity.State();
  if (entity.IsFriend) return {};
  // The order decides: a disabled entity says so even if it has a skin offer or no state, while
  // both of these silence an enabled one.
  if (!entity.Enabled()) return disabled;
  if (entity.HaveNewSkinOffer || !state) return {};
  switch (state->StateType()) {
    case EntityStateType::Building: return OfSite(entity, dynamic_cast<BuildingState&>(*state));
    // A factory's loot is shown as material, that of other buildings as money.
    case EntityStateType::Loot: return entity.Data->buildingData->type == BuildingType::Factory ? material : money;
    case EntityStateType::Waiting: return zzz;
    case EntityStateType::Preparing: return slider;
    default: return {};
  }
}

std::string ProgressText(const Entity& entity, const PreparingState& state) {
  auto custom = entity.Data->buildingData->customBuildKey.value_or(0);
  switch (state.PreparingType()) {
    case PreparingType::Resolving: return "#EXTINGUISHING";
    case PreparingType::Building: return "#PROGRESS_BAR_BUILDING";
    case PreparingType::BuildingFinish: return "#PROGRESS_BAR_BUILDING_3016_11";
    case PreparingType::Looting: return "#PROGRESS_BAR_COLLECTING";
    case PreparingType::Starting: return "#PROGRESS_BAR_STARTING_PRODUCTIOIN";
    case PreparingType::Helping: return "#HELPING";
    case PreparingType::Demolishing: return "";
  }
  return custom ? "" : "";
}
