/*
 * Turns rectangles, pictures and meshes into one array of corners and a run of batches, each a
 * list of triangles with one look. What is given passes through `place` into view units, is
 * dropped if it misses the clip or the view, and gets its batch from BatchFor. Only what crosses a
 * pushed clip is cut, in its geometry, so a clip needs no batch of its own. Place, effect, tint
 * and clips hold for the calls that follow them, until Begin resets them and empties the list.
 */
#include "engine/draw/DrawList.h"

#include <limits>

namespace {

Rect Common(const Rect& a, const Rect& b) {
  // Without overlap the upper corner is raised to the lower one, so a size is 0 and never
  // negative: 0 to 10 with 20 to 30 gives an empty range at 20.
  Vector2 low(std::max(a.x, b.x), std::max(a.y, b.y));
  Vector2 high(std::min(a.x + a.width, b.x + b.width), std::min(a.y + a.height, b.y + b.height));
  return Rect::Between(low, {std::max(low.x, high.x), std::max(low.y, high.y)});
}

bool Holds(const Rect& outer, const Rect& inner) {
  return inner.x >= outer.x && inner.y >= outer.y && inner.x + inner.width <= outer.x + outer.width &&
         inner.y + inner.height <= outer.y + outer.height;
}

bool Touch(const Rect& a, const Rect& b) {  // also where one has no width
  return a.x <= b.x + b.width && b.x <= a.x + a.width && a.y <= b.y + b.height && b.y <= a.y + a.height;
}

// Its first and third corner then say all.
bool IsRectangle(std::span<const DrawList::Vertex> corners) {
  if (corners.size() != 4) return false;
  auto follow = [](const DrawList::Vertex& a, const DrawList::Vertex& b, int axis) {
    return a.position[axis] == b.position[axis] && a.texture[axis] == b.texture[axis] && a.color == b.color;
  };
  // The corners may run sideways or upwards first, so both are tried. Position and texture have to
  // stand still on the same axis, which rules out a picture turned on its page.
  for (int axis : {0, 1}) {
    if (follow(corners[0], corners[1], axis) && follow(corners[1], corners[2], 1 - axis) && follow(corners[2], corners[3], axis) &&
        follow(corners[3], corners[0], 1 - axis)) {
      return true;
    }
  }
  return false;
}

}  // namespace

void DrawList::Begin(const Rect& toView, float pixels) {
  view = toView;
  pixelsPerUnit = pixels;
  fieldsPerUnit = 64.f / view.Size();
  place = Matrix(1);
  tint = Color::White;
  clips.clear();
  effects.clear();
  effect = 0;
  corners.clear();
  // The batches stay for their memory; BatchFor resets their other fields when it takes one again.
  for (size_t i = 0; i < batchCount; ++i) batches[i].triangles.clear();
  batchCount = 0;
}

size_t DrawList::Triangles() const {
  size_t count = 0;
  for (size_t i = 0; i < batchCount; ++i) count += batches[i].triangles.size() / 3;
  return count;
}

void DrawList::SetPlace(const Matrix& toView) { place = toView; }

void DrawList::SetEffect(const ColorEffect& to) {
  // 0 stands for no effect, the stored ones count from 1. Only the latest is compared: A, none, A
  // gives 1, 0, 1, while A, B, A stores three.
  effect = 0;
  if (to == ColorEffect()) return;
  if (effects.empty() || !(effects.back() == to)) effects.push_back(to);
  effect = uint32_t(effects.size());
}

Rect DrawList::InView(const Rect& rect) const {
  // The sides are turned without the offset, which only the corner gets. The answer is the bounds:
  // 10 by 4 after a quarter turn is 4 by 10.
  Vector2 x(place[0] * rect.width), y(place[1] * rect.height);
  Vector2 corner(place * Vector4(rect.x, rect.y, 0, 1));
  Vector2 points[] = {corner, corner + x, corner + y, corner + x + y};
  return BoundsOf(points);
}

