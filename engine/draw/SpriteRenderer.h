/*
 * A scene object's picture, which may be mirrored or given another size than the sprite's own.
 */
#pragma once
#include "engine/draw/Renderer.h"

class SpriteRenderer : public Renderer {
 public:
  const SpriteHandle& GetSprite() const { return sprite; }
  void SetSprite(SpriteHandle to);
  void SetFlip(bool x, bool y = false);
  void SetSize(std::optional<Vector2> to);  // sliced to this size; the native one if empty

  void Draw(DrawList& list) override;

  template <class Fields>
  void Describe(Fields& f) {
    // This Describe hides the base's, so without the call the layer, order, material and colour
    // would be left out.
    Renderer::Describe(f);
    f("sprite", sprite);
    f("flipX", flipX);
    f("flipY", flipY);
    f("size", size);
  }

 protected:
  Rect LocalBounds() const override;

 private:
  SpriteHandle sprite;
  std::optional<Vector2> size;
  bool flipX = false, flipY = false;
};
