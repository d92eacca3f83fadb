#pragma once
#include <string_view>
#include <vector>

#include "game/map/Direction.h"
#include "game/map/Vector2i.h"

class Entity;

// The layers of the map, from the back to the front, under the names that the renderer knows.
enum class SortingLayers {
  Default, Railroad, Background, Ground, Flowers, Sidewalk, ExpansionsBorders, Road, delimiter_1, A1, A2, delimiter_a, B1, B2,
  delimiter_b, C1, C2, delimiter_2, ActionLayer, UFO, WorldCanvas
};

// Where a location's map changes from one layer to the next.
struct SortingLayerData {
  std::vector<int> x_positions;
  std::vector<int> y_positions;
};

// What is drawn over what. It follows from an object's own cells alone, so nothing has to be compared.
class MapSortingData {
 public:
  static constexpr int SHADOW_SORTING_ORDER = 65535;

  static const SortingLayerData& GetSortingsData(std::string_view locationId);
  static SortingLayers GetOrder(Vector2i cell, std::string_view locationId);

  static int GetSortingOrder(Vector2i position, Vector2i size, Direction direction);  // of a footprint
  static int GetSortingOrder(const Entity& entity);
  static int GetSimpleSortingOrder(Vector2 point);  // of what has no footprint
  static int GetSimpleZOrder(float x, float y);
};
