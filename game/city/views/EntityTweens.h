#pragma once
#include <array>

#include "engine/animate/Tween.h"

class EntityRenderer;

// How an entity reacts: it gives way under a finger, and blinks while it is selected or carried. Each movement ends the one
// before.
class EntityTweens {
 public:
  explicit EntityTweens(SceneObject& sceneObject) : sceneObject(sceneObject) {}

  void MoveActionStart(EntityRenderer& renderer);
  Tween SetBrightness(EntityRenderer& renderer, float brightest = 1.5f);  // one blinking for all who ask
  void UnSelect(EntityRenderer& renderer);
  // Stronger, to point at it. Whoever asked ends it, by both tweens.
  static std::shared_ptr<std::array<Tween, 2>> SetExtraBrightness(EntityRenderer& renderer);
  void Down();
  void ActionFinished();
  void NextBuildStep();
  Tween HideInAlpha(std::function<void()> action, float duration, EntityRenderer& renderer);
  void Destroy();

 private:
  void StopMoving();

  SceneObject& sceneObject;  // the root of the view
  Tween entityScaleTween, entityColorTween;
};
