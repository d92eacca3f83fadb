/*
 * Shows a panel with name and buttons under an entity that is being moved. The Init without
 * arguments listens for actions that start and makes a panel for each move; the other Init ties
 * that panel to the events of its entity. The buttons only pass the wish on to IsometricData, and
 * the panel closes when that reports the end of the action.
 */
#include "game/placement/MovingTooltip.h"

#include "engine/scene/Frame.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/config/Localization.h"
#include "game/entities/Entity.h"
#include "game/placement/EntityActionManager.h"
#include "game/ui/UIController.h"
#include "game/views/EntityBehaviour.h"

void MovingTooltip::Init() {
  UIController& ui = *UIController::Instance();
  EntityActionManager::Instance().OnActionStart.On(&ui, [&ui](const Ref<Entity>& lifted, MoveEntityAction action) {
    if (action != MoveEntityAction::Moving) return;
    SceneObject& layer = ui.ActionTooltips().Object();
    ResourcesManager::Instance()->InstantiateTemplate<MovingTooltip>("Prefabs/Tooltips/ActionTooltips/MoveRotate", &layer)->Init(*lifted);
  });
}

void MovingTooltip::Init(Entity& moved) {
  entity = &moved;
  nameField->SetText(Localization::Loc(Localization::GetEntityNameTag(moved.Data->id)));
  rotateButton->Object().SetActive(moved.Data->mapData.isRotatable);
  auto& place = *moved.IsometricData;
  place.OnPositionChanged.On(this, [this](bool) { SetOkButton(); });
  place.OnDirectionChanged.On(this, [this](Direction, bool) { SetOkButton(); });
  place.OnMoveActionFinish.On(this, [this](bool, MoveEntityAction, const Ref<EntityBehaviour>&) { Object().Destroy(); });
  // Placed after the camera has moved in the frame; earlier, the panel would trail behind the map.
  Frame::At(Frame::Phase::AfterCamera).On(this, &MovingTooltip::Place);
  // The events tell only of changes, so the first state is set by hand.
  SetOkButton();
  Place();
}

void MovingTooltip::SetOkButton() { okButton->SetInteractable(entity->IsometricData->CanBeSetDown()); }

void MovingTooltip::Place() {
  // The entity can vanish without the action finishing, and the panel then has nothing to stand
  // under.
  if (!entity) return Object().Destroy();
  Rect bounds = entity->IsometricData->GetBounds();
  Vector2 below{bounds.Center().x, bounds.Min().y};
  Object().transform.SetPosition(UIController::Instance()->MakeCanvasFromMap(below) - Vector2(0, 80));
}

void MovingTooltip::OnSet() { entity->IsometricData->ApplyAction(); }

void MovingTooltip::OnClickRotate() {
  entity->IsometricData->SwapDirection();
  AudioController::Instance()->PlaySound(AudioClipType::BuildingRotate);
}

void MovingTooltip::OnClickCancel() { entity->IsometricData->CancelAction(); }
