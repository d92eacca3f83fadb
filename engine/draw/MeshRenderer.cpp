#include "engine/draw/MeshRenderer.h"

Rect Mesh::Bounds() const {
  if (vertices.empty()) return {};
  Vector2 low(vertices[0]), high = low;
  for (auto& vertex : vertices) {
    low = {std::min(low.x, vertex.x), std::min(low.y, vertex.y)};
    high = {std::max(high.x, vertex.x), std::max(high.y, vertex.y)};
  }
  return Rect::Between(low, high);
}

void ReadOwnJson(const Json& json, std::shared_ptr<const Mesh>& mesh, const Path& path) {
  auto read = std::make_shared<Mesh>();
  ReadJson(json, *read, path);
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

void MeshRenderer::Draw(DrawList& list) {
  if (!mesh) return;
  static std::vector<DrawList::Vertex> vertices;
  const Material* material = SharedMaterial().get();
  Vector2 scale = material ? material->TextureScale() : Vector2(1), offset = material ? material->TextureOffset() : Vector2(0);
  vertices.clear();
  for (size_t i = 0; i < mesh->vertices.size(); ++i) {
    Vector2 texture = i < mesh->texture.size() ? mesh->texture[i] * scale + offset : Vector2(0);
    Color own = i < mesh->colors.size() ? mesh->colors[i] * color : color;
    vertices.push_back({Vector2(mesh->vertices[i]), {texture.x, 1 - texture.y}, own});
  }
  list.SetPlace(Object().transform.ToWorld());
  list.Mesh(material ? material->MainPage() : *Texture::White(), vertices, mesh->triangles, material);
}
