/*
 * Ties a graphic to its rectangle and tells canvas and layout when it comes, goes or changes its
 * wishes.
 */
#include "engine/ui/Graphic.h"

#include "engine/ui/Layout.h"

RectTransform& Graphic::Frame() const {
  if (!frame) frame = &RectTransform::Of(Object());
  return *frame;
}

void Graphic::OnCreate() { Frame(); }

void Graphic::OnEnable() {
  Canvas* canvas = GetCanvas();
  // A first value, so that a text measured before it is drawn has a scale.
  if (canvas && !canvas->IsInWorld()) pixelsPerUnit = canvas->ScaleFactor();
  Canvas::ContentChanged(Frame());
  WishesChanged();
}

void Graphic::OnDisable() {
  Canvas::ContentChanged(Frame());
  Layout::Changed(Frame());
}

void Graphic::WishesChanged() {
  if (IsOn()) Layout::Changed(Frame());
}
