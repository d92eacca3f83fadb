#pragma once
#include "engine/animate/AnimationStates.h"
#include "game/base/TimerManager.h"
#include "game/features/tutorials/steps/MapTutorialStep.h"
#include "game/features/tutorials/steps/WindowedTutorialStep.h"

class Exercise;
class Quest;
enum class QuestState;

// The player has read what the assistant says, and taps anywhere.
class ClickToContinueStep : public TutorialStep {
 public:
  static constexpr double CONTINUE_AFTER_SECONDS = 2.5;

  explicit ClickToContinueStep(bool automaticallyContinueAfterSeconds = false, bool canSkip = true)
      : isAutomatic(automaticallyContinueAfterSeconds), canSkip(canSkip) {}

  double continueAfterSeconds = CONTINUE_AFTER_SECONDS;

  bool IsTapToContinue() const override { return true; }

 protected:
  void OnStartStep() override;
  void OnEndStep() override { waiting.Stop(); }

 private:
  Routine AwaitTap();

  bool isAutomatic, canSkip;
  Running waiting;
};

// Done when the player has closed the window, all of which he can use.
class CloseWindowStep : public WindowedTutorialStep {
 public:
  using WindowedTutorialStep::WindowedTutorialStep;

 protected:
  void OnStartWindowStep() override;
  void OnStepInterruptedByWindowClose() override { Finish(); }
};

// Until that window is open, or waits to be.
class WaitWindowOpen : public MapTutorialStep {
 public:
  static constexpr int STEP_SPAN_MS = 100;

  explicit WaitWindowOpen(std::string windowName);

 protected:
  void OnStartStep() override;
  void OnEndStep() override;

 private:
  void Look();

  TimerPtr timer;
  std::string windowName;
  const int WAIT_TIMES;
  int curIndex = 0;
  int64_t lookedAtFrame = -1;
};

class WaitLocationLoadStep : public TutorialStep {
 public:
  explicit WaitLocationLoadStep(bool isFriendLocation = false) : isFriendLocation(isFriendLocation) {}
  bool SurvivesLocationLoad() const override { return true; }

 protected:
  void OnStartStep() override;
  void OnEndStep() override { loaderLock = nullptr; }

 private:
  void OnLocationLoaded(const std::string& locationId, bool isFriend);

  std::unique_ptr<TutorialLock> loaderLock;  // on the loading screen
  bool isFriendLocation;
};

// Until what an animation shows has been seen once.
class WaitAnimationEndStep : public TutorialStep {
 public:
  explicit WaitAnimationEndStep(std::function<AnimationStates*()> animatorGetter) : animatorGetter(std::move(animatorGetter)) {
    CanPass = false;
  }

 protected:
  void OnStartStep() override;
  void OnEndStep() override;

 private:
  void Look();

  std::function<AnimationStates*()> animatorGetter;
  Ref<AnimationStates> animator;
  TimerPtr timer;
};

// Until the player has what a task of a quest wants to be given.
class WaitUseAvailableStep : public TutorialStep {
 public:
  WaitUseAvailableStep(int questId, int exerciseIndex) : questId(questId), exerciseIndex(exerciseIndex) {}

 protected:
  void OnStartStep() override;

 private:
  int questId, exerciseIndex;
};

class WaitQuestStateStep : public TutorialStep {
 public:
  WaitQuestStateStep(int questId, QuestState state) : questId(questId), state(state) {}

 protected:
  void OnStartStep() override;

 private:
  int questId;
  QuestState state;
};

class WaitActionTooltipStep : public TutorialStep {
 protected:
  void OnStartStep() override;
};

// Plays something, such as a way of the camera.
class RoutineStep : public TutorialStep {
 public:
  explicit RoutineStep(std::function<Routine()> routine) : routine(std::move(routine)) {}

 protected:
  void OnStartStep() override;
  void OnEndStep() override { waiting.Stop(); }

 private:
  Routine Play();

  std::function<Routine()> routine;
  Running waiting;
};

// Only does something on the way.
class TStepDelayed : public TutorialStep {
 public:
  explicit TStepDelayed(std::function<void()> callback) : callback(std::move(callback)) {}

 protected:
  void OnStartStep() override {
    callback();
    Finish();
  }

 private:
  std::function<void()> callback;
};
