/*
 * Shows value and size as a span of the bar, and turns the finger's place on the bar back into a
 * value.
 */
#include "engine/ui/Scrollbar.h"

void Scrollbar::OnCreate() {
  Selectable::OnCreate();
  ShowValue();
}

void Scrollbar::SetHandleSize(float to) {
  size = std::clamp(to, 0.f, 1.f);
  ShowValue();
}

void Scrollbar::Set(float to, bool withEvent) {
  to = std::clamp(to, 0.f, 1.f);
  if (to == value) return;
  value = to;
  ShowValue();
  if (withEvent) OnValueChanged.Raise(value);
}

void Scrollbar::ShowValue() {
  float start = value * (1 - size);
  if (handle) SpanBar(*handle, direction, start, start + size);
}

void Scrollbar::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!handle || !IsInteractable()) return;
  bool isOnHandle = handle->LocalRect().Contains(handle->FromScreen(event.position));
  // Keeps the finger's distance from the handle's start; beside the handle, half the size brings
  // its middle under the finger.
  grip = isOnHandle ? PlaceOnBar(*handle, direction, event.position) - value * (1 - size) : size / 2;
  if (!isOnHandle) Follow(event);
}

void Scrollbar::OnDrag(const PointerEvent& event) {
  if (handle && IsInteractable()) Follow(event);
}

void Scrollbar::Follow(const PointerEvent& event) {
  // A handle that fills the bar has no way to go, and would divide by zero.
  if (size < 1) SetValue((PlaceOnBar(*handle, direction, event.position) - grip) / (1 - size));
}
