#include "engine/ui/LayoutElement.h"

void LayoutElement::SetIgnoreLayout(bool to) {
  ignoreLayout = to;
  Changed();
}

void LayoutElement::SetMin(Vector2 to) {
  min = to;
  Changed();
}

void LayoutElement::SetPreferred(Vector2 to) {
  preferred = to;
  Changed();
}

void LayoutElement::SetFlexible(Vector2 to) {
  flexible = to;
  Changed();
}

void LayoutElement::OnEnable() { Changed(); }
void LayoutElement::OnDisable() { Changed(); }
void LayoutElement::Changed() { Layout::Changed(RectTransform::Of(Object())); }
