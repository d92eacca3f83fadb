#pragma once
#include "engine/animate/Tween.h"
#include "engine/draw/SpriteRenderer.h"

class Entity;

// Hangs over a building that waits for the player, and shows what there is to get or to do. A tap on it is a tap on its building.
class StateBubble : public Component {
 public:
  static void Watch(Entity& entity);  // as long as it has a view

  template <class Fields>
  void Describe(Fields& f) { f("icon", icon, Required); }

 private:
  static void Update(Ref<Entity> entity);
  static const char* IconOf(const Entity& entity);

  void Show(Entity& entity, const std::string& picture);
  void Place();

  Ref<SpriteRenderer> icon;
  Ref<Entity> entity;
  Tween bounce;
};
