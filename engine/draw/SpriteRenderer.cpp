/*
 * Lays a sprite around its pivot and draws it, and reports by AreaChanged whatever may alter its
 * bounds.
 */
#include "engine/draw/SpriteRenderer.h"

void SpriteRenderer::SetSprite(SpriteHandle to) {
  sprite = std::move(to);
  AreaChanged();
}

void SpriteRenderer::SetFlip(bool x, bool y) {
  flipX = x;
  flipY = y;
  AreaChanged();
}

void SpriteRenderer::SetSize(std::optional<Vector2> to) {
  size = to;
  AreaChanged();
}

Rect SpriteRenderer::LocalBounds() const {
  if (!sprite) return {};
  Vector2 extent = size.value_or(sprite->size);
  // The picture is mirrored about its pivot: with 0.2 of a width of 10, it reaches from -8 to 2
  // instead of from -2 to 8.
  Vector2 pivot(flipX ? 1 - sprite->pivot.x : sprite->pivot.x, flipY ? 1 - sprite->pivot.y : sprite->pivot.y);
  return {-pivot.x * extent.x, -pivot.y * extent.y, extent.x, extent.y};
}

void SpriteRenderer::Draw(DrawList& list) {
  if (!sprite || color.a <= 0) return;
  list.SetPlace(Object().transform.ToWorld());
  Rect at = LocalBounds();
  // The same area, run through from the other edge.
  if (flipX) at = {at.x + at.width, at.y, -at.width, at.height};
  if (flipY) at = {at.x, at.y + at.height, at.width, -at.height};
  if (size && sprite->border != Vector4(0)) list.Sliced(at, *sprite, color, 1, true, SharedMaterial().get());
  else list.Picture(at, *sprite, color, SharedMaterial().get());
}