// Kept in view units and already cut to the clip around it, so the last one alone decides and a
// later SetPlace doesn't move it.
void DrawList::PushClip(const Rect& rect) { clips.push_back(clips.empty() ? InView(rect) : Common(clips.back(), InView(rect))); }
void DrawList::PopClip() { clips.pop_back(); }
bool DrawList::IsClipped(const Rect& rect) const { return !Touch(clips.empty() ? view : clips.back(), InView(rect)); }

void DrawList::Box(const Rect& at, Color color) { Quad(at, *Texture::White(), {0, 1, 1, 0}, color); }

void DrawList::Picture(const Rect& at, const Sprite& sprite, Color color, const Material* material) {
  Quad(at, sprite.GetLook(material, color), *sprite.texture, sprite.TextureCorners(), color);
}

void DrawList::Quad(const Rect& at, const Texture& page, const Vector4& corners, Color color, const Material* material) {
  Quad(at, LookOf(page, material, color), page, corners, color);
}

void DrawList::Quad(Rect at, const Look& look, const Texture& page, Vector4 corners, Color color) {
  // The shader's margin, in pixels of the page, is added around both rectangles, so the picture
  // itself keeps its place and size. With margin 2, a page of 100 by 100, corners 0.2, 0.6, 0.4,
  // 0.4 and 20 by 20 units, `at` grows by 2 on each side and the corners become 0.18, 0.62, 0.42,
  // 0.38. Corners without extent would divide by 0 and are left alone.
  if (float margin = look.shader->Margin(); margin > 0 && corners.z != corners.x && corners.w != corners.y) {
    Vector2 part = Vector2(margin) / page.Size();
    Vector2 units = part / Vector2(std::abs(corners.z - corners.x), std::abs(corners.w - corners.y)) * at.Size();
    at = {at.x - units.x, at.y - units.y, at.width + 2 * units.x, at.height + 2 * units.y};
    if (corners.z < corners.x) part.x = -part.x;
    if (corners.y < corners.w) part.y = -part.y;
    corners += Vector4(-part.x, part.y, part.x, -part.y);
  }
  Vector2 x(place[0] * at.width), y(place[1] * at.height);
  Vector2 corner(place * Vector4(at.x, at.y, 0, 1));
  AddQuad(look, {corner, corner + x, corner + x + y, corner + y}, corners, color);
}

void DrawList::Sliced(const Rect& at, const Sprite& sprite, Color color, float scale, bool withMiddle, const Material* material) {
  Vector4 border = sprite.border * scale;
  // A rectangle smaller than its border shrinks the border.
  float shrink = std::min({1.f, at.width / std::max(border.x + border.z, 1e-6f), at.height / std::max(border.y + border.w, 1e-6f)});
  // Borders of 8 and 8 in a width of 10 shrink by 10 / 16 to 5 each, which leaves no middle. The
  // 1e-6 covers a sprite without borders.
  border *= shrink;
  Vector4 page = sprite.TextureCorners();
  Vector2 perUnit = Vector2(page.z - page.x, page.w - page.y) / sprite.size;
  float x[] = {at.x, at.x + border.x, at.x + at.width - border.z, at.x + at.width};
  float y[] = {at.y, at.y + border.y, at.y + at.height - border.w, at.y + at.height};
  // The cuts on the page use the unscaled border, since the same pixels fill a corner however
  // large it is drawn.
  float u[] = {page.x, page.x + sprite.border.x * perUnit.x, page.z - sprite.border.z * perUnit.x, page.z};
  float v[] = {page.y, page.y + sprite.border.y * perUnit.y, page.w - sprite.border.w * perUnit.y, page.w};
  Look look = sprite.GetLook(material, color);
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      if (row == 1 && column == 1 && !withMiddle) continue;
      Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      if (part.width <= 0 || part.height <= 0) continue;
      Quad(part, look, *sprite.texture, {u[column], v[row], u[column + 1], v[row + 1]}, color);
    }
  }
}

