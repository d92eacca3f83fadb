/*
 * Draws a rectangle as a plain box or as a picture that is whole, sliced, tiled or partly filled.
 * Draw picks the way by kind. A fill is first worked out as points in the unit square, and the
 * same points then give both the place in the rectangle and the place in the texture. A new sprite
 * is reported to the layout, since the wished size comes from it.
 */
#include "engine/ui/Image.h"

#include <numbers>

namespace {

constexpr float pi = std::numbers::pi_v<float>;

// The part of the unit square that lies between two directions, as seen from a point in it or on its edge.
std::vector<Vector2> Wedge(Vector2 center, float from, float sweep) {
  auto edgeAt = [&](float angle) {
    Vector2 way(std::cos(angle), std::sin(angle));
    float far = 2;
    for (int i = 0; i < 2; ++i) {
      // An axis the ray hardly moves along is skipped. Straight up from centre (0, 0) the cosine
      // comes out near -4e-8, and the wall at x = 0 would give distance 0 and pull the point onto
      // the centre.
      if (std::abs(way[i]) > 1e-6f) far = std::min(far, ((way[i] > 0 ? 1 : 0) - center[i]) / way[i]);
    }
    return center + way * far;
  };
  struct Corner {
    float angle;
    Vector2 place;
  };
  std::vector<Corner> corners;
  for (Vector2 corner : {Vector2(0, 0), Vector2(1, 0), Vector2(1, 1), Vector2(0, 1)}) {
    if (corner == center) continue;
    // The angle counts from the start of the wedge. Here from stays below 3 pi and atan2 is at
    // least -pi, so adding 4 pi keeps fmod from a negative result.
    float angle = std::fmod(std::atan2(corner.y - center.y, corner.x - center.x) - from + 4 * pi, 2 * pi);
    if (angle < sweep) corners.push_back({angle, corner});
  }
  std::ranges::sort(corners, {}, &Corner::angle);

  std::vector<Vector2> points{center, edgeAt(from)};
  for (auto& corner : corners) points.push_back(corner.place);
  points.push_back(edgeAt(from + sweep));
  return points;
}

std::vector<Vector2> FilledPart(Image::Fill fill, int origin, bool clockwise, float amount) {
  if (fill == Image::Fill::Horizontal || fill == Image::Fill::Vertical) {
    Vector2 low(0), high(1);
    int axis = fill == Image::Fill::Horizontal ? 0 : 1;
    if (origin == 0) high[axis] = amount;
    else low[axis] = 1 - amount;
    return {low, {high.x, low.y}, high, {low.x, high.y}};
  }
  constexpr Vector2 sides[] = {{0.5f, 0}, {1, 0.5f}, {0.5f, 1}, {0, 0.5f}};
  constexpr Vector2 corners[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
  int at = origin & 3;
  float whole = fill == Image::Fill::Radial360 ? 2 * pi : fill == Image::Fill::Radial180 ? pi : pi / 2;
  Vector2 center = fill == Image::Fill::Radial360 ? Vector2(0.5f) : fill == Image::Fill::Radial180 ? sides[at] : corners[at];
  float first = float(at) * pi / 2 - (fill == Image::Fill::Radial360 ? pi / 2 : 0);  // of the whole, counter-clockwise
  float sweep = whole * amount;
  // Clockwise starts from the far end of the whole. Radial360 from the bottom with amount 0.25:
  // first is -pi/2, the wedge runs from pi to 3 pi/2, and the points are (0.5, 0.5), (0, 0.5), (0,
  // 0), (0.5, 0).
  return Wedge(center, clockwise ? first + whole - sweep : first, sweep);
}

}  // namespace

void Image::SetSprite(SpriteHandle to) {
  if (to == sprite) return;
  sprite = std::move(to);
  WishesChanged();
}

void Image::SetNativeSize() {
  if (sprite) Frame().SetSize(sprite->size);
}

float Image::PreferredSize(Axis axis) const { return sprite ? sprite->size[int(axis)] : -1; }

Rect Image::PictureRect() const {
  Rect rect = LocalRect();
  if (!preserveAspect || !sprite || sprite->size.x <= 0 || sprite->size.y <= 0) return rect;
  // A 20 by 20 sprite in a 100 by 50 rectangle grows by 2.5 to 50 by 50; a pivot of 0.5 then
  // leaves 25 free on either side.
  Vector2 size = sprite->size * std::min(rect.width / sprite->size.x, rect.height / sprite->size.y);
  Vector2 corner = rect.Min() + (rect.Size() - size) * Frame().Pivot();
  return {corner.x, corner.y, size.x, size.y};
}

void Image::Draw(DrawList& list) {
  Rect rect = PictureRect();
  // Comes before the test for a sprite, because a fill also works without one.
  if (kind == Kind::Filled) return DrawFilled(list);
  if (!sprite) return list.Quad(rect, *Texture::White(), {0, 1, 1, 0}, color, material.get());
  if (kind == Kind::Sliced) return list.Sliced(rect, *sprite, color, borderScale, withMiddle, material.get());
  if (kind == Kind::Tiled) return DrawTiled(list);
  list.Picture(rect, *sprite, color, material.get());
}

void Image::DrawTiled(DrawList& list) const {
  Rect rect = LocalRect();
  Vector4 page = sprite->TextureCorners();
  Vector2 tile = sprite->size;
  // A step of 0 would never end the loops.
  if (tile.x <= 0 || tile.y <= 0) return;
  for (float y = 0; y < rect.height; y += tile.y) {
    for (float x = 0; x < rect.width; x += tile.x) {
      // Tiles at the far edges are cut, not squeezed: in a width of 100, the third tile of 40
      // shows 20, with half of its texture.
      Vector2 shown = glm::min(tile, rect.Size() - Vector2(x, y));
      Vector2 part = shown / tile;
      Vector4 corners(page.x, page.y, glm::mix(page.x, page.z, part.x), glm::mix(page.y, page.w, part.y));
      list.Quad({rect.x + x, rect.y + y, shown.x, shown.y}, *sprite->texture, corners, color, material.get());
    }
  }
}

void Image::DrawFilled(DrawList& list) const {
  if (fillAmount <= 0) return;
  Rect rect = PictureRect();
  Vector4 page = sprite ? sprite->TextureCorners() : Vector4(0, 1, 1, 0);
  std::vector<DrawList::Vertex> vertices;
  std::vector<uint16_t> triangles;
  for (Vector2 point : FilledPart(fill, fillOrigin, fillClockwise, fillAmount)) {
    Vector2 texture = glm::mix(Vector2(page.x, page.y), Vector2(page.z, page.w), point);
    vertices.push_back({rect.Min() + point * rect.Size(), texture, color});
  }
  // A fan around the first point, from which the whole outline can be seen: four points give
  // triangles 0 1 2 and 0 2 3.
  for (uint16_t i = 2; i < vertices.size(); ++i) triangles.insert(triangles.end(), {0, uint16_t(i - 1), i});
  list.Mesh(sprite ? *sprite->texture : *Texture::White(), vertices, triangles, material.get());
}
