#pragma once
#include "game/city/views/EntityHighlighter.h"
#include "game/features/tutorials/steps/MapEntityTutorialStep.h"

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
    EntityHighlighter clickableHighlight{0.3f};  // those of a whole street lie over each other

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
