#pragma once
#include <algorithm>

// The cells under something on the map, from and to included. An odd side is centred on its place, an even one has its extra cell before it.
struct Footprint {
  int left, top, right, bottom;

  Footprint(int x, int y, int width, int height)
      : left(x - width / 2), top(y - height / 2), right(left + width - 1), bottom(top + height - 1) {}

  // In cells, a step to a corner counting as one. What touches is 1 away, what overlaps 0.
  int DistanceTo(const Footprint& other) const {
    return std::max({0, other.left - right, left - other.right, other.top - bottom, top - other.bottom});
  }
  bool Meets(const Footprint& other) const { return DistanceTo(other) == 0; }
};
