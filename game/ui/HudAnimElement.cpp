/*
 * Slides and fades an element in and out. Show and Hide begin with Begin, which kills the running
 * tweens and blocks touches; then they start new ones and hang Finish on one of them. Finish lets
 * touches through again, switches a leaving element off and runs the waiting callback.
 */
#include "game/ui/HudAnimElement.h"

#include "engine/ui/RectTransform.h"

Vector2 HUDAnimElement::Home() {
  if (!startPosition) startPosition = RectTransform::PlaceOf(Object());
  return *startPosition;
}

void HUDAnimElement::SlideTo(Vector2 place, Ease ease) {
  // With type alpha the slide stays killed, so Show and Hide hang Finish on the fade.
  if (type != AnimHudType::alpha) slide = Tween::Move(Object(), place, durationSec).SetEase(ease).SetDelay(delaySec);
}

void HUDAnimElement::FadeTo(float alpha) {
  if (type == AnimHudType::move || !group) return;
  // Starts from the opposite end: a fade to 1 begins at 0.
  group->SetAlpha(1 - alpha);
  fade = Tween::Fade(*group, alpha, durationSec).SetDelay(delaySec);
}

// A movement that still runs would end the new one's work.
void HUDAnimElement::Begin(bool leaves) {
  slide.Kill();
  fade.Kill();
  isLeaving = leaves;
  SetTouchable(false);
}

// Not while it moves: a second tap on what makes room for it would hit it.
void HUDAnimElement::SetTouchable(bool to) {
  if (group) group->SetBlocksRaycasts(to);
}

void HUDAnimElement::Show() {
  Object().SetActive(true);
  Begin(false);
  if (!Object().IsActiveInTree()) {  // nobody sees the way back
    RectTransform::Put(Object(), Home());
    if (group) group->SetAlpha(1);
    return SetTouchable(true);
  }
  SlideTo(Home(), Ease::OutQuad);
  FadeTo(1);
  EndWith(slide.IsActive() ? slide : fade);
}

void HUDAnimElement::Hide(bool immediately) {
  static constexpr Vector2 ways[] = {{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}};
  Begin(true);
  if (immediately || !Object().IsActiveInTree()) return Object().SetActive(false);
  Vector2 home = Home();
  // The order of ways is that of Side2Move: right, from a home of (20, 0) with distance 100, leads
  // to (120, 0). Without a side the target is (0, 0), whatever home is.
  SlideTo(side == Side2Move::no ? Vector2(0) : home + ways[size_t(side)] * distancePixels, Ease::InQuad);
  FadeTo(0);
  EndWith(slide.IsActive() ? slide : fade);
}

void HUDAnimElement::Finish() {
  SetTouchable(true);
  if (isLeaving) Object().SetActive(false);
  // Taken out before the call, so a callback that sets another one doesn't lose it.
  std::exchange(whenOver, nullptr)();
}

void HUDAnimElement::SetCallback(Callback<> callback) {
  // Nothing moves, so no Finish would come to run it.
  if (!slide.IsActive() && !fade.IsActive()) return callback();
  whenOver = std::move(callback);
}
