/*
 * Turns gestures on map objects into actions: opening tooltips, lifting and carrying entities,
 * drawing or selecting rows, clearing obstacles. Create picks the handler for an entity, and the
 * input manager then calls it. What a drag does depends on the entity's current MoveEntityAction,
 * which a long press or an edit mode tap changes through StartMoving. Obstacles add a selection
 * that the input manager keeps, while their director learns of each change.
 */
#include "game/city/placement/InputHandlers.h"

#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/entities/states/DemolishingState.h"
#include "game/city/hud/DefHud.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/BuildingInputHandlers.h"
#include "game/city/placement/ContinuousPlacing.h"
#include "game/city/placement/ContinuousSelecting.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/FriendEntityInputHandler.h"
#include "game/city/placement/IPlacementActions.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"

using enum MoveEntityAction;

void BaseInputHandler::OnLongClick(float progress) {
  OnLongClickProgressEvent.Raise(progress);
  if (progress >= 1) OnLongClickSuccess.Raise();
}

// The order of the tests matters. A friend's entity gets the friend handler whatever its kind, so
// nothing there can be lifted. An obstacle marked static fails the third test and is treated like
// other decor or a plain entity.
std::unique_ptr<EntityInputHandler> EntityInputHandler::Create(Entity& entity) {
  if (entity.IsFriend) return std::make_unique<FriendEntityInputHandler>(entity);
  if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) return BuildingInputHandler::Create(*building);
  auto& data = entity.Data->decorData;
  if (data && data->type == DecorType::Obstacle && !data->isStatic) return std::make_unique<ObstacleInputHandler>(entity);
  if (auto* decor = dynamic_cast<DecorEntity*>(&entity)) return std::make_unique<DecorInputHandler>(*decor);
  return std::make_unique<EntityInputHandler>(entity);
}

bool EntityInputHandler::IsFree() const { return entity.IsometricData->Action == None; }
bool EntityInputHandler::CanMove() const { return IsFree() && entity.IsMovable(); }
void EntityInputHandler::ShowMessage(const char* textKey) const {
  SimpleMessage::Create(entity.EntityBehaviour->Object().transform, Localization::Loc(textKey), Color::White);
}

// The event goes out whether or not Interact found something to do. Interact is virtual, so
// subclasses change the effect of a tap without repeating the check for a free place.
void EntityInputHandler::OnClick() {
  if (!IsFree()) return;
  Interact();
  Player::Events().Interact(&entity, false);
}

bool EntityInputHandler::Interact() {
  if (entity.Data->id == MapController::HOME_ENTITY_ID)
    return ActionTooltipController::Open(ActionTooltipType::BeaconTooltip, entity), true;
  auto* hud = dynamic_cast<DefHud*>(UIController::Instance()->Hud());
  if (entity.Data->id != EntityID::CITY_NAME_BOARD || !hud) return false;
  hud->OpenCityInfoWindow();
  return true;
}

void EntityInputHandler::OnBuildingModeClick() {
  if (!IsFree()) return;
  if (!entity.IsMovable()) return ShowMessage("#CANT_MOVE");
  // If SetDownMoved refuses, this entity stays where it is.
  if (MapController::Instance()->EntityActionManager->SetDownMoved()) entity.IsometricData->StartMoving();
}

void EntityInputHandler::OnLongClickBegin() {
  if (!CanMove() && !MapController::Instance()->Map->IsExpedition()) ShowMessage("#CANT_MOVE");
}

// An obstacle of an expedition tells what lies in it.
void EntityInputHandler::OnLongClick(float progress) {
  auto* obstacle = dynamic_cast<ObstacleEntity*>(&entity);
  // This branch comes before CanMove, so it also works for obstacles that can't be moved. It
  // raises the progress itself and skips the base, so OnLongClickSuccess doesn't come for them.
  if (obstacle && !obstacle->DestroyBonus.empty() && MapController::Instance()->Map->IsExpedition()) {
    OnLongClickProgressEvent.Raise(progress);
    if (progress >= 1) ActionTooltipController::Open(ActionTooltipType::DemolishBonus, entity);
    return;
  }
  if (!CanMove()) return;
  if (progress >= 1) {
    auto& actions = *MapController::Instance()->EntityActionManager;
    if (MainController::Instance()->InputManager->InputMode() != InputMode::Building) actions.LetGo();
    if (actions.SetDownMoved()) entity.IsometricData->StartMoving();
  }
  // The base comes last, so at progress 1 the listeners of OnLongClickSuccess are told after the
  // attempt to lift the entity. CanMove has to be asked before that, since an entity in motion is
  // no longer free.
  BaseInputHandler::OnLongClick(progress);
}

