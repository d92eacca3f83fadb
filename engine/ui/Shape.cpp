/*
 * Draws a rounded rectangle as triangles whose soft edges come from vertex alpha. Draw compares
 * what is wanted with what the kept triangles were made for and calls Make when they differ. Make
 * puts shadow, border and fill into the same two lists, in this order, so that later parts cover
 * earlier ones. For each of them Outline walks round the edge, and a ShapePainter turns its points
 * into bands and a fan. Lengths are in the rectangle's units, and pixel tells how many of them one
 * screen pixel takes.
 */
#include "engine/ui/Shape.h"

#include <numbers>

namespace {

struct EdgePoint {
  Vector2 place;
  Vector2 outward;
};

// Around a rectangle with round corners, counter-clockwise from the lower left one.
std::vector<EdgePoint> Outline(const Rect& rect, Vector4 corners, float pixel) {
  float radii[] = {corners.w, corners.z, corners.y, corners.x};
  // One factor shrinks all four radii until neighbours fit on their common side. In a 100 by 20
  // rectangle, radii of 40 get 20 / 80 = 0.25 and become 10: a pill.
  float fit = std::min({1.f, rect.width / std::max({radii[0] + radii[1], radii[2] + radii[3], 1e-3f}),
                        rect.height / std::max({radii[0] + radii[3], radii[1] + radii[2], 1e-3f})});
  Vector2 places[] = {rect.Min(), {rect.x + rect.width, rect.y}, rect.Max(), {rect.x, rect.y + rect.height}};
  constexpr Vector2 inward[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
  std::vector<EdgePoint> edge;
  for (int i = 0; i < 4; ++i) {
    float radius = std::max(radii[i] * fit, 0.f);
    if (radius < pixel / 2) {
      // One point is enough here. Its direction is diagonal and longer than 1, so that both sides
      // still move by the full distance.
      edge.push_back({places[i], -inward[i]});
      continue;
    }
    int steps = std::clamp(int(std::ceil(std::sqrt(radius / pixel) * 1.25f)), 1, 24);  // it looks round
    // Both ends of the quarter turn belong to it: a radius of 16 pixels makes 5 steps, thus 6
    // points.
    for (int step = 0; step <= steps; ++step) {
      float angle = std::numbers::pi_v<float> / 2 * (float(i) + 2 + float(step) / float(steps));
      Vector2 outward(std::cos(angle), std::sin(angle));
      edge.push_back({places[i] + inward[i] * radius + outward * radius, outward});
    }
  }
  return edge;
}

}  // namespace

void ReadOwnJson(const Json& json, Corners& corners, const Path& path) {
  float all = 0;
  if (json.Get(all)) corners.radii = Vector4(all);
  else ReadOwnJson(json, corners.radii, path);
}

// Collects triangles whose colour may run from the top to the bottom of the shape.
struct ShapePainter {
  std::vector<DrawList::Vertex>& vertices;
  std::vector<uint16_t>& triangles;
  Rect rect;
  Color top, bottom;

  uint16_t Add(Vector2 place, float alpha = 1) {
    // Points of the soft edge can lie outside the rectangle; clamping gives them the colour of the
    // nearer end.
    float down = std::clamp((rect.y + rect.height - place.y) / std::max(rect.height, 1e-3f), 0.f, 1.f);
    Color color = top * (1 - down) + bottom * down;
    vertices.push_back({place, {0.5f, 0.5f}, color.WithAlpha(color.a * alpha)});
    // Sixteen bits are plenty: an outline has at most 4 * 25 points, so shadow, border and fill
    // make about a thousand vertices.
    return uint16_t(vertices.size() - 1);
  }

