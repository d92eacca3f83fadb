#pragma once
#include "engine/animate/Tween.h"
#include "game/views/EntityRenderer.h"

class EntityBehaviour;
class EntityState;
class Grid;
enum class MoveEntityAction;

// How an entity looks. It keeps the picture in step with the entity: its stage, its facing, its place in the order, its colour.
class EntityView : public Living {
 public:
  Event<Ref<EntityState>, Ref<EntityBehaviour>> OnViewStateChange;

  // The right view for an entity, ready to be seen.
  static std::unique_ptr<EntityView> Create(EntityBehaviour& behaviour, bool visible);
  virtual ~EntityView() = default;

  EntityRenderer& Renderer() { return renderer; }
  SortingLayers SortingLayerName() const { return renderer.SortingLayerName(); }
  int SortingOrder() const { return renderer.SortingOrder(); }
  ::Collider* Collider() const { return renderer.Collider(); }

  virtual void UpdateView(bool visible);
  virtual void UpdateSortingOrder();
  void CheckColorTint(bool canBePlacedHere);
  void OnDown();  // pressed
  void MakeBlinking();
  void StopBlinking();

 protected:
  explicit EntityView(EntityBehaviour& behaviour);
  void Init(bool visible);
  std::string Model() const;

  EntityBehaviour& behaviour;
  Entity& entity;
  SceneObject& sceneObject;  // everything is drawn below it
  EntityRenderer renderer;

 private:
  std::optional<int> BuildStep() const;
  void OnActionStart();
  void OnActionFinished(bool applied, MoveEntityAction action);
  void OnPositionChanged(bool canBePlacedHere);

  Tween squeeze, blinking;
};

// Roads, sidewalks and fences: which picture they show depends on their neighbours.
class ConnectedDecorEntityView : public EntityView {
 public:
  explicit ConnectedDecorEntityView(EntityBehaviour& behaviour);
  void UpdateView(bool visible) override;

  static std::string SuffixOf(const Entity& entity, const Grid& grid);
};
