/*
 * Drives the player through putting up a building and through waiting until an entity reaches a
 * wanted state. TStepBuild alternates between two phases: input is open while a hole points at the
 * site, and blocked while a stage of the building plays. The waiting step asks its predicate once
 * at the start and again at each state change, with hole and words hidden while the entity is
 * Preparing. Handlers live as long as Life() and the step checks IsFinished() before it acts on
 * them.
 */
#include "game/features/tutorials/steps/BuildingSteps.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/tooltips/FeedingTooltips.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/tutorials/Hole.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"

namespace {

using Player::City;
using Player::Events;

}  // namespace

// Stored and finished buildings of the same id are passed over, so null means that none is under
// construction.
BuildingEntity* TStepBuild::FindSite(int entityId) {
  return dynamic_cast<BuildingEntity*>(City().Entities.FirstOrDefault([entityId](const Entity& one) {
    auto* building = dynamic_cast<const BuildingEntity*>(&one);
    return building && one.Data->id == entityId && !one.Stored() && !building->IsBuildingFinished();
  }));
}

void TStepBuild::OnStartStep() {
  MapTutorialStep::OnStartStep();
  entity = FindSite(entityId);
  if (!entity || !entity->EntityBehaviour) return Finish();
  EntityBeh = entity->EntityBehaviour;
  // This event compares the id and not the entity, so another site of the same kind that gets done
  // first ends the step as well.
  Events().OnBuildingFinished.On(Life(), [this](const Ref<BuildingEntity>& building) {
    if (building && building->Data->id == entityId && !IsFinished()) Finish();
  });
  entity->OnStartBuildNextStep.On(Life(), [this] {
    if (IsFinished()) return;
    OnBuildNextStep.Raise();
    ShowUserAssist(false);
    DeactivateHole();
    SetBlockInput(true);  // what happens there plays untouched
  });
  // Between two stages the pointer comes back. Once the building is finished it stays away.
  entity->OnBuildStepFinished.On(Life(), [this] {
    if (entity && !entity->IsBuildingFinished()) PointAtSite();
  });
  // Taps stay blocked until PointAtSite opens them, so none gets through while the camera is on
  // its way.
  SetBlockInput(true);
  if (scrollCamera) ScrollTo(entity->IsometricData->Position() + cameraOffset, {this, &TStepBuild::PointAtSite});
  else PointAtSite();
}

void TStepBuild::PointAtSite() {
  if (IsFinished() || !EntityBeh) return;
  CreateHole().SetTo(*EntityBeh, 0, CanPass);
  SetBlockInput(false);
  ShowUserAssist(true);
}

void TStepBuildingWaitState::Start(::Entity& found) {
  // An entity that is already in the wanted state ends the step before its place is disabled or
  // the camera moves.
  if (found.State() && statePredicate(*found.State())) return Finish();
  found.OnEntityStateChanged.On(Life(), [this](const Ref<EntityState>& state) {
    if (!state || IsFinished()) return;
    if (statePredicate(*state)) return Finish();
    bool isBusy = state->StateType() == EntityStateType::Preparing;  // that plays untouched
    ShowUserAssist(!isBusy);
    if (isBusy) DeactivateHole();
    else OnCamArrived();
  });
  DisablePlace();
  if (moveCamera) ScrollTo(camPosition.value_or(found.IsometricData->Position()), {this, &TStepBuildingWaitState::OnCamArrived});
  else OnCamArrived();
}

FillBusinessStep::FillBusinessStep(int entityId, bool moveCamera, std::optional<Vector2i> camPosition)
    : TStepBuildingWaitState([entityId] { return City().GetEntityByEntityId(entityId, false); },
                             [](const EntityState& state) {
                               // Loot counts as well as Timer, so a business found in Loot ends
                               // the step at once.
                               return state.StateType() == EntityStateType::Timer || state.StateType() == EntityStateType::Loot;
                             },
                             moveCamera, camPosition) {}

void FillBusinessStep::Start(::Entity& found) {
  auto* tooltip = TooltipController::Instance()->FeedingTooltipController->GetTooltip(&found);
  if (tooltip) UILock->UnlockChild(tooltip->Object());
  TStepBuildingWaitState::Start(found);
}
