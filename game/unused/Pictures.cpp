/*
 * Places pictures by numbers worked out at the moment of use: a fill with its turn, a mesh scaled
 * to its rectangle as it is drawn, and a sprite found by file name.
 */
#include "game/unused/Pictures.h"

#include <filesystem>

#include "engine/draw/MeshVertices.h"

void GradientRadialProgressBar::SetProgress(float progress) {
  Mask->SetFillAmount(progress);
  // A quarter, 0.25, turns the gradient to -90 degrees.
  Gradient->Object().transform.SetLocalAngle(-360 * progress);
}

Vector2 CustomMeshImage::MeshScale() const {
  Vector2 size = mesh->Bounds().Size(), room = LocalRect().Size();
  // A flat or empty mesh would divide by zero below.
  if (size.x <= 0 || size.y <= 0) return Vector2(1);
  Vector2 scale = room / size;
  // A 2 by 2 mesh in a 200 by 100 room gets (100, 50), or 50 both ways if the aspect is kept.
  return PreserveAspect ? Vector2(std::min(scale.x, scale.y)) : scale;
}

void CustomMeshImage::Draw(DrawList& list) {
  if (!mesh) return;
  std::vector<DrawList::Vertex> vertices;
  AddVertices(*mesh, color, material.get(), vertices);
  Vector2 scale = MeshScale();
  for (auto& vertex : vertices) vertex.position *= scale;
  list.Mesh(material ? material->MainPage() : *Texture::White(), vertices, mesh->triangles, material.get());
}

void UIAtlasPackerHelper::LoadFromAtlas(std::string_view path, Image& image) const {
  std::string name = std::filesystem::path(path).stem().string();
  auto found = std::ranges::find_if(Sprites, [&](auto& sprite) { return sprite && sprite->name == name; });
  image.SetSprite(found == Sprites.end() ? SpriteHandle() : *found);
}
