#pragma once
#include "engine/draw/Sprite.h"
#include "engine/scene/ComponentClass.h"
#include "game/city/map/ZoneBorder.h"

class Entity;

// Where something may not stand, because it has to keep its distance from others of its kind.
class FrobiddenZoneView : public Component {
 public:
  static constexpr const char* PATH_TEMPLATE = "Prefabs/Map/ForbiddenZoneView";
  static constexpr const char* SE_PATH = "Prefabs/Map/forbiddenBorder";

  void Add(const Entity& entity, int radius);
  bool Init();  // false if there is nothing to show

  template <class Fields>
  void Describe(Fields& f) {
    f("backgroundTexture", backgroundTexture, Required);
  }

 private:
  void DrawArea();

  SpriteHandle backgroundTexture;
  Cells forbidden;
};
