#pragma once
#include "engine/draw/SpriteRenderer.h"

class Entity;
class EntityState;

// What the player takes out of a building leaves its bubble at once, and turns over the roof until the server has answered.
class TurningLoot : public Component {
 public:
  static void Update(Entity& entity, EntityState* state);

  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
  }

 private:
  Ref<SpriteRenderer> icon;
  float age = 0;
};
