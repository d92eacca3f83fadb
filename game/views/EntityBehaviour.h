#pragma once
#include "engine/scene/ComponentClass.h"
#include "game/views/EntityView.h"

class Entity;
enum class MoveEntityAction;

// Binds an entity to what stands for it in the scene.
class EntityBehaviour : public Component {
 public:
  Ref<::Entity> Entity;
  std::unique_ptr<::EntityView> EntityView;

  void Initialize(::Entity& shown, MoveEntityAction action, bool visible);
  void Destroy();

  SortingLayers SortingLayerName() const { return EntityView->SortingLayerName(); }
  int SortingOrder() const { return EntityView->SortingOrder(); }
};