// Puts the whole group into one batch after a single test of its joint bounds. Only if a clip cuts
// through it does each piece go through Quad by itself.
void DrawList::Pieces(const Texture& page, std::span<const Piece> pieces) {
  if (pieces.empty()) return;
  Vector2 low = pieces[0].at.Min(), high = pieces[0].at.Max();
  for (auto& piece : pieces) low = glm::min(low, piece.at.Min()), high = glm::max(high, piece.at.Max());
  Rect bounds = InView(Rect::Between(low, high));
  const Rect& clip = clips.empty() ? view : clips.back();
  if (!Touch(clip, bounds)) return;
  Color none;
  Look look = LookOf(page, nullptr, none);
  if (!clips.empty() && !Holds(clip, bounds)) {
    for (auto& piece : pieces) Quad(piece.at, look, page, piece.corners, piece.color);
    return;
  }
  Batch& batch = BatchFor(look, bounds);
  Vector2 x(place[0]), y(place[1]), origin(place[3]);
  for (auto& [at, on, color] : pieces) {
    Vector2 corner = origin + x * at.x + y * at.y, across = x * at.width, up = y * at.height;
    // This way goes around AddQuad, which applies the tint for other rectangles.
    AddCorners(batch, {corner, corner + across, corner + across + up, corner + up}, on, color * tint);
  }
}

Vector2 DrawList::Sharp(Vector2 point, float pixels) const {
  // Moves the point only where nothing is turned and one pixel of the picture meets one of the
  // screen.
  if (place[0].y != 0 || place[1].x != 0 || std::abs(place[0].x * pixelsPerUnit - pixels) > 1e-3f * pixels) return point;
  Vector2 onScreen = (Vector2(place * Vector4(point, 0, 1)) - view.Min()) * pixelsPerUnit;
  // With 2 pixels to the unit, 1.3 lies at 2.6, goes to 3 and comes back as 1.3 + 0.4 / 2 = 1.5.
  return point + (glm::round(onScreen) - onScreen) / pixels;
}

void DrawList::Mesh(const Texture& page, std::span<const Vertex> vertices, std::span<const uint16_t> triangles, const Material* material) {
  if (vertices.empty()) return;
  if (IsRectangle(vertices) && triangles.size() == 6) {
    const Vertex &corner = vertices[0], &opposite = vertices[2];
    return Quad(Rect::Between(corner.position, opposite.position), page,
                {corner.texture.x, corner.texture.y, opposite.texture.x, opposite.texture.y}, corner.color, material);
  }
  Color factor;
  Look look = LookOf(page, material, factor);
  uint32_t first = uint32_t(corners.size());
  Rect bounds = AddCorners(vertices, factor * tint);
  const Rect& clip = clips.empty() ? view : clips.back();
  // The bounds are known only once the corners are placed, so a miss takes them off again.
  if (!Touch(clip, bounds)) return corners.resize(first);
  Batch& batch = BatchFor(look, bounds);
  if (!clips.empty() && !Holds(clip, bounds)) {
    // Set aside because AddClipped appends corners of its own, and the whole ones would lie unused
    // before them.
    uncut.assign(corners.begin() + first, corners.end());
    corners.resize(first);
    for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
      AddClipped(batch, {uncut[triangles[i]], uncut[triangles[i + 1]], uncut[triangles[i + 2]]});
    }
    return;
  }
  size_t at = batch.triangles.size();
  batch.triangles.resize(at + triangles.size());
  // Indices count from the mesh's first corner: with 100 corners before it, 2 becomes 102.
  for (size_t i = 0; i < triangles.size(); ++i) batch.triangles[at + i] = first + triangles[i];
}

