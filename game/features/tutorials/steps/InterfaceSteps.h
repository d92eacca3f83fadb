#pragma once
#include "engine/ui/Button.h"
#include "game/features/tutorials/TutorialStep.h"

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
  std::string alternativeWay;  // to a button beside it, which may be tapped as well

  static float GetAngle(const std::string& way, HoleType holeType, float otherwise);
  std::string ToString() const override;

 protected:
  void OnStartStep() override;

 private:
  std::function<SceneObject*()> uiElementGetter;
  float arrowAngle = 0;
  std::string way;
};
