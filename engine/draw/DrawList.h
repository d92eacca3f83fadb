#pragma once
#include <span>

#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"

// Collects what is to be drawn, back to front, and draws it in few calls: neighbours that share shader, values and page become
// one, and so do those that nothing between them touches.
//
// Everything is given in the units of the graphic that stands in `place`.
class DrawList {
 public:
  struct Vertex {
    Vector2 position;
    Vector2 texture;  // 0, 0 is the upper left corner of the page
    Color color;
  };

  void SetPlace(const Matrix& toWorld);
  void SetEffect(const ColorEffect& effect);  // for all that follows; costs no call of its own
  void SetTint(Color color) { tint = color; }  // multiplies the colours that follow: a group's alpha

  // Shows only what lies within this rectangle of the place, and within the clips around it.
  void PushClip(const Rect& rect);
  void PopClip();

  void Box(const Rect& at, Color color);
  void Picture(const Rect& at, const Sprite& sprite, Color color = {}, const Material* material = nullptr);
  // Corners keep their size, edges grow one way, the middle both ways. `scale` resizes the border.
  void Sliced(const Rect& at, const Sprite& sprite, Color color = {}, float scale = 1, bool withMiddle = true,
              const Material* material = nullptr);
  // Any triangles, three indices each. Without a material they are drawn like pictures.
  void Mesh(const std::shared_ptr<Texture>& page, std::span<const Vertex> vertices, std::span<const uint16_t> triangles,
            const Material* material = nullptr);

 private:
  Color tint;
};
