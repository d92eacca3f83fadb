/*
 * Turns places on the grid into drawing order, in two stages. GetOrder picks a sorting layer from
 * the location's thresholds, and the other methods give a number that grows with x + y, so what
 * stands further down the screen is drawn later. Nothing is kept between calls but the constant
 * tables.
 */
#include "game/city/map/MapSortingData.h"

#include <map>

#include "game/city/entities/Entity.h"

namespace {

// The orders of one cell: ten steps for its place on the diagonal, four parts of an object, six levels within a part.
constexpr float stepsOfDiagonal = 10, parts = 4, levels = 6;
constexpr int lowestOrder = -32767, highestDepth = 65534;

// One cell along x or y is worth 10 * 4 * 6 = 240, so (0, 0) gives 240 and (1, 0) gives 480.
int OrderOf(float x, float y) { return int(std::nearbyint((x + y + 1) * stepsOfDiagonal * parts * levels)); }

// Counts the thresholds up to the first one above the value, so they must ascend. With {40, 1000},
// 39 gives 0 and 40 gives 1.
int Passed(const std::vector<int>& thresholds, int value) {
  return int(std::find_if(thresholds.begin(), thresholds.end(), [&](int next) { return next > value; }) - thresholds.begin());
}

}  // namespace

const SortingLayerData& MapSortingData::GetSortingsData(std::string_view locationId) {
  static const std::map<std::string_view, SortingLayerData> SortingsData{
      {"def", {{102, 1000}, {40, 1000}}},
      {"winter", {{800, 1000}, {-12, 1000}}},
      {"valley", {{1000}, {6, 1000}}},
  };
  static const SortingLayerData DefaultSortingLayerData{{1000}, {1000}};
  auto found = SortingsData.find(locationId);
  return found == SortingsData.end() ? DefaultSortingLayerData : found->second;
}

SortingLayers MapSortingData::GetOrder(Vector2i cell, std::string_view locationId) {
  using enum SortingLayers;
  constexpr SortingLayers layers[3][2] = {{A1, A2}, {B1, B2}, {C1, C2}};
  auto& data = GetSortingsData(locationId);
  // Three rows allow at most two y thresholds. In "def", cell (102, 40) passes one of each and
  // gets B2.
  return layers[Passed(data.y_positions, cell.y)][Passed(data.x_positions, cell.x) > 0];
}

int MapSortingData::GetSortingOrder(Vector2i position, Vector2i size, Direction direction) {
  float x = float(position.x) + float(size.x % 2) * 0.5f;
  float y = float(position.y) + float(size.y % 2) * 0.5f;
  float aside = x / 30;  // tells two on one diagonal apart
  float order = (x + y) * stepsOfDiagonal;
  // Cell (3, 5) of size 2 by 2 has order 80 and aside 0.1. Facing se it gives 79.9 * 24, cut to
  // 1917, otherwise 1922, before lowestOrder is added.
  order = direction == Direction::se ? order - aside : order + aside;
  return int(order * parts * levels) + lowestOrder;
}

int MapSortingData::GetSortingOrder(const Entity& entity) {
  auto& place = *entity.IsometricData;
  return GetSortingOrder(place.Position(), place.Size(), place.Direction());
}

int MapSortingData::GetSimpleSortingOrder(Vector2 point) { return OrderOf(point.x, point.y) + lowestOrder; }
// Subtracted, because here the nearer thing needs the smaller number.
int MapSortingData::GetSimpleZOrder(float x, float y) { return highestDepth - OrderOf(x, y); }
