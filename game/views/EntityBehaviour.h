#pragma once
#include "engine/scene/SceneObject.h"

class Entity;

// Binds an entity to what stands for it in the scene.
class EntityBehaviour : public Component {
 public:
  Ref<::Entity> Entity;

  void Destroy() { Object().Destroy(); }
};
