/*
 * Holds position, scale and angles relative to the parent, and works out the matrix to the world
 * only when asked. A known matrix means that those above are known too, since ToWorld asks the
 * parent first. Changed relies on this: it forgets the matrix here and below, and stops where it
 * is already forgotten. A follower that has been told of a move hears of the next one only after
 * ToWorld has been called again.
 */
#include "engine/scene/Transform.h"

#include <glm/gtx/euler_angles.hpp>

#include "engine/scene/SceneObject.h"

namespace {

// A depth of scale 0 is legal, but can't be undone. Flat things don't care what it is instead.
Matrix WithDepth(Matrix matrix) {
  if (matrix[2] == Vector4(0)) matrix[2].z = 1;
  return matrix;
}

}  // namespace

Transform* Transform::Parent() const {
  SceneObject* parent = object.Parent();
  return parent ? &parent->transform : nullptr;
}

void Transform::SetLocalPosition(Vector3 to) {
  if (to == position) return;
  position = to;
  Changed();
}

void Transform::SetLocalScale(Vector3 to) {
  if (to == scale) return;
  scale = to;
  Changed();
}

void Transform::SetLocalAngles(Vector3 degrees) {
  if (degrees == angles) return;
  angles = degrees;
  Changed();
}

void Transform::SetPosition(Vector3 world) {
  Transform* parent = Parent();
  SetLocalPosition(parent ? Vector3(glm::inverse(WithDepth(parent->ToWorld())) * Vector4(world, 1)) : world);
}

const Matrix& Transform::ToWorld() const {
  if (isKnown) return toWorld;
  Vector3 turn = glm::radians(angles);
  Matrix local(1);
  // A turn about z alone needs just one sine and cosine: 90 degrees sends x to (0, 1) and y to
  // (-1, 0).
  if (turn.x != 0 || turn.y != 0) {
    local = glm::eulerAngleYXZ(turn.y, turn.x, turn.z);
  } else if (turn.z != 0) {
    float sine = std::sin(turn.z), cosine = std::cos(turn.z);
    local[0] = {cosine, sine, 0, 0};
    local[1] = {-sine, cosine, 0, 0};
  }
  for (int i = 0; i < 3; ++i) local[i] *= scale[i];
  local[3] = Vector4(position, 1);
  const Transform* parent = Parent();
  toWorld = parent ? parent->ToWorld() * local : local;
  isKnown = true;
  return toWorld;
}

Vector2 Transform::ToLocal(Vector2 world) const {
  const Matrix& m = ToWorld();
  // Inverts the flat part of the matrix by its determinant. With scale 2 and position (10, 0), the
  // point (14, 6) gives (8, 12) / 4 = (2, 3). A determinant of 0 has no inverse, so the answer is
  // the origin.
  float determinant = m[0].x * m[1].y - m[1].x * m[0].y;
  if (determinant == 0) return {0, 0};
  Vector2 from = world - Vector2(m[3]);
  return Vector2(from.x * m[1].y - from.y * m[1].x, from.y * m[0].x - from.x * m[0].y) / determinant;
}

void Transform::ParentChanged() { Changed(); }

void Transform::ParentChanged(const Matrix& keptWorld) {
  Transform* parent = Parent();
  Matrix local = parent ? glm::inverse(WithDepth(parent->ToWorld())) * keptWorld : keptWorld;
  position = Vector3(local[3]);
  scale = {glm::length(Vector3(local[0])), glm::length(Vector3(local[1])), glm::length(Vector3(local[2]))};
  // One mirrored axis can't be told from the other, so it is always x.
  if (glm::determinant(glm::mat3(WithDepth(local))) < 0) scale.x = -scale.x;
  auto axis = [&](int i) { return scale[i] == 0 ? Vector3(0) : Vector3(local[i]) / scale[i]; };
  // An axis scaled to 0 has no direction left to read, so a flat object counts as not tilted.
  Vector3 x = axis(0), y = axis(1), z = scale.z == 0 ? Vector3(0, 0, 1) : axis(2);
  // Undoes the order y, x, z of ToWorld. The clamp keeps asin from giving NaN when rounding takes
  // z.y just past 1.
  angles = glm::degrees(Vector3(std::asin(glm::clamp(-z.y, -1.f, 1.f)), std::atan2(z.x, z.z), std::atan2(x.y, y.y)));
  Changed();
}

void Transform::Follow(Follower& follower) {
  follower.next = followers;
  followers = &follower;
  // Makes the place known; otherwise Changed would return before it reaches the new follower.
  ToWorld();
}

void Transform::Unfollow(Follower& follower) {
  Follower** link = &followers;
  while (*link && *link != &follower) link = &(*link)->next;
  if (*link) *link = follower.next;
}

void Transform::CopyFrom(const Transform& other) {
  position = other.position;
  scale = other.scale;
  angles = other.angles;
  Changed();
}

void Transform::Changed() {
  if (!isKnown) return;  // then nobody below knows his place either
  isKnown = false;
  for (Follower* follower = followers; follower; follower = follower->next) follower->OnMoved();
  for (auto& child : object.children) child->transform.Changed();
}
