#pragma once
#include "game/features/tutorials/steps/MapEntityTutorialStep.h"

class CooldownSpeedUpTooltip;
class MapActionTooltip;
class SpeedUpTooltip;

// A button of the panel over an entity, which an earlier step has opened.
template <class T>
class MapTooltipTutorialStep : public MapEntityTutorialStep {
 public:
  using MapEntityTutorialStep::MapEntityTutorialStep;

 protected:
  bool Validate() override;
  void Start(::Entity& found) override;
  Vector2i CameraPlace() const;
  // As soon as the panel is open. More of it may be lit with the button.
  void SetHoleToTooltipButton(Component& button, float holeViewAngle, SceneObject* lit = nullptr);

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
