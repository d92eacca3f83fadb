#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/ui/Label.h"
#include "game/ui/BaseWindow.h"

// The piggy bank at the end of the first tutorial. Each tap shakes some more gems out of it; after the last ones its window closes.
class PigBehaviour : public Component {
 public:
  void HandlePigTap();

  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("counter", BucksCounter, Required);
    f("sign", sign, Required);
    f("window", PigWindow, Required);
    f("counts", counts, Required);
  }

 private:
  // A state in which the number grows by `length`.
  struct CountAnimatorBehaviour {
    std::string state;
    int start = 0, length = 0;
    bool isLastCountingState = false;

    template <class Fields>
    void Describe(Fields& f) {
      f("state", state, Required);
      f("start", start);
      f("length", length, Required);
      f("last", isLastCountingState);
    }
  };

  const CountAnimatorBehaviour* CountOf(const std::string& state) const;
  void OnStateEntered(const std::string& state);
  void OnCountStep();
  void OnCountUpdate(int count);

  Ref<AnimationStates> animator;
  Ref<Label> BucksCounter;
  Ref<SceneObject> sign;  // with the counter, from the first gem on
  Ref<BaseWindow> PigWindow;
  std::vector<CountAnimatorBehaviour> counts;
  const CountAnimatorBehaviour* counting = nullptr;
  int countStep = 0;
};
