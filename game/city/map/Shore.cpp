#include "game/city/map/Shore.h"

#include <array>

#include "game/city/map/MapUtils.h"
#include "game/rules/LandIds.h"

namespace {

Vector2 NearestOnLine(Vector2 from, Vector2 to, Vector2 point) {
  Vector2 line = to - from;
  return from + line * std::clamp(glm::dot(point - from, line) / glm::dot(line, line), 0.f, 1.f);
}

}  // namespace

// What stands beyond the shore is seen from there: on a wide screen there is more room beside the middle, on an upright one above it.
Vector2 Shore::NearestLand(Vector2 mapPixels, bool isWide) const {
  Vector2 cell = MapUtils::MakeFloatIsometricFromPixels(mapPixels), room(isWide ? 2 : 1, 1), nearest = mapPixels;
  float least = std::numeric_limits<float>::max();
  for (Vector2i tile : tiles) {
    Vector2 first = tile.ToVector2(), last = first + float(LandIds::side);
    if (glm::clamp(cell, first, last) == cell) return mapPixels;
    std::array<Vector2, 4> corners{first, {last.x, first.y}, last, {first.x, last.y}};
    for (auto& corner : corners) corner = Vector2(MapUtils::MakePixelsFromFloatIsometric(corner)) / room;
    for (size_t i = 0; i < corners.size(); ++i) {
      Vector2 onEdge = NearestOnLine(corners[i], corners[(i + 1) % corners.size()], mapPixels / room);
      float distance = glm::distance(mapPixels / room, onEdge);
      if (distance < least) least = distance, nearest = onEdge * room;
    }
  }
  return nearest;
}
