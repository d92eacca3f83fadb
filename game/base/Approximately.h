#pragma once
#include <limits>

#include "engine/base/Vectors.h"

// The same number, but for what is lost in reckoning with floats. The larger the numbers, the more that is.
inline bool Approximately(float a, float b) {
  constexpr float least = 8 * std::numeric_limits<float>::denorm_min();
  return std::abs(a - b) < std::max(1e-6f * std::max(std::abs(a), std::abs(b)), least);
}
inline bool Approximately(Vector2 a, Vector2 b) { return Approximately(a.x, b.x) && Approximately(a.y, b.y); }
