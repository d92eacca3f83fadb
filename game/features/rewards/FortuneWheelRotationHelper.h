#pragma once
#include "engine/ui/Image.h"
#include "game/features/rewards/FortuneWheelSpin.h"
#include "game/ui/ExtButton.h"

// The wheel in its window: it turns, flicks the pointer with its pegs and is surrounded by lights. A finger may play with it as long as it
// stands still.
class FortuneWheelRotationHelper : public Component {
 public:
  static constexpr float ARROW_MAX_DELTA = 7, ARROW_CORR_DELTA = 4,
                         ARROW_MAX_ANGLE = 35;                                  // degrees: how wide a peg is, and the pointer's way
  static constexpr float ANIM_START_SPEED = 0.3f, ANIM_DELTA_SPEED = 0.00004f;  // seconds between two lights, and how fast that grows

  Event<> OnStopSpin;

  void Init();
  void StartSpin();
  void SetTargetSector(int sector);
  void HidePointer() { ArrowTransform->SetActive(false); }  // until it is ready: what has been won isn't on the wheel
  void SetReady();
  void OnClose();
  float Angle() const { return wheelAngle; }

  void OnUpdate() override;
  void OnLateUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("arrow", ArrowTransform, Required);
    f("wheel", WheelTransform, Required);
    f("touch", WheelBehaviour, Required);
    f("leftLights", LeftLightsList);
    f("rightLights", RightLightsList);
  }

 private:
  Routine Spin();
  Routine IdleLights();
  Routine SpinLights();
  void TurnTo(float angle, bool isRight);
  void UpdateArrow();
  bool Touches(float peg);
  void StartDrag();
  void EndDrag();
  void Light(Routine play);
  void ShowAllLights(bool on);
  void ShowLights(size_t pair, bool on);
  size_t PairsCount() const { return std::min(LeftLightsList.size(), RightLightsList.size()); }

  Ref<SceneObject> ArrowTransform, WheelTransform;
  Ref<ColliderDownAndUpBehaviour> WheelBehaviour;
  std::vector<Ref<SceneObject>> LeftLightsList, RightLightsList;

  float wheelAngle = 0, prevWheelAngle = 0;
  bool isRightWheelDir = true;
  float arrowAngle = 0, targetArrowAngle = 0;
  std::optional<FortuneWheelSpin> spin;
  bool ready = true, wheelDrag = false;
  Vector2 lastDragPoint{0};
  Subscription release;
  Running spinning, lights;
  float lightAnimSpeed = ANIM_START_SPEED, lightAnimDSpeed = ANIM_DELTA_SPEED;
};
