/*
 * Converts between map pixels and the diamond grid, in both directions. The two float conversions
 * are each other's inverse, and the cell, size and drag helpers are built on them, so a change to
 * one formula has to be matched in the other.
 */
#include "game/city/map/MapUtils.h"

#include "game/city/map/MapSortingData.h"
#include "game/config/DataBaseController.h"
#include "game/rules/records/DbLocations.h"

Vector2 MapUtils::MakeFloatIsometricFromPixels(Vector2 pixels) {
  // The pixel y holds x + y and the pixel x holds x - y. For pixels (48, -72) the sum is 3 and the
  // difference 1, which gives cell (2, 1).
  float sum = -pixels.y / TileHalfSizeY;
  float x = (sum + pixels.x / TileHalfSizeX) * 0.5f;
  return {x, sum - x};
}

Vector2i MapUtils::MakeIsometricFromPixels(Vector2 pixels) {
  Vector2 cell = MakeFloatIsometricFromPixels(pixels);
  // Rounds down rather than towards zero, so that -0.5 falls in cell -1 and not in cell 0.
  return {int(std::floor(cell.x)), int(std::floor(cell.y))};
}

Vector2i MapUtils::MakeIsometricSizeFromPixels(Vector2 extent) {
  Vector2 size = MakeFloatIsometricFromPixels(extent);
  return {int(std::abs(size.x)), int(std::abs(size.y))};
}

Vector3 MapUtils::MakePixelsFromFloatIsometric(Vector2 cell, bool zOrdering) {
  float z = zOrdering ? float(MapSortingData::GetSimpleZOrder(cell.x, cell.y)) : 0;
  return {TileHalfSizeX * cell.x - TileHalfSizeX * cell.y, -(TileHalfSizeY * cell.y + TileHalfSizeY * cell.x), z};
}

Vector3 MapUtils::GetPixelsDeltaByAxis(Vector2 pixelsDelta, AxisToMove axis) {
  Vector2 delta = MakeFloatIsometricFromPixels(pixelsDelta);
  // A tie goes to x. A drag of (48, -72) is (2, 1) in cells, so it keeps x and becomes (96, -48).
  if (axis == AxisToMove::none) axis = std::abs(delta.x) < std::abs(delta.y) ? AxisToMove::y : AxisToMove::x;
  (axis == AxisToMove::x ? delta.y : delta.x) = 0;
  return MakePixelsFromFloatIsometric(delta);
}

Rect MapUtils::GetLocationRect(const std::string& locationId) {
  constexpr int cellsOfTile = 12;
  auto& location = DataBaseController::Instance().GetLocationData(locationId);
  // A missing measure counts as zero. One tile of width is 12 * 48 = 576 pixels.
  auto along = [](std::optional<int> tiles, float halfCell) { return float(tiles.value_or(0) * cellsOfTile) * halfCell; };
  return Rect::Between({-along(location.leftWidth, TileHalfSizeX), -along(location.bottomHeight, TileHalfSizeY)},
                       {along(location.rightWidth, TileHalfSizeX), along(location.topHeight, TileHalfSizeY)});
}
