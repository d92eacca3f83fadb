#include "game/city/tooltips/ObstacleTooltips.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/UIController.h"

namespace {

void Select(const Entity& obstacle) {
  auto* handler = obstacle.EntityBehaviour ? dynamic_cast<ISelectable*>(obstacle.EntityBehaviour->InputHandler()) : nullptr;
  if (handler) MainController::Instance()->InputManager->SelectObject(handler);
}

}  // namespace

void RemoveObstaclePriceTooltip::Init(::Entity& over) {
  ActionTooltip::Init(over);
  auto& price = dynamic_cast<ObstacleEntity&>(over).DestroyPrice();
  gift->SetActive(price.empty());
  for (auto& resource : price) {
    ResourcesManager::Instance()->InstantiateTemplate<NeedResourceElement>(priceItem, priceLayout.Get())
        ->Init(resource, ResourceElementType::price, false);
  }
  UpdatePosition();
  auto& frame = *Object().Find<RectTransform>();
  MapController::Instance()->CameraBehaviour->ScrollToScreen(over.IsometricData->GetBounds(), frame, 200, false);
}

void RemoveObstaclePriceTooltip::OnClick() {
  if (entity) Select(*entity);
}

void RemoveObstaclePriceTooltip::UpdatePosition() {
  if (!entity || !entity->EntityBehaviour) return;
  auto* outline = entity->EntityBehaviour->EntityView->Collider();
  Rect shape = outline ? outline->Bounds() : entity->IsometricData->GetBounds();
  Object().transform.SetPosition(UIController::Instance()->MakeCanvasFromMap({shape.Center().x, shape.Max().y}));
}

void SingleSelectDirector::OnSelected(Entity& obstacle) {
  selectedEntity = &obstacle;
  ActionTooltipController::Open(ActionTooltipType::RemoveObstaclePrice, obstacle);
}

void SingleSelectDirector::OnUnselected(Entity& obstacle, UnselectReason reason) {
  if (!selectedEntity) return;
  selectedEntity = nullptr;
  if (auto* next = reason == UnselectReason::Destroy ? NextAfter(obstacle) : nullptr) Select(*next);
  auto* open = TooltipController::Instance()->ActionTooltipController->Tooltip();
  if (open && open->Entity() == &obstacle) open->Close();
}

void SingleSelectDirector::Demolish(Entity& obstacle) { dynamic_cast<ObstacleEntity&>(obstacle).Demolish(); }

ObstacleEntity* SingleSelectDirector::NextAfter(const Entity& cleared) {
  Vector2i from = cleared.IsometricData->Position();
  ObstacleEntity* nearest = nullptr;
  int64_t least = INT64_MAX;
  for (auto& entity : MapController::Instance()->Map->Entities()) {
    auto* obstacle = dynamic_cast<ObstacleEntity*>(entity.Get());
    if (!obstacle || obstacle == &cleared || obstacle->IsBeingDemolished()) continue;
    Vector2i way = obstacle->IsometricData->Position() - from;
    int64_t distance = int64_t(way.x) * way.x + int64_t(way.y) * way.y;
    if (distance < least) nearest = obstacle, least = distance;
  }
  return nearest;
}
