#pragma once
#include <vector>

#include "engine/base/Vectors.h"

// Joins areas of the map into one outline.
struct PolygonClipLogic {
  using Polygon = std::vector<Vector2>;

  // Counterclockwise ones. The outline lies a hair outside them, so that areas that only touch are one.
  static std::vector<Polygon> Weld(const std::vector<Polygon>& polygons);
  static std::vector<Polygon> WeldVertices(std::vector<Polygon> polygons);  // of corners that nearly meet, one stays
};
