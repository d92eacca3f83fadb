#pragma once
#include "engine/base/Event.h"

// One frame of the game, in its phases. Whoever works each frame joins the phase where it belongs:
//
//   Frame::At(Frame::Phase::Camera).On(this, &MapCamera::Follow);
class Frame {
 public:
  enum class Phase {
    Input,    // touches, keys, the wheel
    Results,  // what other threads and the network have brought
    Timers,   // then every component's OnUpdate
    AnimationStates,
    Tweens,    // then the routines
    MapInput,  // the late part begins
    Camera,
    AfterCamera,  // what follows the camera, and every component's OnLateUpdate
    Lists,
    Layout,
    BackKey,
    Draw,
    End,
    Count
  };

  static Event<>& At(Phase phase);
  static void Step(double seconds);
};
