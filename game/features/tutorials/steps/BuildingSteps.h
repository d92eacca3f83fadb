/*
 * Declares steps that take the player through work on one city entity: a building to put up, a
 * state to wait for, a business to fill. They are set up with an id or a getter and look the
 * entity up only when they start. FillBusinessStep supplies the waiting step with its predicate
 * and unlocks a tooltip first.
 */
#pragma once
#include "game/features/tutorials/steps/MapEntityTutorialStep.h"

class BuildingEntity;

// A site of that kind is built to its end.
class TStepBuild : public MapTutorialStep {
 public:
  explicit TStepBuild(int entityId, bool scrollCamera = true, Vector2i cameraOffset = {})
      : entityId(entityId), scrollCamera(scrollCamera), cameraOffset(cameraOffset) {}

  // Raised as a stage of the building starts, before the hole and the words go away.
  Event<> OnBuildNextStep;

  static BuildingEntity* FindSite(int entityId);

 protected:
  void OnStartStep() override;

 private:
  void PointAtSite();

  int entityId;
  bool scrollCamera;
  Vector2i cameraOffset;
  Ref<BuildingEntity> entity;
};

// Until an entity gets into a certain state.
class TStepBuildingWaitState : public MapEntityTutorialStep {
 public:
  using StatePredicate = std::function<bool(const EntityState&)>;
  TStepBuildingWaitState(EntityGetter entityGetter, StatePredicate statePredicate, bool moveCamera = true,
                         std::optional<Vector2i> camPosition = {})
      : MapEntityTutorialStep(std::move(entityGetter)),
        statePredicate(std::move(statePredicate)),
        moveCamera(moveCamera),
        camPosition(camPosition) {}

 protected:
  void Start(::Entity& found) override;
  // Runs again after a state change that neither meets the predicate nor is Preparing, so an
  // override must bear repeated calls.
  virtual void OnCamArrived() { PointAtEntity(); }

 private:
  StatePredicate statePredicate;
  bool moveCamera;
  // Empty means the entity's own position.
  std::optional<Vector2i> camPosition;
};

// A business gets its goods.
class FillBusinessStep : public TStepBuildingWaitState {
 public:
  explicit FillBusinessStep(int entityId, bool moveCamera = true, std::optional<Vector2i> camPosition = {});

 protected:
  void Start(::Entity& found) override;
};
