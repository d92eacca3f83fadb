/*
 * Gives the player a tooltip for each entity move that starts, and keeps it in step with that
 * entity until the move ends. The static Init subscribes to the start of moves and clones the
 * template; the other Init fills in what stays fixed, then has every change of position or
 * direction run SetOkButton again. The buttons change nothing themselves but pass the wish on to
 * IsometricData or the EntityPlaceManager. The tooltip goes when OnMoveActionFinish arrives or its
 * entity is gone.
 */
#include "game/city/placement/MovingTooltip.h"

#include "engine/scene/Frame.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/Localization.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"

namespace {

// The key of what speaks against this place, or nothing.
std::string WhyNotHere(const Entity& entity) {
  if (entity.IsometricData->CanBePlaced()) return "";
  bool isTooClose = !MapController::Instance()->Map->Grid.CheckForbiddenZoneEntities(entity).empty();
  // A zone id of 3 gives "#TOO_CLOSE_3"; an entity without an id falls back to "#TOO_CLOSE_1".
  return isTooClose ? fmt::format("#TOO_CLOSE_{}", entity.Data->mapData.forbiddenZoneId.value_or(1)) : "#CANT_BE_PLACED_HERE";
}

}  // namespace

void MovingTooltip::Init() {
  UIController& ui = *UIController::Instance();
  MapController::Instance()->EntityActionManager->EntityStartMoveObservable().On(&ui, [&ui](const EntityMoveData& move) {
    SceneObject& layer = ui.ActionTooltips().Object();
    auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<MovingTooltip>("Prefabs/Tooltips/ActionTooltips/MoveRotate", &layer);
    tooltip->Init(*move.EntityBehaviour->Entity);
  });
}

void MovingTooltip::Init(Entity& moved) {
  entity = &moved;
  nameField->SetText(Localization::Loc(Localization::GetEntityNameTag(moved.Data->id)));
  rotateButton->Object().SetActive(moved.Data->mapData.isRotatable);
  auto& place = *moved.IsometricData;
  warehouseButton->Object().SetActive(place.Action == MoveEntityAction::Moving && moved.CanMoveToWarehouse());
  place.OnPositionChanged.On(this, [this](bool) { SetOkButton(); });
  place.OnDirectionChanged.On(this, [this](Direction, bool) { SetOkButton(); });
  place.OnMoveActionFinish.On(this, [this](bool, MoveEntityAction, const Ref<EntityBehaviour>&) { Object().Destroy(); });
  Frame::At(Frame::Phase::AfterCamera).On(this, &MovingTooltip::Place);
  SetOkButton();
  // Without this first call the tooltip would stay where the template put it until the next
  // AfterCamera phase.
  Place();
}

// One kind of money fits on the tag; whatever costs more asks in its own window.
void MovingTooltip::SetPrice(bool isShown) {
  auto* cost = MapController::Instance()->Map->EntityPlaceManager->CurrentPrice();
  // The order matters: cost may be null, so it is tested before its size is read.
  bool hasTag = isShown && entity->IsometricData->Action == MoveEntityAction::Placing && cost && cost->size() == 1;
  priceTag->Object().SetActive(hasTag);
  if (!hasTag) return;
  price->SetText(ChangingCounter::Format(cost->front().count));
  IconsManager::SetResourceToIcon(priceIcon.Get(), cost->front().Kind(), {}, true);
}

// One answer drives all three parts: a refusal locks the button, fills the header and hides the
// price.
void MovingTooltip::SetOkButton() {
  std::string refusal = WhyNotHere(*entity);
  okButton->SetInteractable(refusal.empty());
  headerText->SetText(refusal.empty() ? "" : Localization::Loc(refusal));
  SetPrice(refusal.empty());
}

// Below its entity, or above it down where the HUD has its buttons. It stays in reach when the entity doesn't.
void MovingTooltip::Place() {
  constexpr Vector2 edge{200, 235};
  if (!entity) return Object().Destroy();
  auto& ui = *UIController::Instance();
  // On a canvas of 1920 by 1080 this is (760, 305) either way from the middle. The max with zero
  // keeps the lower bound of the clamp from passing the upper one on a very small canvas.
  Vector2 reach = glm::max(ui.UI().LocalRect().Size() / 2.f - edge, Vector2(0));
  Rect ground = entity->IsometricData->GetBounds();
  Vector2 place = ui.MakeCanvasFromMap({ground.Center().x, ground.Min().y}) - Vector2(0, 80);
  if (place.y < -reach.y) place = ui.MakeCanvasFromMap({ground.Center().x, ground.Max().y}) + Vector2(0, 100);
  Object().transform.SetPosition(glm::clamp(place, -reach, reach));
}

// The tooltip isn't closed here; that waits for OnMoveActionFinish.
void MovingTooltip::OnSet() { entity->IsometricData->ApplyAction(); }

void MovingTooltip::OnClickRotate() {
  entity->IsometricData->SwapDirection();
  AudioController::Instance()->PlaySound(AudioClipType::BuildingRotate);
}

void MovingTooltip::OnClickCancel() { entity->IsometricData->CancelAction(); }

void MovingTooltip::OnClickToWarehouse() {
  MapController::Instance()->Map->EntityPlaceManager->PutEntityToWarehouse(*entity, true, true);
  AudioController::Instance()->PlaySound(AudioClipType::BuildingMenuClose);
}
