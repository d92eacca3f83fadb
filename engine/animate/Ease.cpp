/*
 * Turns the share of time that has passed into the share of a change to show. Eased settles the
 * ends, Step and Linear itself, and leads every other kind back to its "in" form, which In
 * computes.
 */
#include "engine/animate/Ease.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float pi = std::numbers::pi_v<float>;

float Back(float t) { return t * t * (2.70158f * t - 1.70158f); }

float Elastic(float t) {
  // At 0 the formula would give about -0.0005 and not 0.
  if (t <= 0 || t >= 1) return t;
  return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f);
}

// Four jumps, each lower and shorter.
float BounceAtEnd(float t) {
  // A parabola this steep rises by exactly 1 over one part, since 7.5625 is 2.75 squared.
  constexpr float steep = 7.5625f, part = 1 / 2.75f;
  if (t < part) return steep * t * t;
  if (t < 2 * part) return t -= 1.5f * part, steep * t * t + 0.75f;
  if (t < 2.5f * part) return t -= 2.25f * part, steep * t * t + 0.9375f;
  return t -= 2.625f * part, steep * t * t + 0.984375f;
}

float In(Ease kind, float t) {
  switch (kind) {
    case Ease::InSine: return 1 - std::cos(t * pi / 2);
    case Ease::InQuad: return t * t;
    case Ease::InCubic: return t * t * t;
    case Ease::InBack: return Back(t);
    case Ease::InElastic: return Elastic(t);
    case Ease::InBounce: return 1 - BounceAtEnd(1 - t);
    default: return t;
  }
}

}  // namespace

float Eased(Ease ease, float t) {
  // This comes first, so that Step, too, is 1 at the end.
  if (t >= 1) return 1;
  if (t <= 0 || ease == Ease::Step) return 0;
  if (ease == Ease::Linear) return t;
  // Every kind stands as in, out, in and out; the latter two are the first one turned round.
  int form = (int(ease) - int(Ease::InSine)) % 3;
  // Relies on the order of the enum: OutBack is 11 and InSine 1, so form is 1 and the "in" kind
  // 10, InBack.
  Ease in = Ease(int(ease) - form);
  if (form == 0) return In(in, t);
  if (form == 1) return 1 - In(in, 1 - t);
  // InOutQuad gives 0.125 at 0.25 and 0.875 at 0.75.
  return t < 0.5f ? In(in, 2 * t) / 2 : 1 - In(in, 2 - 2 * t) / 2;
}
