#pragma once
#include "engine/ui/RectTransform.h"

// Which way a bar grows, of a slider or a scrollbar.
enum class BarDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
constexpr auto NamesOf(BarDirection) {
  using enum BarDirection;
  return Names<BarDirection>(
      {{"leftToRight", LeftToRight}, {"rightToLeft", RightToLeft}, {"bottomToTop", BottomToTop}, {"topToBottom", TopToBottom}});
}

// Holds a part of a bar between two fractions of it.
void SpanBar(RectTransform& part, BarDirection direction, float from, float to);
// Where a point of the screen lies along the bar that holds the part.
float PlaceOnBar(const RectTransform& part, BarDirection direction, Vector2 screenPoint);
