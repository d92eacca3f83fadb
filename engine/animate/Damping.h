#pragma once
#include <cmath>

#include "engine/base/Vectors.h"

// Moves towards a target as a spring does that never swings beyond it. `smoothTime` is about how long it takes to get there; the
// velocity is kept from call to call.
template <class T>
T SmoothDamp(T current, T target, T& velocity, float smoothTime, float seconds) {
  if (seconds <= 0) return current;
  float stiffness = 2 / std::max(smoothTime, 1e-4f);
  float left = std::exp(-stiffness * seconds);
  T distance = current - target;
  T pull = (velocity + distance * stiffness) * seconds;
  velocity = (velocity - pull * stiffness) * left;
  return target + (distance + pull) * left;
}
