#pragma once
#include "engine/animate/Tween.h"
#include "engine/base/Callback.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "game/base/Vector2i.h"
#include "game/features/tutorials/TutorialStep.h"
#include "game/ui/ITutorials.h"

class BaseWindow;
class EntityBehaviour;

// Something to do on the map. The interface rests meanwhile.
class MapTutorialStep : public TutorialStep, public IMapStep {
 public:
  bool CanPassClick(const Component* mapObject) const override;

 protected:
  void OnStartStep() override;
  void OnEndStep() override;
  static void SetCanDrag(bool to);  // the camera

  // Moves the camera. The step's end stops it, and then nobody hears of its arrival.
  void ScrollTo(Vector2i cell, Callback<> onArrival);
  void ScrollTo(Vector2 world, Callback<> onArrival, std::optional<float> seconds = {});
  void StopScroll();

  Ref<EntityBehaviour> EntityBeh;  // the only one that can be tapped, if there is one
  bool canDrag = false;
  bool blockAll = false;  // no tap reaches the map

 private:
  Tween scroll;
};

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

// Something to do with one element of the interface; all others rest.
template <class Element>
class UIElementTutorialStep : public TutorialStep {
 public:
  explicit UIElementTutorialStep(Element* element = nullptr) : UIElement(element) {}

  bool lockVisual = false;

 protected:
  void OnStartStep() override {
    LockUI(lockVisual);
    UILock->UnlockChild(UIElement->Object());
    SetBlockInput(true);
  }

  Ref<Element> UIElement;
};

// The same for an element that isn't there before the step starts.
template <class UiElementType>
class UiElementTutorialStepBase : public TutorialStep {
 public:
  explicit UiElementTutorialStepBase(std::function<UiElementType*()> uiElementGetter) : uiElementGetter(std::move(uiElementGetter)) {}

  bool lockVisual = false;
  bool lockWindow = false;  // the element itself, too

 protected:
  void OnStartStep() override {
    uiElement = uiElementGetter();
    if (!Validate()) return OnValidationFailed();
    SetBlockInput(true);
    LockUI(lockVisual);
    if (!lockWindow) UILock->UnlockChild(uiElement->Object());
    StartStep();
  }
  virtual bool Validate() { return ValidateUiElement(uiElement.Get()); }
  virtual bool ValidateUiElement(UiElementType* element) { return element != nullptr; }
  virtual void OnValidationFailed() { AssertAndEnd("the element of the step " + ToString() + " is missing"); }
  virtual void StartStep() = 0;

  Ref<UiElementType> uiElement;

 private:
  std::function<UiElementType*()> uiElementGetter;
};

// A tap on a button or a toggle, or on what becomes a button for the time of the step.
class ClickUiStep : public UIElementTutorialStep<Component> {
 public:
  using UIElementTutorialStep::UIElementTutorialStep;

  bool IsEnded() const { return isEnded; }

 protected:
  void OnStartStep() override;
  void OnEndStep() override;

 private:
  bool isEnded = false;  // there was nothing to tap
  Ref<Button> buttonAddedBySelf;
};

// A tap on a button of the HUD, found by its path there or by a call.
class HudTutorialStep : public ClickUiStep {
 public:
  explicit HudTutorialStep(std::string way);
  HudTutorialStep(std::function<SceneObject*()> uiElementGetter, float arrowAngle)
      : uiElementGetter(std::move(uiElementGetter)), arrowAngle(arrowAngle) {}
  static std::shared_ptr<HudTutorialStep> Create(const std::string& way, bool canPass);  // done when its window opens

  bool isBuildingModeSupported = false;

  static float GetAngle(const std::string& way, HoleType holeType, float otherwise);
  std::string ToString() const override;

 protected:
  void OnStartStep() override;

 private:
  std::function<SceneObject*()> uiElementGetter;
  float arrowAngle = 0;
  std::string way;
};
