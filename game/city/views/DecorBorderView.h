#pragma once
#include "engine/scene/ComponentClass.h"
#include "game/city/map/ZoneBorder.h"

class Entity;

// A frame on the ground that shows how far a bonus reaches. It moves along with what it belongs to.
class DecorBorderView : public Component {
 public:
  static constexpr const char* PATH_TEMPLATE = "Prefabs/Map/DecorBorderView";
  static constexpr const char* SE_PATH = "Prefabs/Map/decorBorder";

  void Add(const Entity& entity, int radius);
  void Init() { ZoneBorder::Draw(reach, SE_PATH, Object()); }

 private:
  Cells reach;
};
