/*
 * Looks up the entity a step is about when the step starts, not when it is created, and hands it
 * to Start of the derived class. If the lookup yields nothing usable, or the entity is removed
 * from the player's city while the step runs, OnValidationFailed takes over, which ends the whole
 * tutorial unless a derived step overrides it.
 */
#include "game/features/tutorials/steps/MapEntityTutorialStep.h"

#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/BuildingState.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/MapController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/tutorials/Hole.h"
#include "game/profile/Player.h"

namespace {

using Player::City;

}  // namespace

Entity* MapEntityTutorialStep::FindEntityById(int entityId) {
  auto* map = MapController::Instance()->Map.Get();
  auto& registry = map->IsFriend ? *FriendProfileController::Instance()->EntityController : City();
  return registry.Entities.FirstOrDefault([&](const ::Entity& one) { return one.Data->id == entityId && !one.Stored(); });
}

MapEntityTutorialStep::EntityGetter MapEntityTutorialStep::WithSceneId(int sceneId) {
  return [sceneId] { return City().Entities.TryGetEntityBySceneId(sceneId); };
}

void MapEntityTutorialStep::OnStartStep() {
  MapTutorialStep::OnStartStep();
  entity = entityGetter();
  if (!Validate()) return OnValidationFailed();
  // Validate has ruled out null by now. Set before Start, since CanPassClick then turns away taps
  // on everything else.
  EntityBeh = entity->EntityBehaviour;
  City().OnEntityRemoved.On(Life(), [this](const Ref<::Entity>& removed) {
    if (removed == entity && !IsFinished()) OnValidationFailed();
  });
  Start(*entity);
}

bool MapEntityTutorialStep::ValidateEntity(const ::Entity* found) const { return found && found->EntityBehaviour; }

void MapEntityTutorialStep::PointAtEntity(float side) {
  if (!IsFinished() && EntityBeh) CreateHole().SetTo(*EntityBeh, side, CanPass);
}

bool MapEntityTutorialStep::IsCooledDown(const EntityState& state) {
  auto* building = dynamic_cast<const BuildingState*>(&state);
  return building && building->BuildingStateType() == BuildingStateType::CooldownComplete;
}

void MapEntityTutorialStep::DisablePlace() { isPlaceDisabled = entity->IsometricData->Disable(); }

void MapEntityTutorialStep::OnEndStep() {
  // Enable undoes only a Disable of this step that returned true, and only once, as the flag is
  // cleared while it is read.
  if (std::exchange(isPlaceDisabled, false) && entity) entity->IsometricData->Enable();
  MapTutorialStep::OnEndStep();
}
