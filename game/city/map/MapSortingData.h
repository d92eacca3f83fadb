#pragma once
#include <string_view>
#include <vector>

#include "engine/draw/SortingLayer.h"
#include "game/base/Direction.h"
#include "game/base/Vector2i.h"

class Entity;

using SortingLayers = SortingLayer;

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
