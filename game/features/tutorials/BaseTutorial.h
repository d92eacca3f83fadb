#pragma once
#include "game/features/tutorials/TutorialStep.h"
#include "game/rules/Resource.h"

// A script: steps in their order. Its constructor plans them, from the player's state at that moment; without any it has nothing to show.
// The runner goes on with steps that are added while it plays.
class BaseTutorial : public Living {
 public:
  using Steps = std::vector<std::shared_ptr<TutorialStep>>;

  bool CloseWindowsAutomaticly = true;  // before the first step
  std::vector<Resource> unpaid;         // what the player couldn't pay, if that has ended it
  Event<> OnEnd;

  virtual ~BaseTutorial() = default;

  Steps& CurrentSteps() { return *currentSteps; }
  std::weak_ptr<Steps> SharedSteps() { return currentSteps; }  // lasts as long as a script that plays them
  bool IsEmpty() const { return currentSteps->empty(); }
  bool IsEnded() const { return isEnded; }

  template <class T>
  T& Step(std::shared_ptr<T> step, std::shared_ptr<TutorialAssistData> assistData = nullptr) {
    AddStepWithAssist(CurrentSteps(), step, std::move(assistData));
    return *step;
  }
  static void AddStepWithAssist(Steps& list, std::shared_ptr<TutorialStep> step, std::shared_ptr<TutorialAssistData> assistData) {
    if (assistData) step->AssitData = std::move(assistData);
    list.push_back(std::move(step));
  }
  void AddSteps(const Steps& more) { currentSteps->insert(currentSteps->end(), more.begin(), more.end()); }

  // Takes over the list of another script: steps that either adds later are in both.
  void ReplaceTutorial(const BaseTutorial& other) { currentSteps = other.currentSteps; }
  void ReplaceTutorial(Steps steps) { currentSteps = std::make_shared<Steps>(std::move(steps)); }

  virtual void OnStart() {}
  virtual void End() {
    isEnded = true;
    OnEnd.Raise();
  }
  virtual void Skip() {}  // before its end

 private:
  std::shared_ptr<Steps> currentSteps = std::make_shared<Steps>();
  bool isEnded = false;
};
