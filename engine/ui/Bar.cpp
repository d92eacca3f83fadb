/*
 * Turns fractions along a bar into anchors, and points of the screen back into fractions, so that
 * 0 lies where the bar begins, whichever way it grows.
 */
#include "engine/ui/Bar.h"

namespace {

// Relies on the order of the enum: the two vertical directions come last and give 1, the index of
// y.
int AxisOf(BarDirection direction) { return direction >= BarDirection::BottomToTop; }
bool IsReversed(BarDirection direction) { return direction == BarDirection::RightToLeft || direction == BarDirection::TopToBottom; }

}  // namespace

void SpanBar(RectTransform& part, BarDirection direction, float from, float to) {
  Anchors anchors = part.GetAnchors();
  int axis = AxisOf(direction);
  // Reversed, the ends are mirrored and change places: 0 to 0.25 becomes 0.75 to 1.
  anchors.min[axis] = IsReversed(direction) ? 1 - to : from;
  anchors.max[axis] = IsReversed(direction) ? 1 - from : to;
  part.SetAnchors(anchors);
}

float PlaceOnBar(const RectTransform& part, BarDirection direction, Vector2 screenPoint) {
  RectTransform* bar = part.Parent();
  if (!bar) return 0;
  Rect rect = bar->LocalRect();
  int axis = AxisOf(direction);
  float length = rect.Size()[axis];
  // Not clamped: a point beyond the ends gives less than 0 or more than 1.
  float at = length > 0 ? (bar->FromScreen(screenPoint)[axis] - rect.Min()[axis]) / length : 0;
  return IsReversed(direction) ? 1 - at : at;
}