// By hand and in one go, since this is most of what a frame of the city costs. Neighbours mostly share their colour.
Rect DrawList::AddCorners(std::span<const Vertex> vertices, Color factor) {
  Vector2 x(place[0]), y(place[1]), origin(place[3]);
  // Starts inside out so that the first vertex sets both bounds. It would stay so without
  // vertices, which is why Mesh returns early.
  Vector2 low(std::numeric_limits<float>::max()), high = -low;
  size_t first = corners.size();
  corners.resize(first + vertices.size());
  Corner* corner = &corners[first];
  const Color* painted = nullptr;
  for (const Vertex& vertex : vertices) {
    Vector2 at = x * vertex.position.x + y * vertex.position.y + origin;
    low = {std::min(low.x, at.x), std::min(low.y, at.y)};
    high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    // Compares the colours before `factor`, which is the same for each vertex, so equal ones can
    // share the packed result.
    if (painted && *painted == vertex.color) {
      *corner = corner[-1];
      corner->x = at.x, corner->y = at.y, corner->u = vertex.texture.x, corner->v = vertex.texture.y;
    } else {
      *corner = Packed(at, vertex.texture, vertex.color * factor);
    }
    painted = &vertex.color;
    ++corner;
  }
  return Rect::Between(low, high);
}

Look DrawList::LookOf(const Texture& page, const Material* material, Color& color) {
  if (material) return material->GetLook(page, color);
  static const Shader* plain = Shader::Find("Custom/Sprites-Default");
  return {plain, {page.Name()}, {}};
}

void DrawList::AddQuad(const Look& look, const Vector2 (&points)[4], const Vector4& page, Color color) {
  Rect bounds = BoundsOf(points);
  const Rect& clip = clips.empty() ? view : clips.back();
  if (!Touch(clip, bounds)) return;
  color = color * tint;
  Batch& batch = BatchFor(look, bounds);
  if (!clips.empty() && !Holds(clip, bounds)) {
    return AddClipped(batch, {Packed(points[0], {page.x, page.y}, color), Packed(points[1], {page.z, page.y}, color),
                              Packed(points[2], {page.z, page.w}, color), Packed(points[3], {page.x, page.w}, color)});
  }
  AddCorners(batch, points, page, color);
}

void DrawList::AddCorners(Batch& batch, const Vector2 (&points)[4], const Vector4& page, Color color) {
  uint32_t first = uint32_t(corners.size());
  corners.resize(first + 4);
  Corner* corner = &corners[first];
  corner[0] = Packed(points[0], {page.x, page.y}, color);
  for (int i = 1; i < 4; ++i) {
    corner[i] = corner[0];
    corner[i].x = points[i].x;
    corner[i].y = points[i].y;
  }
  corner[1].u = corner[2].u = page.z;
  corner[2].v = corner[3].v = page.w;
  size_t at = batch.triangles.size();
  batch.triangles.resize(at + 6);
  uint32_t* index = &batch.triangles[at];
  // Two triangles share the diagonal: from corner 8 on they are 8, 9, 10 and 8, 10, 11.
  for (uint32_t i : {0, 1, 2, 0, 2, 3}) *index++ = first + i;
}

// Cuts a convex piece along each side of the clip.
void DrawList::AddClipped(Batch& batch, std::initializer_list<Corner> piece) {
  const Rect& clip = clips.back();
  // Each side of the clip adds at most one corner to a convex piece, so four become eight at most.
  Corner points[16], cut[16];
  size_t count = piece.size();
  std::copy(piece.begin(), piece.end(), points);
  for (int side = 0; side < 4; ++side) {
    auto inside = [&](const Corner& at) {
      return side == 0 ? at.x - clip.x : side == 1 ? clip.x + clip.width - at.x : side == 2 ? at.y - clip.y : clip.y + clip.height - at.y;
    };
    size_t kept = 0;
    for (size_t i = 0; i < count; ++i) {
      const Corner &from = points[i], &to = points[(i + 1) % count];
      float a = inside(from), b = inside(to);
      if (a >= 0) cut[kept++] = from;
      // Strict on both ends, so a corner right on the side isn't added twice. An edge from 2
      // inside to 6 outside is cut at 2 / 8 of its length.
      if ((a > 0 && b < 0) || (a < 0 && b > 0)) cut[kept++] = from.Towards(to, a / (a - b));
    }
    count = kept;
    std::copy_n(cut, count, points);
  }
  uint32_t first = uint32_t(corners.size());
  corners.insert(corners.end(), points, points + count);
  // A fan around the first corner; fewer than three corners left make no triangle.
  for (uint32_t i = 2; i < count; ++i) batch.triangles.insert(batch.triangles.end(), {first, first + i - 1, first + i});
}

