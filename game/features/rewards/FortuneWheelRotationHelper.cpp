/*
 * Turns the wheel on screen, either by a running FortuneWheelSpin or by the player's finger, and
 * moves the pointer and the lights along with it. Both ways of turning go through TurnTo, which
 * keeps the previous angle so that UpdateArrow can tell which peg has passed. StartSpin must come
 * before SetTargetSector, and after OnStopSpin the owner calls SetReady to allow dragging again.
 */
#include "game/features/rewards/FortuneWheelRotationHelper.h"

#include "engine/base/Chance.h"
#include "engine/base/Clock.h"
#include "engine/base/Waits.h"
#include "engine/input/Input.h"
#include "game/ui/UIController.h"

namespace {

constexpr double spinUpdateIntervalSeconds = 1.0 / 30;
constexpr float arrowAngleDeltaPerSecond = 89.99999f;

void Turn(SceneObject& object, float angle) { object.transform.SetLocalAngle(angle); }

}  // namespace

void FortuneWheelRotationHelper::Init() {
  wheelAngle = prevWheelAngle = float(Chance::Below(360));
  TurnTo(wheelAngle, true);
  Light(IdleLights());
  WheelBehaviour->OnDown.On(this, &FortuneWheelRotationHelper::StartDrag);
}

void FortuneWheelRotationHelper::TurnTo(float angle, bool isRight) {
  isRightWheelDir = isRight;
  // The angle before this step is kept because a fast step can jump right over a peg.
  prevWheelAngle = std::exchange(wheelAngle, angle);
  Turn(*WheelTransform, wheelAngle);
  UpdateArrow();
}

void FortuneWheelRotationHelper::StartSpin() {
  ready = false;
  EndDrag();
  // Spin() reads this object from its first tick, so it has to exist before the routine starts.
  // The turn begins at the angle where a finger may have left the wheel.
  spin.emplace(wheelAngle);
  Light(SpinLights());
  spinning = Start(Spin());
}

void FortuneWheelRotationHelper::SetTargetSector(int sector) {
  // Without a running spin the sector is dropped, not kept for the next one.
  if (spin) spin->targetSector = sector;
}

void FortuneWheelRotationHelper::SetReady() {
  ready = true;
  ArrowTransform->SetActive(true);
  Light(IdleLights());
}

// A slow frame makes up for the ticks that it has missed.
Routine FortuneWheelRotationHelper::Spin() {
  double next = FrameTime::Now() + spinUpdateIntervalSeconds;
  while (spin->Tick()) {
    TurnTo(spin->Angle(), true);
    // While the wheel brakes, the pause between two lights grows, and its growth grows as well.
    // SpinLights reads the pause anew at each step.
    if (spin->IsBraking()) lightAnimSpeed += lightAnimDSpeed, lightAnimDSpeed += ANIM_DELTA_SPEED;
    while (FrameTime::Now() < next) co_await NextFrame();
    // The due time moves on by a fixed interval and not from the current time. After a frame of
    // 100 ms about three ticks therefore run in a row, and the turn takes as long as on a fast
    // device.
    next += spinUpdateIntervalSeconds;
  }
  co_await Seconds(1);
  lights.Stop();
  // The spin is gone before the event, so listeners already find the helper without one.
  spin.reset();
  OnStopSpin.Raise();
}

// The pointer leans away from the peg that touches it, or has just done so.
void FortuneWheelRotationHelper::UpdateArrow() {
  targetArrowAngle = 0;
  // The pegs stand at 30, 90 and so on up to 330, on the borders between the sectors. If none
  // touches, the target stays 0 and OnLateUpdate lets the pointer fall back.
  for (float peg = 30; peg < 360; peg += 60) {
    if (Touches(peg)) return Turn(*ArrowTransform, arrowAngle);
  }
}

bool FortuneWheelRotationHelper::Touches(float peg) {
  float side = isRightWheelDir ? 1 : -1;
  // Turning right, the angle falls. The peg at 30 then touches from 34 down to 27, and at an angle
  // of 30 the pointer leans (34 - 30) * 35 / 7 = 20 degrees. Turning left mirrors this: the range
  // is 26 to 33, and the lean is negative.
  float near = peg + side * ARROW_CORR_DELTA, far = near - side * ARROW_MAX_DELTA;
  auto isWithin = [low = std::min(near, far), high = std::max(near, far)](float angle) { return angle > low && angle < high; };
  // True if one step went over the whole range, as from 35 to 26. The peg then counts as touched,
  // with the full lean.
  bool hasJumped = isRightWheelDir ? prevWheelAngle >= near && wheelAngle <= far : prevWheelAngle <= near && wheelAngle >= far;
  float lean = side * ARROW_MAX_ANGLE;
  if (isWithin(wheelAngle)) lean = targetArrowAngle = (near - wheelAngle) * ARROW_MAX_ANGLE / ARROW_MAX_DELTA;
  else if (!isWithin(prevWheelAngle) && !hasJumped) return false;
  // A peg can only push the pointer further out; the way back belongs to OnLateUpdate.
  arrowAngle = isRightWheelDir ? std::max(arrowAngle, lean) : std::min(arrowAngle, lean);
  return true;
}

