#pragma once
#include "engine/draw/SpriteRenderer.h"
#include "game/rules/AwardType.h"

class Entity;
class EntityBehaviour;

// The picture of something that the player has spent. It falls out of its counter onto the building that gets it, as large as the
// interface at first and as the things on the map in the end.
class MaterialElement : public Component {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Elements/MaterialElement";

  static void DropThree(Entity& entity, AwardType spent);
  static void DropThree(Entity& entity, const std::string& path, Vector2 onCanvas);
  // `index` is its turn. Only those that aim at the centre fall on one spot.
  static void Create(int index, AwardType spent, Entity& entity, bool center);
  static void Create(int index, const std::string& path, Vector2 onCanvas, Entity& entity, bool center);

  template <class Fields>
  void Describe(Fields& f) {
    f("icon", icon, Required);
  }

 private:
  Routine Drop(int index);
  void FallTo(float way);

  Ref<SpriteRenderer> icon;
  Ref<EntityBehaviour> building;
  Vector2 start{0}, destination{0};
  float size = 1;
};
