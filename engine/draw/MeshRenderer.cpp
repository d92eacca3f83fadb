/*
 * Draws meshes in two ways. A flat one keeps its own coordinates and is placed by the matrix of
 * its object; a body with depth is moved into the world here, vertex by vertex, and its triangles
 * are sorted by depth. AddVertices prepares the vertices for both, and the bounds make the same
 * distinction.
 */
#include "engine/draw/MeshVertices.h"

Rect Mesh::Bounds() const { return BoundsOf(vertices); }

// Without triangles there is nothing to sort, so such a mesh counts as flat and never gets to
// TrianglesByDepth.
bool Mesh::IsFlat() const {
  return triangles.empty() || std::ranges::all_of(vertices, [](const Vector3& vertex) { return vertex.z == 0; });
}

void AddVertices(const Mesh& mesh, Color tint, const Material* material, std::vector<DrawList::Vertex>& to) {
  Vector2 scale = material ? material->TextureScale() : Vector2(1), offset = material ? material->TextureOffset() : Vector2(0);
  for (size_t i = 0; i < mesh.vertices.size(); ++i) {
    // There may be fewer texture places than vertices; the rest take 0, 0. The y axis is turned
    // over: 0.25 from below becomes 0.75 from above.
    Vector2 texture = i < mesh.texture.size() ? mesh.texture[i] * scale + offset : Vector2(0);
    to.push_back({Vector2(mesh.vertices[i]), {texture.x, 1 - texture.y}, i < mesh.colors.size() ? mesh.colors[i] * tint : tint});
  }
}

void ReadOwnJson(const Json& json, std::shared_ptr<const Mesh>& mesh, const Path& path) {
  auto read = std::make_shared<Mesh>();
  ReadJson(json, *read, path);
  // Drawing uses the indices unchecked, so a wrong one must be stopped here.
  for (uint16_t index : read->triangles) {
    if (index >= read->vertices.size()) path.Refuse("a triangle names a vertex that isn't there");
  }
  mesh = std::move(read);
}

void MeshRenderer::SetMesh(std::shared_ptr<const Mesh> to) {
  mesh = std::move(to);
  AreaChanged();
}

Rect MeshRenderer::LocalBounds() const { return mesh ? mesh->Bounds() : Rect(); }

Rect MeshRenderer::Bounds() const {
  if (!mesh || mesh->IsFlat()) return Renderer::Bounds();
  return BoundsOf(mesh->vertices, [this](const Vector3& vertex) { return Object().transform.ToWorld(vertex); });
}

void MeshRenderer::Draw(DrawList& list) {
  if (!mesh) return;
  static std::vector<DrawList::Vertex> vertices;
  const Material* material = SharedMaterial().get();
  vertices.clear();
  AddVertices(*mesh, color, material, vertices);
  const Texture& page = material ? material->MainPage() : *Texture::White();
  if (mesh->IsFlat()) {
    list.SetPlace(Object().transform.ToWorld());
    list.Mesh(page, vertices, mesh->triangles, material);
  } else {
    list.SetPlace(Matrix(1));
    list.Mesh(page, vertices, TrianglesByDepth(vertices), material);
  }
}

// A body turns in space. Its far sides are drawn first, and the near ones over them.
std::span<const uint16_t> MeshRenderer::TrianglesByDepth(std::vector<DrawList::Vertex>& vertices) const {
  static std::vector<float> depths;
  static std::vector<std::array<uint16_t, 3>> sides;
  depths.clear();
  for (size_t i = 0; i < vertices.size(); ++i) {
    Vector3 place = Object().transform.ToWorld(mesh->vertices[i]);
    vertices[i].position = Vector2(place);
    depths.push_back(place.z);
  }
  sides.clear();
  for (size_t i = 0; i + 2 < mesh->triangles.size(); i += 3)
    sides.push_back({mesh->triangles[i], mesh->triangles[i + 1], mesh->triangles[i + 2]});
  auto depth = [](const std::array<uint16_t, 3>& side) { return depths[side[0]] + depths[side[1]] + depths[side[2]]; };
  // The sum orders like the mean: depths of 1, 1, 4 give 6 and come after 2, 2, 3 with 7. Equal
  // ones keep the order of the mesh.
  std::ranges::stable_sort(sides, std::greater(), depth);
  // Points into the static vector, so it holds only until the next call.
  return {sides.front().data(), sides.size() * 3};
}
