#pragma once
#include "game/city/views/EntityHighlighter.h"
#include "game/features/tutorials/steps/StepBases.h"

class BuildingEntity;
class CooldownSpeedUpTooltip;
class Entity;
class EntityState;
class MapActionTooltip;
class SpeedUpTooltip;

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
  // Nobody can lift it while the step runs.
  void DisablePlace();
  void OnEndStep() override;

  Ref<::Entity> entity;

 private:
  EntityGetter entityGetter;
  bool isPlaceDisabled = false;
};

// A tap on an entity, or whatever else shall count.
class TStepToClickBuilding : public MapEntityTutorialStep {
 public:
  enum class TriggerType {
    Click,
    StateChange,
    Any,      // of these two
    AnyClick  // a tap anywhere, which ends the tutorial
  };

  explicit TStepToClickBuilding(EntityGetter entityGetter, Vector2i offsetCam = {}, TriggerType triggerType = TriggerType::Click)
      : MapEntityTutorialStep(std::move(entityGetter)), offsetCam(offsetCam), triggerType(triggerType) {}
  explicit TStepToClickBuilding(int entityId, Vector2i offsetCam = {}, TriggerType triggerType = TriggerType::Click)
      : TStepToClickBuilding(WithId(entityId), offsetCam, triggerType) {}

  bool changeBuildingStage = false;  // the end of a site's rest counts, too
  bool cameraMoveEnabled = true;

 protected:
  void Start(::Entity& found) override;

 private:
  void OnState(const EntityState& state);

  Vector2i offsetCam;
  TriggerType triggerType;
};

// A tap on each of several entities, in any order.
class StepToClickAnyEntity : public MapTutorialStep {
 public:
  explicit StepToClickAnyEntity(std::function<std::vector<Entity*>()> entitiesGetter) : entitiesGetter(std::move(entitiesGetter)) {}

  Event<> OnClickedEntity;
  bool othersMayJoin = false;  // it looks for them all the time, and is done when it finds none

  bool CanPassClick(const Component* mapObject) const override;

 protected:
  void OnStartStep() override;
  void OnEndStep() override;

 private:
  void LookAgain();
  void LeadToThem();
  void OnTapped(const Entity* tapped);

  // What shows that an entity waits for its tap.
  struct EntityAdjustmentsHolder {
    Ref<::Entity> entity;
    EntityHighlighter clickableHighlight;

    explicit EntityAdjustmentsHolder(::Entity& adjusted);
    ~EntityAdjustmentsHolder();
  };

  std::function<std::vector<Entity*>()> entitiesGetter;
  std::vector<std::unique_ptr<EntityAdjustmentsHolder>> entityAdjustments;
};

// A long press on an entity.
class EntityLongClickTutorialStep : public MapEntityTutorialStep {
 public:
  explicit EntityLongClickTutorialStep(EntityGetter entityGetter, std::optional<Vector2i> placeCam = {});

 protected:
  void Start(::Entity& found) override;

 private:
  std::optional<Vector2i> placeCam;
};

// A site of that kind is built to its end.
class TStepBuild : public MapTutorialStep {
 public:
  explicit TStepBuild(int entityId, bool scrollCamera = true, Vector2i cameraOffset = {})
      : entityId(entityId), scrollCamera(scrollCamera), cameraOffset(cameraOffset) {}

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
  virtual void OnCamArrived() { PointAtEntity(); }

 private:
  StatePredicate statePredicate;
  bool moveCamera;
  std::optional<Vector2i> camPosition;
};

// A business gets its goods.
class FillBusinessStep : public TStepBuildingWaitState {
 public:
  explicit FillBusinessStep(int entityId, bool moveCamera = true, std::optional<Vector2i> camPosition = {});

 protected:
  void Start(::Entity& found) override;
};

// A button of the panel over an entity, which an earlier step has opened.
template <class T>
class MapTooltipTutorialStep : public MapEntityTutorialStep {
 public:
  using MapEntityTutorialStep::MapEntityTutorialStep;

 protected:
  bool Validate() override;
  void Start(::Entity& found) override;
  Vector2i CameraPlace() const;
  void SetHoleToTooltipButton(Component& button, float holeViewAngle);  // as soon as the panel is open

  Ref<T> tooltip;
};

enum class MoveActionTutorialType { rotate, accept };

// Turns what the player has in hand, or sets it down.
class TStepActionWithObject : public MapTooltipTutorialStep<MapActionTooltip> {
 public:
  TStepActionWithObject(EntityGetter gettingEntity, MoveActionTutorialType moveAction)
      : MapTooltipTutorialStep(std::move(gettingEntity)), moveAction(moveAction) {
    ability = MapStepAbility::None;
  }

  std::optional<Vector2i> cameraPlace;
  bool immediateMoveCamera = false;

 protected:
  void Start(::Entity& found) override;
  void OnValidationFailed() override { Finish(); }

 private:
  MoveActionTutorialType moveAction;
};

// The work of a building ends at once.
class ClickSpeedUpStep : public MapTooltipTutorialStep<SpeedUpTooltip> {
 public:
  using MapTooltipTutorialStep::MapTooltipTutorialStep;

 protected:
  void Start(::Entity& found) override;
  void OnEndStep() override;
  void OnValidationFailed() override { Finish(); }

 private:
  std::unique_ptr<TutorialLock> uiLockRaycast;
};

// And so does the rest of a site; then the player taps the site.
class CooldownSpeedUpStep : public MapTooltipTutorialStep<CooldownSpeedUpTooltip> {
 public:
  using MapTooltipTutorialStep::MapTooltipTutorialStep;

 protected:
  void Start(::Entity& found) override;

 private:
  bool isPressed = false;
};

// An obstacle is cleared away, or only shown.
class RemoveObstacleStep : public MapTutorialStep {
 public:
  explicit RemoveObstacleStep(std::function<EntityBehaviour*()> entityBehaviourGetter, std::function<bool()> showTooltipGetter = {},
                              bool skipByAnyClick = false)
      : entityBehaviourGetter(std::move(entityBehaviourGetter)),
        showTooltipGetter(std::move(showTooltipGetter)),
        skipByAnyClick(skipByAnyClick) {}

  // The step for whatever stands in the way there.
  static void AddRemoveObstacleStep(std::vector<std::shared_ptr<TutorialStep>>& steps, Entity& wanted, bool showTooltip);

 protected:
  void OnStartStep() override;

 private:
  void OnArrival();

  std::function<EntityBehaviour*()> entityBehaviourGetter;
  std::function<bool()> showTooltipGetter;
  bool skipByAnyClick;
};
