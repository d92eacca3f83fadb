/*
 * Turns presses, drags and setters into a value between two bounds, all by way of Set, which also
 * moves the fill and the handle.
 */
#include "engine/ui/Slider.h"

void Slider::OnCreate() {
  Selectable::OnCreate();
  // Brings a loaded value into its range. Set returns early if nothing changes, hence the
  // ShowValue after it.
  Set(value, false);
  ShowValue();
}

void Slider::Set(float to, bool withEvent) {
  to = std::clamp(wholeNumbers ? std::round(to) : to, min, std::max(min, max));
  if (to == value) return;
  value = to;
  ShowValue();
  if (withEvent) OnValueChanged.Raise(value);
}

void Slider::ShowValue() {
  float at = NormalizedValue();
  if (fill) SpanBar(*fill, direction, 0, at);
  if (handle) SpanBar(*handle, direction, at, at);
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  RectTransform* part = handle ? handle.Get() : fill.Get();
  if (!part || !IsInteractable()) return;
  float at = PlaceOnBar(*part, direction, event.position);
  bool isOnHandle = handle && handle->LocalRect().Contains(handle->FromScreen(event.position));
  // Caught at 0.53 while the value stands at 0.5, the grip is 0.03: nothing jumps, and a drag to
  // 0.63 gives 0.6.
  grip = isOnHandle ? at - NormalizedValue() : 0;
  if (!isOnHandle) SetNormalizedValue(at);
}

void Slider::OnDrag(const PointerEvent& event) {
  RectTransform* part = handle ? handle.Get() : fill.Get();
  if (part && IsInteractable()) SetNormalizedValue(PlaceOnBar(*part, direction, event.position) - grip);
}
