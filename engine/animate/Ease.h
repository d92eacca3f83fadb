#pragma once
#include "engine/base/Describe.h"

// How a change spreads over its time.
enum class Ease {
  Linear,
  InSine,
  OutSine,
  InOutSine,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InBack,
  OutBack,
  InOutBack,
  InElastic,
  OutElastic,
  InOutElastic,
  InBounce,
  OutBounce,
  InOutBounce,
  Step  // stays, then jumps at the end
};

constexpr auto NamesOf(Ease) {
  using enum Ease;
  return Names<Ease>({{"linear", Linear},       {"inSine", InSine},         {"outSine", OutSine},         {"inOutSine", InOutSine},
                      {"inQuad", InQuad},       {"outQuad", OutQuad},       {"inOutQuad", InOutQuad},     {"inCubic", InCubic},
                      {"outCubic", OutCubic},   {"inOutCubic", InOutCubic}, {"inBack", InBack},           {"outBack", OutBack},
                      {"inOutBack", InOutBack}, {"inElastic", InElastic},   {"outElastic", OutElastic},   {"inOutElastic", InOutElastic},
                      {"inBounce", InBounce},   {"outBounce", OutBounce},   {"inOutBounce", InOutBounce}, {"step", Step}});
}

// From 0 at 0 to 1 at 1; some go beyond on their way.
float Eased(Ease ease, float time);
