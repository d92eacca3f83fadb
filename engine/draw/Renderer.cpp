/*
 * Ties a drawable component to its scene object: it follows the transform for its whole life, but
 * is shown only while enabled.
 */
#include "engine/draw/Renderer.h"

void Renderer::OnCreate() { Object().transform.Follow(*this); }
void Renderer::OnDestroy() { Object().transform.Unfollow(*this); }
void Renderer::OnEnable() { Show(); }
void Renderer::OnDisable() { Hide(); }

void Renderer::SetSharedMaterial(std::shared_ptr<Material> to) {
  material = std::move(to);
  ownsMaterial = false;
  if (material) SetQueue(material->renderQueue);
}

Material& Renderer::OwnMaterial() {
  if (!ownsMaterial) {
    material = material ? material->Copy() : std::make_shared<Material>("Custom/Sprites-Default");
    ownsMaterial = true;
  }
  return *material;
}

Rect Renderer::Bounds() const {
  Rect local = LocalBounds();
  const Matrix& m = Object().transform.ToWorld();
  Vector2 center(m * Vector4(local.Center(), 0, 1));
  // Absolute axes give the box around a turned rectangle: 4 by 2, turned by 90 degrees, has the
  // half size (0, 1) * 2 + (1, 0) * 1 = (1, 2).
  Vector2 half = glm::abs(Vector2(m[0])) * (local.width / 2) + glm::abs(Vector2(m[1])) * (local.height / 2);
  return Rect::Between(center - half, center + half);
}
