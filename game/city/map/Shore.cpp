#include "game/city/map/Shore.h"

#include "game/city/map/MapUtils.h"
#include "game/rules/LandIds.h"

Vector2 Shore::NearestLand(Vector2 mapPixels) const {
  Vector2 cell = MapUtils::MakeFloatIsometricFromPixels(mapPixels), nearest = cell;
  float least = std::numeric_limits<float>::max();
  for (Vector2i tile : tiles) {
    Vector2 first = tile.ToVector2(), onTile = glm::clamp(cell, first, first + float(LandIds::side));
    float distance = glm::distance(cell, onTile);
    if (distance == 0) return mapPixels;
    if (distance < least) least = distance, nearest = onTile;
  }
  return Vector2(MapUtils::MakePixelsFromFloatIsometric(nearest));
}