  // Between two distances from the edge. Answers its first point; inner and outer ones take turns.
  uint16_t Band(const std::vector<EdgePoint>& edge, float inner, float innerAlpha, float outer, float outerAlpha) {
    uint16_t first = uint16_t(vertices.size()), count = uint16_t(edge.size());
    for (auto& point : edge) {
      Add(point.place + point.outward * inner, innerAlpha);
      Add(point.place + point.outward * outer, outerAlpha);
    }
    for (uint16_t i = 0; i < count; ++i) {
      // The last point joins the first again. Inner points sit at even offsets from first, outer
      // ones at odd offsets.
      uint16_t a = first + 2 * i, b = first + 2 * uint16_t((i + 1) % count);
      triangles.insert(triangles.end(), {a, uint16_t(a + 1), b, b, uint16_t(a + 1), uint16_t(b + 1)});
    }
    return first;
  }

  // The edge fades over `soft`, so that it looks smooth.
  void Filled(const std::vector<EdgePoint>& edge, float soft) {
    if (top.a <= 0 && bottom.a <= 0) return;
    uint16_t middle = Add(rect.Center()), first = Band(edge, -soft / 2, 1, soft / 2, 0);
    for (uint16_t i = 0, count = uint16_t(edge.size()); i < count; ++i) {
      triangles.insert(triangles.end(), {middle, uint16_t(first + 2 * i), uint16_t(first + 2 * ((i + 1) % count))});
    }
  }
};

void Shape::Make() {
  vertices.clear();
  triangles.clear();
  auto& [style, color, rect, pixel] = made;
  auto grown = [&rect = rect](float by) { return Rect{rect.x - by, rect.y - by, rect.width + 2 * by, rect.height + 2 * by}; };
  auto rounder = [&style = style](float by) {
    Vector4 corners = style.corners.radii;
    // A square corner stays square. A radius of 10 becomes 14 with a spread of 4, and 7 inside a
    // border of 3, which keeps the edges parallel.
    for (int i = 0; i < 4; ++i) corners[i] = corners[i] > 0 ? std::max(corners[i] + by, 0.f) : 0;
    return corners;
  };
  if (style.shadow) {
    auto& [offset, blur, spread, dark] = *style.shadow;
    Rect place = grown(spread);
    place.x += offset.x;
    place.y += offset.y;
    ShapePainter{vertices, triangles, place, dark, dark}.Filled(Outline(place, rounder(spread), pixel), std::max(blur, pixel));
  }
  Rect inside = grown(-style.border);
  if (style.border > 0) {
    ShapePainter ring{vertices, triangles, rect, style.borderColor, style.borderColor};
    auto edge = Outline(rect, style.corners.radii, pixel);
    bool isHollow = color.a <= 0;  // else what is inside covers the inner edge
    // With a border of 4 and a pixel of 1 the three bands run from -4.5 to -3.5, on to -0.5 and on
    // to 0.5.
    ring.Band(edge, -style.border - pixel / 2, isHollow ? 0 : 1, -style.border + pixel / 2, 1);
    ring.Band(edge, -style.border + pixel / 2, 1, -pixel / 2, 1);
    ring.Band(edge, -pixel / 2, 1, pixel / 2, 0);
  }
  ShapePainter{vertices, triangles, inside, color, style.bottomColor.value_or(color)}.Filled(Outline(inside, rounder(-style.border), pixel),
                                                                                             pixel);
}

Rect Shape::DrawnRect() const {
  Rect rect = LocalRect();
  if (!style.shadow) return rect;
  // Generous on purpose of the clipping test: the offset counts on both sides, and the whole blur
  // although half of it reaches outward.
  Vector2 beyond = glm::abs(style.shadow->offset) + style.shadow->spread + style.shadow->blur;
  return Rect::Between(rect.Min() - beyond, rect.Max() + beyond);
}

void Shape::Draw(DrawList& list) {
  Rect rect = LocalRect();
  bool isNothing = rect.width <= 0 || rect.height <= 0;  // such as the gloss of an empty bar
  if (isNothing || list.IsClipped(DrawnRect())) return;
  Made wanted{style, color, rect, 1 / std::max(PixelsPerUnit(), 1e-3f)};
  // The material isn't compared, since the triangles don't depend on it.
  if (wanted != made) {
    made = wanted;
    Make();
  }
  list.Mesh(*Texture::White(), vertices, triangles, material.get());
}
