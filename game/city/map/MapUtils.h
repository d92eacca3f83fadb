#pragma once
#include <string>

#include "game/base/Vector2i.h"

enum class AxisToMove { none, x, y };

// The geometry of the city. A cell is a diamond of 96 by 48 map pixels. Cell x grows to the lower right, cell y to the lower left, and
// the screen's y grows upward, so what stands further down has the larger cell and the smaller pixel y.
class MapUtils {
 public:
  static constexpr float TileSizeX = 96, TileSizeY = 48, TileHalfSizeX = 48, TileHalfSizeY = 24;

  static Vector2 MakeFloatIsometricFromPixels(Vector2 pixels);
  static Vector2i MakeIsometricFromPixels(Vector2 pixels);  // the cell that contains the point
  static Vector2i MakeIsometricSizeFromPixels(Vector2 extent);

  // With z ordering the depth grows with the distance from the viewer.
  static Vector3 MakePixelsFromFloatIsometric(Vector2 cell, bool zOrdering = false);
  static Vector3 MakePixelsFromIsometric(Vector2i cell, bool zOrdering = false) {
    return MakePixelsFromFloatIsometric(cell.ToVector2(), zOrdering);
  }

  // A way in pixels, kept to one axis of the grid. `none` keeps the longer one.
  static Vector3 GetPixelsDeltaByAxis(Vector2 pixelsDelta, AxisToMove axis);

  static Rect GetLocationRect(const std::string& locationId);  // in map pixels; not for expeditions
};
