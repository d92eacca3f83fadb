/*
 * Puts two glowing lines behind an entity, from the top corner of its footprint to the left and
 * the right one, and works out what they cover on the canvas. SetHighlightIfNeeded first clears
 * what was there, then measures the picture against the footprint and hands corners and height to
 * SetBorders. The lines hang on one holder under the entity's object, so RemoveHighlight has a
 * single object to destroy. It empties screenRect too, so IsValid is false as long as no lines are
 * drawn.
 */
#include "game/city/views/EntityHighlighter.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/ui/UIController.h"

EntityHighlighter::EntityHighlighter(float strength)
    : material(ResourcesManager::Instance()->LoadAsset<Material>("Materials/BorderLine")->Copy()) {
  // The material is a copy, so these values do not reach others who load the same asset.
  material->Set("_TimeAlpha", 0.f);
  material->Set("_Color", Color{1, 1, 1, strength});
}

std::array<Vector2, 4> EntityHighlighter::CalcPos(Vector2i cellSize) {
  // An odd size gives its extra cell to the far side: 3 by 2 cells become half (1, 1) and far (2,
  // 1), so the corners run from -1 to 2 and from -1 to 1.
  Vector2i half = cellSize / 2, far{half.x + cellSize.x % 2, half.y + cellSize.y % 2};
  auto corner = [](int x, int y) { return Vector2(MapUtils::MakePixelsFromIsometric({x, y})); };
  return {corner(-half.x, -half.y), corner(-half.x, far.y), corner(far.x, -half.y), corner(far.x, far.y)};
}

void EntityHighlighter::RemoveHighlight() {
  if (highlighterHolder) highlighterHolder->Destroy();
  highlighterHolder = nullptr;
  screenRect = {};
}

void EntityHighlighter::SetHighlightIfNeeded(const Entity& entity) {
  RemoveHighlight();
  if (!entity.EntityBehaviour) return;
  auto& view = *entity.EntityBehaviour->EntityView;
  Rect picture = view.Renderer().CullingBounds();
  Vector2i size = entity.IsometricData->Size(), shown = MapUtils::MakeIsometricSizeFromPixels(picture.Size());
  // What towers so far over its footprint is seen anyway.
  if (3 * size.x < shown.x && 3 * size.y < shown.y) return;

  auto onCanvas = [](Vector2 point) { return UIController::Instance()->MakeCanvasFromMap(point).y; };
  auto [top, left, right, bottom] = CalcPos(size);
  float height = (onCanvas(picture.Max()) - onCanvas(picture.Min()) - std::abs(top.y - bottom.y)) * 1.5f +
                 MapController::Instance()->CameraBehaviour->GetCurrentZoom() * 185;
  highlighterHolder = &entity.EntityBehaviour->Object().AddChild("borderHolde");
  SetBorders(top, left, right, height);
}

// Light that stands on the ground, behind all houses: none of them is covered by that of another.
void EntityHighlighter::SetBorders(Vector2 top, Vector2 left, Vector2 right, float height) {
  auto edge = [&](Vector2 to) -> BorderLine& {
    auto* line = ResourcesManager::Instance()->InstantiateTemplate<BorderLine>(BORDER_LINE_WAY, highlighterHolder.Get());
    line->Init(material, top, to, 0, SortingLayer::delimiter_1, height, 1.25f);
    return *line;
  };
  Rect toRight = edge(right).Bounds(), toLeft = edge(left).Bounds();
  auto& ui = *UIController::Instance();
  Vector2 a = ui.MakeCanvasFromMap({toLeft.Min().x, toLeft.Max().y});
  Vector2 b = ui.MakeCanvasFromMap({toRight.Max().x, toRight.Min().y});
  screenRect = Rect::Between({a.x, b.y}, {b.x, a.y});
}
