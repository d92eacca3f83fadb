/*
 * Shrinks an element's rectangle by the padding for hit tests, and reports a content change to the
 * canvas whenever the mask switches on or off.
 */
#include "engine/ui/Mask.h"

#include "engine/ui/Canvas.h"

Rect Mask::LocalRect() const {
  Rect rect = RectTransform::Of(Object()).LocalRect();
  return {rect.x + padding.x, rect.y + padding.y, rect.width - padding.x - padding.z, rect.height - padding.y - padding.w};
}

bool Mask::Contains(Vector2 world) const { return LocalRect().Contains(Place().ToLocal(world)); }

void Mask::OnEnable() { Canvas::ContentChanged(RectTransform::Of(Object())); }
void Mask::OnDisable() { OnEnable(); }
