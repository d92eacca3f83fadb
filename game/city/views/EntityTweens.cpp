/*
 * Moves, squashes and brightens a view in answer to touches, selection, carrying and building. One
 * tween changes the shape of the view's root and another the brightness of its renderer; both are
 * kept here, so that a new reaction can end the one under way. StopMoving puts scale and position
 * back to rest before a new movement starts.
 */
#include "game/city/views/EntityTweens.h"

#include "game/city/views/EntityHighlighter.h"
#include "game/city/views/EntityRenderer.h"
#include "game/ui/SmallWidgets.h"

namespace {

constexpr float beat = 0.066f;
constexpr Vector2 flat{1.02f, 0.96f};

Tween Blinking(float from, float to, EntityRenderer& renderer) {
  auto set = [&renderer](float brightness) { renderer.SetBrightness(brightness); };
  return Tween::Value<float>(from, to, 0.5f, set).SetLoops(Tween::endless, Tween::Loop::Yoyo).BindTo(&renderer).OnKill([set] { set(1); });
}

}  // namespace

// The movement that is broken off may have left it out of shape.
void EntityTweens::StopMoving() {
  entityScaleTween.Kill();
  sceneObject.transform.SetLocalScale(1);
  sceneObject.transform.SetLocalPosition(Vector2(0));
}

void EntityTweens::MoveActionStart(EntityRenderer& renderer) {
  // Ends a selection blink too. Otherwise SetBrightness would hand back the running one, and the
  // peak would stay at its 1.5 instead of 1.2.
  Destroy();
  entityScaleTween = TweenTemplates::CreateSqueeze(sceneObject);
  SetBrightness(renderer, EntityHighlighter::BRIGHTNESS);
}

Tween EntityTweens::SetBrightness(EntityRenderer& renderer, float brightest) {
  if (!entityColorTween.IsActive()) entityColorTween = Blinking(1, brightest, renderer);
  return entityColorTween;
}

void EntityTweens::UnSelect(EntityRenderer& renderer) {
  entityColorTween.Kill();
  renderer.SetBrightness(1);
}

// Dims from 1 to 0.7 in 0.214, then blinks up to 1.4 in 0.5, which is a pace of about 1.4 in both.
std::shared_ptr<std::array<Tween, 2>> EntityTweens::SetExtraBrightness(EntityRenderer& renderer) {
  auto both = std::make_shared<std::array<Tween, 2>>();
  auto set = [&renderer](float brightness) { renderer.SetBrightness(brightness); };
  (*both)[0] = Tween::Value<float>(1, 0.7f, 0.214f, set)
                   .BindTo(&renderer)
                   .OnComplete([both, &renderer] { (*both)[1] = Blinking(0.7f, 1.4f, renderer); })
                   .OnKill([both, set] {
                     // Once the blinking has taken over, the end of the first tween must not put
                     // the brightness back.
                     if (!(*both)[1].IsActive()) set(1);
                   });
  return both;
}

void EntityTweens::Down() {
  StopMoving();
  entityScaleTween = Tween::Sequence().Append(Tween::Scale(sceneObject, flat, beat)).Append(Tween::Scale(sceneObject, 1, beat));
}

void EntityTweens::ActionFinished() {
  entityColorTween.Kill();
  Down();
}

void EntityTweens::NextBuildStep() {
  Destroy();
  // Starts 10 up and stretched, lands flattened within one beat, as Join runs both tweens
  // together, and takes a second beat to regain its shape.
  sceneObject.transform.SetLocalPosition(Vector2(0, 10));
  sceneObject.transform.SetLocalScale({0.96f, 1.2f, 1});
  entityScaleTween = Tween::Sequence()
                         .Append(Tween::Scale(sceneObject, {1.2f, 0.96f}, beat))
                         .Join(Tween::MoveY(sceneObject, 0, beat))
                         .Append(Tween::Scale(sceneObject, 1, beat));
}

// The tween is the caller's to end: it is not kept here, so Destroy does not stop it.
Tween EntityTweens::HideInAlpha(std::function<void()> action, float duration, EntityRenderer& renderer) {
  Destroy();
  return Tween::Value<float>(renderer.GetColor().a, 0, duration, [&renderer](float alpha) { renderer.SetAlpha(alpha); })
      .BindTo(&renderer)
      .OnComplete(std::move(action));
}

void EntityTweens::Destroy() {
  StopMoving();
  entityColorTween.Kill();
}
