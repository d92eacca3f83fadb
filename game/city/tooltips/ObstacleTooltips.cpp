/*
 * Shows the price of clearing an obstacle, and the finds that lie in an obstacle of an expedition.
 * The price panel fills its layout once in Init, then works out its place anew in UpdatePosition
 * from the obstacle, the edge of the canvas and the explorer's figure. Its state comes from
 * outside: whoever selects obstacles sets IsSelected and calls KeepClearOf. A tap on the price
 * selects the obstacle through the input manager instead of clearing it directly.
 */
#include "game/city/tooltips/ObstacleTooltips.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/ExpeditionEntity.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/IPlacementActions.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowPlace.h"

namespace {

// The price of what lies behind the explorer would cover his face.
float TopOfFace(const Rect& explorer, Vector2 price) {
  auto& ui = *UIController::Instance();
  Vector2 low = ui.MakeCanvasFromMap(explorer.Min()), high = ui.MakeCanvasFromMap(explorer.Max());
  // For a figure from (100, 200) to (160, 300), a price at (120, 250) is raised to 300, while one
  // at (180, 250) keeps its height.
  bool isBehind = price.x > low.x && price.x < high.x && price.y > low.y && price.y < high.y;
  return isBehind ? high.y : price.y;
}

}  // namespace

void RemoveObstaclePriceTooltip::Init(::Entity& over) {
  ActionTooltip::Init(over);
  // The cast throws if the entity is no obstacle, so this panel must not be opened over anything
  // else.
  auto price = dynamic_cast<ObstacleEntity&>(over).DestroyPrice();
  gift->SetActive(price.empty());
  for (auto& resource : price) {
    auto* element = ResourcesManager::Instance()->InstantiateTemplate<NeedResourceElement>(priceItem, priceLayout.Get());
    element->Init(resource, ResourceElementType::price, false);
    auto* wild = dynamic_cast<ExpeditionEntity*>(&over);  // which is cleared bit by bit
    // The energy price alone follows the health that is left; other resources keep the count they
    // were given.
    if (!wild || resource.type != AwardType::expedition_energy) continue;
    wild->EnergyHealthChangedObservable().On(element, [element](int left) { element->SetCountAnimated(left); });
  }
  UpdatePosition();
  auto& frame = *Object().Find<RectTransform>();
  MapController::Instance()->CameraBehaviour->ScrollToScreen(over.IsometricData->GetBounds(), frame, 200, false);
}

void RemoveObstaclePriceTooltip::KeepClearOf(const ::Entity& cleared) {
  constexpr float near = 250;
  Vector2 own = entity->IsometricData->GetBounds().Center(), other = cleared.IsometricData->GetBounds().Center();
  // Goes below if the cleared obstacle is higher up and less than 250 away: one 100 straight above
  // moves the price down, one 300 above does not.
  isBelow = other.y > own.y && glm::distance(own, other) < near;
  UpdatePosition();
}

void RemoveObstaclePriceTooltip::OnClick() {
  auto* handler = entity && entity->EntityBehaviour ? dynamic_cast<ISelectable*>(entity->EntityBehaviour->InputHandler()) : nullptr;
  if (handler) MainController::Instance()->InputManager->SelectObject(handler);
}

void RemoveObstaclePriceTooltip::UpdatePosition() {
  if (Opened()) Object().Find<CanvasGroup>()->SetAlpha(IsSelected ? 1 : 0.5f);
  if (IsSelected) Object().SetAsLastSibling();
  if (!entity || !entity->EntityBehaviour) return;
  auto* outline = entity->EntityBehaviour->EntityView->Collider();
  Rect shape = outline ? outline->Bounds() : entity->IsometricData->GetBounds();
  auto& ui = *UIController::Instance();
  // Canvas positions are measured from the centre, so the upper edge is half the height. At scale
  // 1 on a canvas 1080 high, a roof at 450 gives 560, beyond 540, and the price hangs below.
  float height = 110 * WindowPlace::ScaleOfPanels(), top = RectTransform::Of(ui.Canvas().Object()).Size().y / 2;
  Vector2 place = ui.MakeCanvasFromMap({shape.Center().x, shape.Max().y});
  bool hangs = isBelow || place.y + height > top;  // where the location ends, no camera goes higher
  if (hangs) place = ui.MakeCanvasFromMap({shape.Center().x, shape.Min().y}) - Vector2(0, height);
  tailUp->SetActive(IsSelected && hangs);  // the bubble would shine through it
  tailDown->SetActive(IsSelected && !hangs);
  auto& explorer = MapController::Instance()->Map->ExpeditionCharacter;
  // A price that hangs below the obstacle is left there, since lifting it would part it from its
  // tail.
  if (explorer && !hangs) place.y = std::max(place.y, TopOfFace(explorer->Figure(), place));
  Object().transform.SetPosition(place);
}

void DemolishBonusTooltip::Init(::Entity& over) {
  SmartActionTooltip::Init(over);
  auto& obstacle = dynamic_cast<ExpeditionEntity&>(over);
  MainController::Instance()->InputManager->UnselectObject(UnselectReason::ClearSelection);  // the next tap asks for the price again
  for (auto& find : obstacle.DestroyBonus) ResourceElement::Create(item, *Layout, find, ResourceElementType::small);
}
