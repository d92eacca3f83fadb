/*
 * Turns the pointer and wheel into goals, and covers a part of the way to them in each update.
 */
#include "game/unused/SimpleCamera.h"

#include "engine/base/Clock.h"
#include "engine/input/Input.h"

void SimpleCamera::OnCreate() {
  cam = Object().Find<Camera>();
  orthographicSize = cam->OrthographicSize();
}

void SimpleCamera::OnUpdate() {
  Vector2 pointer = cam->ScreenToWorld(Input::PointerPosition());
  bool wasPressed = std::exchange(pressed, Input::IsPressed());
  if (pressed && !wasPressed) startPoint = pointer;
  // Measured anew while pressed, so the decay below only builds up after release and lets the
  // camera glide out.
  if (pressed) delta = (startPoint - pointer) * 2.f;

  constexpr float haste = 10, friction = 0.98f, wheelStep = -500;
  // At 0.016 seconds this is 0.16 of the way; from 0.1 seconds on it is capped at 1, so a slow
  // frame can't overshoot.
  float part = std::min(1.f, FrameTime::Delta() * haste);
  Place().SetLocalPosition(Vector3(Vector2(Place().LocalPosition()) + delta * part, 0));
  delta *= friction;
  orthographicSize += Input::Wheel().y * wheelStep;
  cam->SetOrthographicSize(glm::mix(cam->OrthographicSize(), orthographicSize, part));
}
