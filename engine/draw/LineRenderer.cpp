/*
 * Turns a row of points into a ribbon of triangles, anew at every draw. Each point gives two
 * vertices, one on either side, and each pair is joined to the pair before it by two triangles.
 * The setters report a changed area, since the bounds follow from points and width.
 */
#include "engine/draw/LineRenderer.h"

void LineRenderer::SetPoints(std::vector<Vector2> to, bool closed) {
  points = std::move(to);
  isClosed = closed;
  AreaChanged();
}

void LineRenderer::SetWidth(float to) {
  width = to;
  AreaChanged();
}

Rect LineRenderer::LocalBounds() const {
  Rect line = BoundsOf(points);
  return {line.x - width, line.y - width, line.width + 2 * width, line.height + 2 * width};
}

void LineRenderer::Draw(DrawList& list) {
  size_t count = points.size();
  if (count < 2 || width <= 0) return;
  static const Material soft("Custom/Line");
  static std::vector<DrawList::Vertex> vertices;
  static std::vector<uint16_t> triangles;
  vertices.clear();
  triangles.clear();

  auto direction = [&](size_t from) {
    Vector2 along = points[(from + 1) % count] - points[from % count];
    float length = glm::length(along);
    return length > 0 ? along / length : Vector2(1, 0);
  };
  // A closed line comes back to its first point with a pair of its own, so that the texture runs
  // on: 4 points give 5 pairs.
  size_t last = isClosed ? count : count - 1;
  float length = 0;
  for (size_t i = 0; i <= last; ++i) {
    Vector2 before = i > 0 || isClosed ? direction((i + count - 1) % count) : direction(i);
    Vector2 after = i < last || isClosed ? direction(i % count) : before;
    // Where two pieces meet, the edge runs through the corner of both; very sharp corners are cut.
    Vector2 middle = before + after;
    // Where the line turns straight back, the two directions cancel out, and the new one is taken.
    middle = glm::length(middle) > 0.01f ? glm::normalize(middle) : after;
    // At a right angle the dot product is 0.71, so a width of 2 reaches 1.41 instead of 1; the
    // floor of 0.4 ends this at 1.25 widths.
    float reach = width / 2 / std::max(glm::dot(middle, after), 0.4f);
    Vector2 across = Vector2(-middle.y, middle.x) * reach, point = points[i % count];
    vertices.push_back({point - across, {length / width, 0}, color});
    vertices.push_back({point + across, {length / width, 1}, color});
    if (i < last) length += glm::distance(points[i % count], points[(i + 1) % count]);
    if (i == 0) continue;
    uint16_t first = uint16_t(vertices.size() - 4);
    for (int corner : {0, 1, 2, 2, 1, 3}) triangles.push_back(uint16_t(first + corner));
  }
  const Material* material = SharedMaterial() ? SharedMaterial().get() : &soft;
  list.SetPlace(Object().transform.ToWorld());
  list.Mesh(material->MainPage(), vertices, triangles, material);
}
