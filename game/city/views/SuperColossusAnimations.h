/*
 * Declares two components that turn simple calls into commands for an AnimationStates found
 * through their own object. Some gestures are triggers, looking and turning are flags that last
 * until a Stop method clears them, and the child's pace is a number. Apart from Emotion, neither
 * class keeps any record of what is playing.
 */
#pragma once
#include "engine/animate/AnimationStates.h"

// How the mother of the little monster feels. Her animations call these operations, too: she looks round for it by herself.
class SuperColossusAnimations : public Component {
 public:
  // Each value has a case in OnEnable and a pair in NamesOf; a new one needs both.
  enum class EmotionalState { Normal, Sad, Crying, PoliceTalk, HappyThank, WannaEat };

  EmotionalState Emotion = EmotionalState::Normal;

  void OnEnable() override;
  void Walk() { States().Play("walk"); }
  void SadWalking();
  void StartCrying() { States().SetTrigger("Crying"); }
  void StopCrying() { States().SetTrigger("StopCrying"); }
  // Sets its own side only and leaves the other as it was, so StopLooking belongs between the two.
  void LookLeft() { States().SetBool("LookLeft", true); }
  void LookRight() { States().SetBool("LookRight", true); }
  void StopLooking();
  void CallChildLeft() { States().SetTrigger("CallChildLeft"); }
  void CallChildRight() { States().SetTrigger("CallChildRight"); }
  void TurnLeft() { States().SetBool("TurnLeft", true); }
  void TurnRight() { States().SetBool("TurnRight", true); }
  void StopTurning();

  template <class Fields>
  void Describe(Fields& f) {
    f("emotion", Emotion);
  }

 private:
  // Looked up at each call and dereferenced at once, so the object must have an AnimationStates
  // before an operation runs.
  AnimationStates& States() const { return *Object().Find<AnimationStates>(); }
};
constexpr auto NamesOf(SuperColossusAnimations::EmotionalState) {
  using enum SuperColossusAnimations::EmotionalState;
  return Names<SuperColossusAnimations::EmotionalState>({{"Normal", Normal},
                                                         {"Sad", Sad},
                                                         {"Crying", Crying},
                                                         {"PoliceTalk", PoliceTalk},
                                                         {"HappyThank", HappyThank},
                                                         {"WannaEat", WannaEat}});
}

// The little monster beside her.
class SuperColossusKidAnimations : public Component {
 public:
  enum class EmotionalState { Normal, Happy };

  EmotionalState Emotion = EmotionalState::Normal;

  void OnEnable() override;
  // The pace is one number, so Walk, Stop and Run each replace the one before and need no undoing.
  void Walk() { States().SetFloat("Speed", SPEED_WALK); }
  void Stop() { States().SetFloat("Speed", SPEED_STOP); }
  void Run() { States().SetFloat("Speed", SPEED_RUN); }
  void TurnLeft() { States().SetBool("TurnLeft", true); }
  void TurnRight() { States().SetBool("TurnRight", true); }
  void StopTurning();
  void WalkLookLeft() { States().SetBool("WalkLookLeft", true); }
  void WalkLookRight() { States().SetBool("WalkLookRight", true); }
  void StopLookingSide();

  template <class Fields>
  void Describe(Fields& f) {
    f("emotion", Emotion);
  }

 private:
  // Stopping is below zero, so a condition on Speed that tests for 0 doesn't match a child that
  // stands.
  static constexpr float SPEED_WALK = 1, SPEED_STOP = -1, SPEED_RUN = 2;

  AnimationStates& States() const { return *Object().Find<AnimationStates>(); }
};
constexpr auto NamesOf(SuperColossusKidAnimations::EmotionalState) {
  using enum SuperColossusKidAnimations::EmotionalState;
  return Names<SuperColossusKidAnimations::EmotionalState>({{"Normal", Normal}, {"Happy", Happy}});
}
