#pragma once
#include "engine/ui/ScrollView.h"
#include "game/features/tutorials/TutorialStep.h"
#include "game/ui/ITutorials.h"

class BaseWindow;

// Something to do in a window, which is brought to the front for it. The window points at what that is.
class WindowedTutorialStep : public TutorialStep, public IWindowStep {
 public:
  explicit WindowedTutorialStep(std::string windowName, int id = 0, TutorialStepInfo alternative = TutorialStepInfo::none)
      : WindowName(std::move(windowName)), Alternative(alternative), id(id) {}

  const std::string WindowName;  // the path of its template
  const TutorialStepInfo Alternative;
  bool lockVisual = true;
  bool synchronousOpenWindow = false;  // without its opening animation

  bool AwaitsWindow(const std::string& path) const override { return path == WindowName; }
  void WaitAnyClickToFinish();

  void PointAt(SceneObject& element, float side = 0, SceneObject* area = nullptr) override;
  void UnlockChildren(const std::vector<SceneObject*>& children) override;
  void Finish() override { TutorialStep::Finish(); }
  void EndCurrentTutorial() override { TutorialStep::EndCurrentTutorial(); }
  const Living* UntilEnd() const override { return Life(); }

 protected:
  void OnStartStep() override;
  void OnEndStep() override;
  virtual void OnStartWindowStep();  // it is open
  virtual void OnStepInterruptedByWindowClose() { EndCurrentTutorial(); }

  const int id;  // of what the window shall show
  Ref<BaseWindow> window;

 private:
  struct HeldList {
    Ref<ScrollView> list;
    bool isHorizontal, isVertical;  // before
  };

  void OnWindowOpened();
  void HoldListsStill(SceneObject& element);

  Subscription closed;
  std::vector<HeldList> heldLists;
};
