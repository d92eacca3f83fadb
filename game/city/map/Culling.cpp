/*
 * Divides the map into square tiles and tells registered objects when the tiles they touch come
 * into the camera's view or leave it. AddToCulling works out an object's tiles once and tells it
 * the first state; Drag compares them with the camera's new tiles and tells those whose state has
 * changed.
 */
#include "game/city/map/Culling.h"

#include "engine/draw/Camera.h"
#include "game/city/entities/Entity.h"

// inView comes last because TilesInView reads all of the background, camera, columns and rows.
// Members are initialized in the order of their declaration, which must stay so.
Culling::Culling(const Rect& background, const Camera& camera)
    : background(background),
      camera(camera),
      columns(int(std::ceil(background.width / CullingTileSize))),
      rows(int(std::ceil(-background.Min().y / CullingTileSize))),  // the land itself may begin further down
      inView(TilesInView()) {}

Culling::Tiles Culling::TilesOf(const Rect& bounds) const {
  // With a background that begins at x = -1000, bounds from -900 to -700 become 100 to 300,
  // columns 0 to 1. Their y is negated: -300 down to -600 gives rows 1 to 2.
  float left = -background.x;
  auto first = [](float pixels) { return int(std::floor(pixels / CullingTileSize)); };
  auto last = [](float pixels) { return int(pixels / CullingTileSize); };
  return {first(bounds.Min().x + left), first(-bounds.Max().y), last(bounds.Max().x + left), last(-bounds.Min().y)};
}

Culling::Tiles Culling::TilesInView() const {
  Tiles tiles = TilesOf(camera.View());
  // Keeps the camera's tiles on the map. The inner max is for a map without tiles, where
  // std::clamp would get an upper limit below the lower one.
  tiles.minX = std::clamp(tiles.minX, 0, std::max(0, columns - 1));
  tiles.maxX = std::clamp(tiles.maxX, 0, std::max(0, columns - 1));
  tiles.minY = std::clamp(tiles.minY, 0, std::max(0, rows - 1));
  tiles.maxY = std::clamp(tiles.maxY, 0, std::max(0, rows - 1));
  return tiles;
}

bool Culling::CheckIsInVision(const Entity& entity) const { return IsInVision(entity.MakeCullingBounds()); }

void Culling::AddToCulling(ICullable& cullable) {
  Rect bounds = cullable.CullingBounds();
  // Empty bounds and a second registration are ignored without a call. An object that moves has to
  // be removed and added again to get new tiles.
  if (bounds == Rect() || cullables.contains(&cullable)) return;
  Known known{TilesOf(bounds), false};
  known.isInView = known.tiles.Meets(inView);
  cullables[&cullable] = known;
  cullable.OnCullingVisible(known.isInView && visible);
}

bool Culling::RemoveFromCulling(ICullable& cullable) { return cullables.erase(&cullable) > 0; }

void Culling::Drag(bool mipMapChanged) {
  Tiles now = TilesInView();
  if (now == inView && !mipMapChanged) return;
  inView = now;
  // Whoever is told may leave or join.
  std::vector<std::pair<ICullable*, bool>> changed;
  for (auto& [cullable, known] : cullables) {
    bool isInView = known.tiles.Meets(inView);
    if (std::exchange(known.isInView, isInView) != isInView) changed.push_back({cullable, isInView});
  }
  for (auto& [cullable, isInView] : changed) {
    // An earlier call in this loop may have removed this one, so its pointer is looked up before
    // it is followed.
    if (cullables.contains(cullable)) cullable->OnCullingVisible(isInView);
  }
}

void Culling::SetVisible(bool isVisible) {
  visible = isVisible;
  std::vector<ICullable*> all;
  for (auto& [cullable, known] : cullables) all.push_back(cullable);
  for (ICullable* cullable : all) {
    if (cullables.contains(cullable)) cullable->OnCullingVisible(visible);
  }
}
