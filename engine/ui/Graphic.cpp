#include "engine/ui/Graphic.h"

#include "engine/ui/Layout.h"

RectTransform& Graphic::Frame() const {
  if (!frame) frame = &RectTransform::Of(Object());
  return *frame;
}

void Graphic::OnCreate() { Frame(); }

void Graphic::OnEnable() {
  Canvas::ContentChanged(Frame());
  WishesChanged();
}

void Graphic::OnDisable() { OnEnable(); }

void Graphic::WishesChanged() {
  if (IsOn()) Layout::Changed(Frame());
}