void FortuneWheelRotationHelper::OnLateUpdate() {
  float back = FrameTime::Delta() * arrowAngleDeltaPerSecond, before = arrowAngle;
  // The pointer swings back at a steady speed and stops at the target or at 0, whichever it meets
  // first. Below 0.8 degrees it is left where it is.
  if (arrowAngle < -0.8f && arrowAngle < targetArrowAngle) arrowAngle = std::min({0.f, arrowAngle + back, targetArrowAngle});
  else if (arrowAngle > 0.8f && arrowAngle > targetArrowAngle) arrowAngle = std::max({0.f, arrowAngle - back, targetArrowAngle});
  if (arrowAngle != before) Turn(*ArrowTransform, arrowAngle);
}

void FortuneWheelRotationHelper::StartDrag() {
  if (!ready) return;
  wheelDrag = true;
  lastDragPoint = UIController::Instance()->MakeRectTransformFromMousePosition(Input::PointerPosition());
  release = WheelBehaviour->OnUp.On(this, &FortuneWheelRotationHelper::EndDrag);
}

void FortuneWheelRotationHelper::EndDrag() {
  wheelDrag = false;
  release.End();
}

void FortuneWheelRotationHelper::OnUpdate() {
  if (!wheelDrag) return;
  Vector2 point = UIController::Instance()->MakeRectTransformFromMousePosition(Input::PointerPosition());
  Vector2 middle(WheelTransform->transform.Position());
  auto angleOf = [middle](Vector2 at) { return std::atan2(at.y - middle.y, at.x - middle.x); };
  // The difference of the two directions from the middle of the wheel, turned from radians into
  // degrees. It is positive when the finger moves clockwise, which lowers the angle like a spin
  // does.
  float delta = (angleOf(lastDragPoint) - angleOf(point)) * 57.29578f;
  if (delta == 0) return;
  TurnTo(FortuneWheelSpin::Turned(wheelAngle - delta), delta > 0);
  lastDragPoint = point;
}

void FortuneWheelRotationHelper::OnClose() {
  // A spin stopped here does not raise OnStopSpin any more, so its prize has to be given in
  // another way; the window does that with SetWatched(false).
  spinning.Stop();
  lights.Stop();
  EndDrag();
}

void FortuneWheelRotationHelper::Light(Routine play) {
  // Both light routines switch the same lamps, so the old one must end before the new one starts.
  lights.Stop();
  lights = Start(std::move(play));
}

void FortuneWheelRotationHelper::ShowLights(size_t pair, bool on) {
  LeftLightsList[pair]->SetActive(on);
  RightLightsList[pair]->SetActive(on);
}

void FortuneWheelRotationHelper::ShowAllLights(bool on) {
  for (size_t i = 0; i < PairsCount(); ++i) ShowLights(i, on);
}

Routine FortuneWheelRotationHelper::IdleLights() {
  co_await Seconds(3);
  for (;;) {
    for (int i = 0; i < 2; ++i) {
      ShowAllLights(true);
      co_await Seconds(1);
      ShowAllLights(false);
      co_await Seconds(0.4);
    }
    co_await Seconds(3);
    // The first pass switches the pairs on one after another, the second switches them off in the
    // same order.
    for (int on = 1; on >= 0; --on) {
      for (size_t i = 0; i < PairsCount(); ++i) {
        ShowLights(i, on);
        co_await Seconds(0.2);
      }
    }
    co_await Seconds(5);
  }
}

// A light runs around the wheel, slower and slower.
Routine FortuneWheelRotationHelper::SpinLights() {
  lightAnimSpeed = ANIM_START_SPEED;
  lightAnimDSpeed = ANIM_DELTA_SPEED;
  ShowAllLights(false);
  // The check of the count keeps a wheel without lamps from dividing by zero and from looping
  // without a pause.
  for (size_t i = 0; PairsCount() > 0; i = (i + 1) % PairsCount()) {
    ShowLights(i, true);
    co_await Seconds(lightAnimSpeed);
    ShowLights(i, false);
  }
}
