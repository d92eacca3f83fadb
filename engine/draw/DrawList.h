#pragma once
#include <span>

#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"

// Collects what is to be drawn, back to front, and draws it in few calls: neighbours that share shader, values and page
// become one, and so do those that nothing between them touches.
//
// Everything is given in the units of the graphic that stands in `place`.
class DrawList {
 public:
  struct Vertex {
    Vector2 position;
    Vector2 texture;  // 0, 0 is the upper left corner of the page
    Color color;
  };

  // Empty again, for what lies in this rectangle.
  void Begin(const Rect& view, float pixelsPerUnit = 1);
  const Rect& View() const { return view; }
  float PixelsPerUnit() const { return pixelsPerUnit; }

  void SetPlace(const Matrix& toView);
  void SetEffect(const ColorEffect& effect);   // for all that follows; costs no call of its own
  void SetTint(Color color) { tint = color; }  // multiplies the colours that follow: a group's alpha

  // Shows only what lies within this rectangle of the place, and within the clips around it. A turned one clips by its
  // bounds.
  void PushClip(const Rect& rect);
  void PopClip();
  bool IsClipped(const Rect& rect) const;  // nothing of it would show

  // The nearest point where a picture of `pixels` to the unit falls on whole pixels of the screen and stays sharp; the same
  // one where things are drawn larger or smaller.
  Vector2 Sharp(Vector2 point, float pixels) const;

  void Box(const Rect& at, Color color);
  void Picture(const Rect& at, const Sprite& sprite, Color color = {}, const Material* material = nullptr);
  // Corners keep their size, edges grow one way, the middle both ways. `scale` resizes the border.
  void Sliced(const Rect& at, const Sprite& sprite, Color color = {}, float scale = 1, bool withMiddle = true,
              const Material* material = nullptr);
  // A rectangle of a page; the corners are left, bottom, right, top from 0 to 1.
  void Quad(const Rect& at, const Texture& page, const Vector4& corners, Color color, const Material* material = nullptr);
  // Many rectangles of one page that belong together, such as a text.
  struct Piece {
    Rect at;
    Vector4 corners;
    Color color;
  };
  void Pieces(const Texture& page, std::span<const Piece> pieces);
  // Any triangles, three indices each. Without a material they are drawn like pictures.
  void Mesh(const Texture& page, std::span<const Vertex> vertices, std::span<const uint16_t> triangles, const Material* material = nullptr);

  size_t Calls() const { return batchCount; }
  size_t Triangles() const;

 private:
  friend class Graphics;

  struct Corner {
    float x, y, u, v;
    uint16_t color[4];  // 4096 is 1, so that colours can be brighter than white
    uint32_t effect;

    Corner Towards(const Corner& to, float part) const;
  };
  // The fields of a coarse map that something touches: 64 rows of 64 columns over the view.
  struct Fields {
    int bottom, top;
    uint64_t columns;
  };
  struct CoarseMap {
    std::array<uint64_t, 64> rows{};

    bool Touches(const Fields& fields) const {
      for (int row = fields.bottom; row <= fields.top; ++row) {
        if (rows[row] & fields.columns) return true;
      }
      return false;
    }
    void Add(const Fields& fields) {
      for (int row = fields.bottom; row <= fields.top; ++row) rows[row] |= fields.columns;
    }
  };
  struct Batch {
    Look look;
    bool hasEffects;
    CoarseMap map;
    std::vector<Rect> areas;
    std::vector<uint32_t> triangles;

    bool Touches(const Fields& fields, const Rect& bounds) const;
    void Cover(const Fields& fields, const Rect& bounds);
  };

  static Look LookOf(const Texture& page, const Material* material, Color& color);
  Rect InView(const Rect& rect) const;
  Fields FieldsOf(const Rect& bounds) const;
  Batch& BatchFor(const Look& look, const Rect& bounds);
  void Quad(Rect at, const Look& look, const Texture& page, Vector4 corners, Color color);
  void AddQuad(const Look& look, const Vector2 (&points)[4], const Vector4& corners, Color color);
  void AddCorners(Batch& batch, const Vector2 (&points)[4], const Vector4& page, Color color);
  Rect AddCorners(std::span<const Vertex> vertices, Color factor);  // answers their bounds
  void AddClipped(Batch& batch, std::initializer_list<Corner> piece);
  Corner Packed(Vector2 position, Vector2 texture, Color color) const;

  Rect view;
  float pixelsPerUnit = 1;
  Vector2 fieldsPerUnit{1};
  Matrix place{1};
  Color tint;
  std::vector<Rect> clips;
  std::vector<ColorEffect> effects;
  uint32_t effect = 0;

  std::vector<Corner> corners, uncut;
  std::vector<Batch> batches;  // kept with their memory from frame to frame
  size_t batchCount = 0;
};
