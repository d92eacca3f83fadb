/*
 * Tells Layout about each change to an element's minimum, and when it goes on or off.
 */
#include "engine/ui/LayoutElement.h"

void LayoutElement::SetMin(Vector2 to) {
  min = to;
  Changed();
}

void LayoutElement::OnEnable() { Changed(); }
void LayoutElement::OnDisable() { Changed(); }
void LayoutElement::Changed() { Layout::Changed(RectTransform::Of(Object())); }
