#pragma once
#include "game/features/tutorials/steps/MapTutorialStep.h"

class Entity;
class EntityState;

// Something to do with one entity of the city, which is looked up when the step starts.
class MapEntityTutorialStep : public MapTutorialStep {
 public:
  using EntityGetter = std::function<::Entity*()>;
  explicit MapEntityTutorialStep(EntityGetter entityGetter) : entityGetter(std::move(entityGetter)) {}

  ::Entity* Entity() const { return entity.Get(); }

  // The first one of that kind that stands in the city on show, the player's or a friend's.
  static ::Entity* FindEntityById(int entityId);
  static EntityGetter WithId(int entityId) {
    return [entityId] { return FindEntityById(entityId); };
  }
  static EntityGetter WithSceneId(int sceneId);

 protected:
  void OnStartStep() override;
  virtual bool Validate() { return ValidateEntity(entity.Get()); }
  virtual bool ValidateEntity(const ::Entity* found) const;
  virtual void OnValidationFailed() { EndCurrentTutorial(); }
  virtual void Start(::Entity& found) = 0;

  void PointAtEntity(float side = 0);
  void DisablePlace();                                 // nobody can lift it while the step runs
  static bool IsCooledDown(const EntityState& state);  // a site that has rested
  void OnEndStep() override;

  Ref<::Entity> entity;

 private:
  EntityGetter entityGetter;
  bool isPlaceDisabled = false;
};
