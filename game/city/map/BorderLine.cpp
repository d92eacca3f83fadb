/*
 * Builds an upright strip of two triangles and animates it through its own material, not the
 * shared one it was given. Init makes the mesh and sets the renderer, without which OnUpdate does
 * nothing.
 */
#include "game/city/map/BorderLine.h"

#include "engine/base/Clock.h"

namespace {

constexpr const char *keyTime = "_TimeAlpha", *keyOffset = "_Offset";
// The time goes from 0 to 1 in about 1.7 seconds and then rests, while the offset runs on.
constexpr float deltaTime = 0.6f, deltaOffset = -0.1f;  // a second

}  // namespace

void BorderLine::Init(std::shared_ptr<Material> material, Vector2 pos1, Vector2 pos2, int order, SortingLayer layer, float height,
                      float offsetPercent) {
  Vector2 end = pos1 + (pos2 - pos1) * offsetPercent, up(0, height);
  auto mesh = std::make_shared<Mesh>();
  // Lower start, lower end, upper start, upper end: the texture corners and triangle indices below
  // rely on this order.
  for (Vector2 corner : {pos1, end, pos1 + up, end + up}) mesh->vertices.emplace_back(corner, 0);
  mesh->texture = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
  mesh->triangles = {0, 3, 1, 0, 2, 3};
  meshRenderer = &Object().GetOrAdd<MeshRenderer>();
  meshRenderer->SetMesh(mesh);
  meshRenderer->SetSharedMaterial(std::move(material));
  meshRenderer->SetSorting(layer, order);
  meshRenderer->OwnMaterial().Set(keyTime, 0.f);
  Object().transform.SetLocalPosition(Vector3(0));
}

void BorderLine::OnUpdate() {
  if (!meshRenderer) return;
  curTextureOffset += deltaOffset * FrameTime::Delta();
  meshRenderer->OwnMaterial().Set(keyOffset, curTextureOffset);
  if (curTextureTime >= 1) return;
  curTextureTime += deltaTime * FrameTime::Delta();
  meshRenderer->OwnMaterial().Set(keyTime, curTextureTime);
}
