/*
 * Decides what taps, long presses and drags do to an entity. Create picks the handler by the kind
 * of entity, and its methods first check whether the entity is free, that is, has no placement
 * action running. A tap leads to Interact, which buildings override to collect loot or go on
 * building; a long press or a tap in building mode starts a move.
 */
#include "game/placement/InputHandlers.h"

#include "game/assets/AudioController.h"
#include "game/config/Localization.h"
#include "game/entities/BuildingEntity.h"
#include "game/map/MapController.h"
#include "game/placement/MapMessages.h"
#include "game/profile/Energy.h"
#include "game/profile/ProfileController.h"
#include "game/shell/EventManager.h"
#include "game/social/FriendEntityInputHandler.h"

void BaseInputHandler::OnLongClick(float progress) {
  OnLongClickProgressEvent.Raise(progress);
  if (progress >= 1) OnLongClickSuccess.Raise();
}

std::unique_ptr<EntityInputHandler> EntityInputHandler::Create(Entity& entity) {
  // Friends come first, so a friend's building does not get the handler that loots and builds.
  if (entity.IsFriend) return std::make_unique<FriendEntityInputHandler>(entity);
  if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) return std::make_unique<BuildingInputHandler>(*building);
  return std::unique_ptr<EntityInputHandler>(new EntityInputHandler(entity));
}

bool EntityInputHandler::IsFree() const { return entity.IsometricData->Action == MoveEntityAction::None; }
bool EntityInputHandler::CanMove() const { return IsFree() && entity.IsMovable(); }
void EntityInputHandler::ShowMessage(const char* textKey) const { MapMessage::Show(entity, Localization::Loc(textKey)); }

void EntityInputHandler::OnClick() {
  if (!IsFree()) return;
  Interact();
  // The event manager hears of the tap whatever Interact has returned, even if the building
  // refused it.
  ProfileController::Instance()->eventManager->Interact(&entity, false);
}

void EntityInputHandler::OnBuildingModeClick() {
  if (!IsFree()) return;
  if (entity.IsMovable()) entity.IsometricData->StartMoving();
  else ShowMessage("#CANT_MOVE");
}

// Says at the start of the press that it will lead nowhere; OnLongClick then ignores its progress.
void EntityInputHandler::OnLongClickBegin() {
  if (!CanMove()) ShowMessage("#CANT_MOVE");
}

void EntityInputHandler::OnLongClick(float progress) {
  if (!CanMove()) return;
  // The move starts before the base class raises its events, so listeners to OnLongClickSuccess
  // are called after StartMoving.
  if (progress >= 1) entity.IsometricData->StartMoving();
  BaseInputHandler::OnLongClick(progress);
}

bool EntityInputHandler::OnDragBegin() { return !IsFree(); }
void EntityInputHandler::OnDrag(Vector2 delta) { entity.IsometricData->Move(delta); }

BuildingInputHandler::BuildingInputHandler(BuildingEntity& building) : EntityInputHandler(building), building(building) {}

// The checks run by precedence: a building that is being prepared stays silent, a missing road is
// reported before a lock, and loot comes before building steps. The result does not say whether
// anything was achieved: a missing road gives true, collected loot gives false.
bool BuildingInputHandler::Interact() {
  if (building.HasState(EntityStateType::Preparing)) return false;
  if (!building.Enabled()) return ShowMessage("#NO_ROAD"), true;
  if (building.Data->mapData.isLocked) return ShowMessage("#MOBILE_COMING_SOON"), false;
  if (building.HasState(EntityStateType::Loot)) {
    // The energy is paid first; if that fails, the loot stays in the building.
    if (!ProfileController::Instance()->energy->TryToUse(building.SceneId, 1)) return false;
    building.Loot();
    AudioController::Instance()->PlaySound(AudioClipType::BuildingTap);
    return false;
  }
  if (!building.HasState(EntityStateType::Building)) return false;
  InteractBuildingState();
  return true;
}

// A tap does nothing during a cooldown. Otherwise it tries to build just for steps that ask for a
// click or a price; other kinds of step ignore it.
void BuildingInputHandler::InteractBuildingState() {
  auto* state = dynamic_cast<BuildingState*>(building.State());
  if (!state || state->BuildingStateType() == BuildingStateType::Cooldown) return;
  if (state->BuildStep().type == BuildingStepType::Click || state->BuildStep().type == BuildingStepType::Price) building.TryBuild();
}
