#pragma once
#include "engine/ui/ScrollView.h"

struct ScrollRectExt {
  // Jumps until the item begins at the pivot of the view, as far as the content allows.
  static void ImmediateScrollTo(ScrollView& scrollRect, const RectTransform& item);
  // The normalised position that brings an item into view. It may lie beyond 0 and 1.
  static float GetNormalizedPosition(const ScrollView& scrollRect, const RectTransform& item, float contentPadding, Axis axis);
};
