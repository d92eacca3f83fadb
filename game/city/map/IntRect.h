#pragma once
#include "game/base/Vector2i.h"
#include "game/rules/Footprint.h"

// Cells from xmin to xmax and ymin to ymax, both included.
struct IntRect {
  int xmin = 0, ymin = 0, xmax = -1, ymax = -1;

  int width() const { return xmax - xmin + 1; }
  int height() const { return ymax - ymin + 1; }
  bool operator==(const IntRect&) const = default;

  static IntRect Footprint(Vector2i position, Vector2i size) {
    ::Footprint cells(position.x, position.y, size.x, size.y);
    return {cells.left, cells.top, cells.right, cells.bottom};
  }

  IntRect Offset(int dx, int dy) const { return {xmin + dx, ymin + dy, xmax + dx, ymax + dy}; }
  IntRect Grown(int by) const { return {xmin - by, ymin - by, xmax + by, ymax + by}; }
  IntRect EdgeX(int y, int h) const { return {xmin, y, xmax, y + h}; }
  IntRect EdgeY(int x, int w) const { return {x, ymin, x + w, ymax}; }

  // Each cell, row by row. The call may answer false to end the walk; the walk says whether it came to its end.
  template <class Call>
  bool ForEachCell(Call call) const {
    for (int y = ymin; y <= ymax; ++y) {
      for (int x = xmin; x <= xmax; ++x) {
        if constexpr (std::is_same_v<decltype(call(Vector2i{})), bool>) {
          if (!call(Vector2i{x, y})) return false;
        } else {
          call(Vector2i{x, y});
        }
      }
    }
    return true;
  }
};
