/*
 * Raises the button's event for pointer clicks and calls from code alike, provided it is on and
 * interactable.
 */
#include "engine/ui/Button.h"

void Button::Click() {
  if (IsOn() && IsInteractable()) OnClick.Raise();
}

void Button::OnPointerClick(const PointerEvent&) { Click(); }
