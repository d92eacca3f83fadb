/*
 * Pairs the beginning and end of a touch by its id and turns the way between them into one of four
 * directions. A touch that is cancelled, or forgotten when interactability changes, ends without
 * an event.
 */
#include "game/ui/SwipeListener.h"

#include "engine/base/Clock.h"
#include "game/base/Report.h"

void SwipeListener::SetInteractable(bool to) {
  if (to == interactable) return;
  interactable = to;
  positionsById.clear();
}

void SwipeListener::BeginTouch(int id, Vector2 position) {
  if (!interactable) return;
  if (!positionsById.emplace(id, position).second) return Report::Error(fmt::format("Swipe {} already began", id));
  OnTouchBegan.Raise();
}

void SwipeListener::EndTouch(int id, Vector2 position) {
  auto touch = positionsById.find(id);
  // Unknown ids are ordinary here, such as a touch that began while this was not interactable.
  if (!interactable || touch == positionsById.end()) return;
  Vector2 way = position - touch->second;
  positionsById.erase(touch);
  // Raised for short touches too, and after the erase, so that the flag speaks only of the others.
  OnTouchEnded.Raise(positionsById.empty());

  constexpr double cooldown = 0.1;
  double now = FrameTime::Unscaled();
  // A way of (30, -10) is about 31.6 long, passes a threshold of 25 and counts as Right.
  if (glm::length(way) < swipeThreshold || (lastSwipeTime && now - *lastSwipeTime < cooldown)) return;
  lastSwipeTime = now;
  if (std::abs(way.x) > std::abs(way.y)) OnSwipe.Raise(way.x > 0 ? SwipeDir::Right : SwipeDir::Left);
  else OnSwipe.Raise(way.y > 0 ? SwipeDir::Up : SwipeDir::Down);
}

void ScreenSwipeListener::OnUpdate() {
  for (auto& touch : Input::Touches()) {
    if (touch.phase == Touch::Phase::Began) BeginTouch(touch.finger, touch.position);
    if (touch.phase == Touch::Phase::Ended) EndTouch(touch.finger, touch.position);
    if (touch.phase == Touch::Phase::Canceled) CancelTouch(touch.finger);
  }
}