DrawList::Corner DrawList::Corner::Towards(const Corner& to, float part) const {
  Corner between{std::lerp(x, to.x, part), std::lerp(y, to.y, part), std::lerp(u, to.u, part), std::lerp(v, to.v, part), {}, effect};
  for (int i = 0; i < 4; ++i) between.color[i] = uint16_t(std::lround(std::lerp(float(color[i]), float(to.color[i]), part)));
  return between;
}

DrawList::Corner DrawList::Packed(Vector2 position, Vector2 texture, Color color) const {
  // 1 becomes 4096, and the limit of 65535 is just under 16. Red 2 at alpha 0.5 is stored as 4096.
  auto part = [](float value) { return uint16_t(std::clamp(value * 4096 + 0.5f, 0.f, 65535.f)); };
  float alpha = std::clamp(color.a, 0.f, 1.f);
  return {position.x, position.y, texture.x, texture.y, {part(color.r * alpha), part(color.g * alpha), part(color.b * alpha), part(alpha)},
          effect};
}

DrawList::Fields DrawList::FieldsOf(const Rect& bounds) const {
  auto field = [](float at) { return int(std::clamp(at, 0.f, 63.f)); };
  Vector2 low = (bounds.Min() - view.Min()) * fieldsPerUnit, high = (bounds.Max() - view.Min()) * fieldsPerUnit;
  int left = field(low.x), right = field(high.x);
  // Columns 3 to 5 set bits 3 to 5, 0x38: one shift drops the bits above the right column, the
  // other those below the left. What lies outside the view counts towards the fields at its edge.
  return {field(low.y), field(high.y), (~uint64_t(0) >> (63 - right)) & (~uint64_t(0) << left)};
}

bool DrawList::Batch::Touches(const Fields& fields, const Rect& bounds) const {
  // The map can only rule a touch out; a shared field still needs the exact areas.
  if (!map.Touches(fields)) return false;
  constexpr size_t patience = 300;  // the latest are the nearest, as a rule
  for (size_t i = areas.size(); i > 0; --i) {
    // Past some 300 areas the answer is yes without a test, which can cost another batch but not
    // the order.
    if (areas[i - 1].Overlaps(bounds) || i + patience < areas.size()) return true;
  }
  return false;
}

void DrawList::Batch::Cover(const Fields& fields, const Rect& bounds) {
  map.Add(fields);
  areas.push_back(bounds);
}

DrawList::Batch& DrawList::BatchFor(const Look& look, const Rect& bounds) {
  constexpr size_t reach = 32;
  Fields fields = FieldsOf(bounds);
  bool hasEffects = effect != 0;
  // Looks back over at most 32 batches. Something may join an earlier one only if no batch after
  // it touches the new bounds, or it would slip beneath what was drawn later. A picture that
  // follows a text joins the pictures before the text if it lies apart from it, and opens a new
  // batch if they touch.
  for (size_t i = batchCount; i > 0 && i + reach > batchCount; --i) {
    Batch& batch = batches[i - 1];
    if (batch.hasEffects == hasEffects && batch.look == look) {
      batch.Cover(fields, bounds);
      return batch;
    }
    if (batch.Touches(fields, bounds)) break;
  }
  if (batchCount == batches.size()) batches.emplace_back();
  Batch& batch = batches[batchCount++];
  batch.look = look;
  batch.hasEffects = hasEffects;
  // A batch from an earlier frame still holds its old map and areas, which would report touches
  // that are gone.
  batch.map = {};
  batch.areas.clear();
  batch.Cover(fields, bounds);
  return batch;
}