// False leaves the drag to the camera. In a row selection the answer is also stored, as OnDrag and
// Up need to know later whose drag it is. With ContinuousPlacingSub the drag is taken although
// OnDrag ignores it, so the city doesn't follow the finger.
bool EntityInputHandler::OnDragBegin() {
  auto action = entity.IsometricData->Action;
  if (action == ContinuousSelecting) return isSelectionDrag = MapController::Instance()->ContinuousSelecting->TryBeginDrag(entity);
  if (action == None) return false;
  entity.IsometricData->ResetPixelsPosition();
  return true;
}

void EntityInputHandler::OnDrag(Vector2 delta) {
  if (entity.IsometricData->AllowWindows) return;  // another finger has confirmed it: it is paid for where it stands
  auto& maps = *MapController::Instance();
  // The flag goes before the action, because the action can change in the middle of a drag while
  // the selection still waits for its end.
  if (isSelectionDrag) return maps.ContinuousSelecting->ProcessDrag(delta);
  switch (entity.IsometricData->Action) {
    case Moving:
    case MovingFromWarehouse:
    case Placing:
    case FromItem: return entity.IsometricData->Move(delta);
    case ContinuousPlacingCore: return maps.ContinuousPlacing->ProcessDrag(delta);
    case None:
    case ContinuousSelecting:  // another finger has just stored or sold the row
    case ContinuousPlacingSub: return;
  }
}

void EntityInputHandler::Up(bool isDragging) {
  auto& maps = *MapController::Instance();
  // The exchange clears the flag, so EndDrag comes once per selection drag and the next gesture
  // starts without it.
  if (std::exchange(isSelectionDrag, false)) maps.ContinuousSelecting->EndDrag();
  else if (entity.IsometricData->Action == ContinuousPlacingCore) maps.ContinuousPlacing->Up();
  BaseInputHandler::Up(isDragging);
}

DecorInputHandler::DecorInputHandler(DecorEntity& decor) : EntityInputHandler(decor), decor(decor) {}

bool DecorInputHandler::Interact() {
  // Decor without a timer falls back to the general behaviour.
  if (!decor.Timer()) return EntityInputHandler::Interact();
  ActionTooltipController::Open(ActionTooltipType::DecorTime, decor);
  return true;
}

void DecorInputHandler::Up(bool isDragging) {
  EntityInputHandler::Up(isDragging);
  bool isFlowers = decor.Data->shopData && decor.Data->shopData->HasTag(DecorTag::flowers);
  if (isFlowers) AudioController::Instance()->PlaySound(AudioClipType::TapBush);
}

// The director is read once, here, and may be null. Selecting then still raises the events, and a
// second tap shows a message instead of clearing.
ObstacleInputHandler::ObstacleInputHandler(Entity& obstacle)
    : EntityInputHandler(obstacle), director(MapController::Instance()->Map->SelectObstacleDirector.get()) {}

// An obstacle that is already being demolished refuses, and SelectObject then leaves the present
// selection alone.
bool ObstacleInputHandler::CanBeSelected() const { return !dynamic_cast<DemolishingState*>(entity.State()); }

void ObstacleInputHandler::Select() {
  if (director) director->OnSelected(entity);
  OnSelected.Raise();
  AudioController::Instance()->PlaySound(AudioClipType::ClickTree);
}

void ObstacleInputHandler::SelectAgain() {
  // The entity must be an ObstacleEntity, or the cast throws. If the player can pay, the selection
  // is dropped before Demolish, with Destroy as the reason. If not, the obstacle stays chosen, and
  // Demolish is called all the same.
  bool canPay = Player::Currencies().HaveResources(dynamic_cast<ObstacleEntity&>(entity).DestroyPrice());
  if (canPay) MainController::Instance()->InputManager->UnselectObject(UnselectReason::Destroy);
  if (director) director->Demolish(entity);
  else ShowMessage("#MOBILE_COMING_SOON");
}

void ObstacleInputHandler::UnSelect(UnselectReason reason) {
  OnUnSelected.Raise();
  if (director) director->OnUnselected(entity, reason);
}
