/*
 * Moves and draws particles that live in world space, while their box follows the object.
 * Switching the system on starts it over with Play, which empties it and emits the first
 * particles. Each late update moves them, and Draw shows them until a burst has run out.
 */
#include "engine/draw/ParticleSystem.h"

#include "engine/base/Chance.h"
#include "engine/base/Clock.h"

void ParticleSystem::SetBox(Vector2 size) {
  box = size;
  AreaChanged();
}

void ParticleSystem::OnEnable() {
  Renderer::OnEnable();
  Play();
}

void ParticleSystem::Play() {
  Clear();
  age = 0;
  Emit(count);
}

// Adds to those that fly already; all share one age, so latecomers to a burst fade with the rest.
void ParticleSystem::Emit(int more) {
  Vector3 center = Object().transform.Position();
  for (int i = 0; i < more; ++i) {
    Vector3 place(Chance::Between(-box.x, box.x) / 2, Chance::Between(-box.y, box.y) / 2, 0);
    Vector3 velocity(Chance::Between(slowest.x, fastest.x), Chance::Between(slowest.y, fastest.y), 0);
    particles.push_back({center + place, velocity, Chance::Between(scale.x, scale.y), Chance::Below(int(sprites.size()))});
  }
}

void ParticleSystem::OnLateUpdate() {
  Vector3 center = Object().transform.Position();
  age += float(FrameTime::Delta());
  for (auto& particle : particles) {
    particle.velocity.y -= weight * float(FrameTime::Delta());
    particle.position += particle.velocity * FrameTime::Delta();
    if (seconds > 0) continue;
    for (int axis : {0, 1}) {
      float offset = particle.position[axis] - center[axis];
      // In a box 10 wide, an offset of 6 rounds to one box and becomes -4. An axis without size
      // has no edge to cross.
      if (box[axis] > 0 && std::abs(offset) > box[axis] / 2) particle.position[axis] -= std::round(offset / box[axis]) * box[axis];
    }
  }
}

// The largest picture may reach over the edge of the box.
Rect ParticleSystem::LocalBounds() const {
  Vector2 largest(0);
  for (auto& sprite : sprites) largest = glm::max(largest, sprite->size * scale.y);
  // Zero unless it is a burst.
  Vector2 way = glm::max(glm::abs(slowest), glm::abs(fastest)) * seconds;
  Vector2 half = box / 2.f + largest + way;
  return Rect::Between(-half, half);
}

void ParticleSystem::Draw(DrawList& list) {
  if (!IsPlaying()) return;
  Color shown = color;
  // Full for the first half, then down to nothing: after 1.5 of 2 seconds half is left.
  if (seconds > 0) shown.a *= std::min(1.f, 2 * (1 - age / seconds));
  list.SetPlace(Matrix(1));
  for (auto& particle : particles) {
    const Sprite& sprite = *sprites[size_t(particle.sprite)];
    Vector2 size = sprite.size * particle.scale, corner = Vector2(particle.position) - sprite.pivot * size;
    Rect at{corner.x, corner.y, size.x, size.y};
    if (list.View().Overlaps(at)) list.Picture(at, sprite, shown, SharedMaterial().get());
  }
}
