#pragma once
#include "engine/draw/Material.h"
#include "game/base/Vector2i.h"

class SceneObject;

// Marks the cells on the ground where something shall stand.
class PlaceForEntityShow {
 public:
  static constexpr const char* PATH_TEMPLATE = "Prefabs/Map/Tutorial/placeMesh";

  PlaceForEntityShow();
  ~PlaceForEntityShow() { Deactivate(); }

  void SetTo(Vector2i center, Vector2i size);
  void Deactivate();

 private:
  std::shared_ptr<Material> material;
  Ref<SceneObject> borderHolder;
};
