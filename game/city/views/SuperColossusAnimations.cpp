/*
 * Drives the animation states of a mother and her child. OnEnable of each starts what fits its
 * Emotion, and the operations then play a state, set a flag or a number, or fire a trigger. Flags
 * for looking and turning stay set until the matching Stop method clears both sides. The
 * registration at the end publishes the operations under text names.
 */
#include "game/city/views/SuperColossusAnimations.h"

#include "game/base/AtStart.h"

// Emotion has to be set before the component is enabled: it is read here, and setting it later
// starts nothing by itself.
void SuperColossusAnimations::OnEnable() {
  using enum EmotionalState;
  switch (Emotion) {
    case Normal: return Walk();
    case Sad: return SadWalking();
    case Crying: return States().Play("stop_cry");
    case PoliceTalk: return States().Play("police_talk");
    case HappyThank: return States().Play("happy_thank");
    case WannaEat: return States().Play("wanna_eat");
  }
}

void SuperColossusAnimations::SadWalking() {
  States().SetBool("SadMode", true);
  States().Play("sad_walk_heavy");
}

void SuperColossusAnimations::StopLooking() {
  for (auto* side : {"LookLeft", "LookRight"}) States().SetBool(side, false);
}

void SuperColossusAnimations::StopTurning() {
  for (auto* side : {"TurnLeft", "TurnRight"}) States().SetBool(side, false);
}

// Happy plays its own state and gets Speed -1 through Stop; otherwise the Walk state gets Speed 1,
// so that state and speed agree from the start.
void SuperColossusKidAnimations::OnEnable() {
  bool isHappy = Emotion == EmotionalState::Happy;
  States().Play(isHappy ? "Happy" : "Walk");
  if (isHappy) Stop();
  else Walk();
}

void SuperColossusKidAnimations::StopTurning() {
  for (auto* side : {"TurnLeft", "TurnRight"}) States().SetBool(side, false);
}

void SuperColossusKidAnimations::StopLookingSide() {
  for (auto* side : {"WalkLookLeft", "WalkLookRight"}) States().SetBool(side, false);
}

static const AtStart components([] {
  using Mother = SuperColossusAnimations;
  // An operation called by its text name is found through this list, so a new one needs a line
  // here as well.
  ComponentClass::Register<Mother>("SuperColossusAnimations")
      .Operation("Walk", &Mother::Walk)
      .Operation("SadWalking", &Mother::SadWalking)
      .Operation("StartCrying", &Mother::StartCrying)
      .Operation("StopCrying", &Mother::StopCrying)
      .Operation("LookLeft", &Mother::LookLeft)
      .Operation("LookRight", &Mother::LookRight)
      .Operation("StopLooking", &Mother::StopLooking)
      .Operation("CallChildLeft", &Mother::CallChildLeft)
      .Operation("CallChildRight", &Mother::CallChildRight)
      .Operation("TurnLeft", &Mother::TurnLeft)
      .Operation("TurnRight", &Mother::TurnRight)
      .Operation("StopTurning", &Mother::StopTurning);
  using Child = SuperColossusKidAnimations;
  ComponentClass::Register<Child>("SuperColossusKidAnimations")
      .Operation("Walk", &Child::Walk)
      .Operation("Stop", &Child::Stop)
      .Operation("Run", &Child::Run)
      .Operation("TurnLeft", &Child::TurnLeft)
      .Operation("TurnRight", &Child::TurnRight)
      .Operation("StopTurning", &Child::StopTurning)
      .Operation("WalkLookLeft", &Child::WalkLookLeft)
      .Operation("WalkLookRight", &Child::WalkLookRight)
      .Operation("StopLookingSide", &Child::StopLookingSide);
});
