#pragma once
#include "engine/animate/AnimationStates.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"

// Shows other objects while it can't be used.
class ExtButtonWithLinks : public ExtButton {
 public:
  void DoStateTransition(State state, bool instant) override;

  template <class Fields>
  void Describe(Fields& f) {
    ExtButton::Describe(f);
    f("whenDisabled", gameObjectsOn);
    f("whenNormal", gameObjectsOff);
  }

 private:
  std::vector<Ref<SceneObject>> gameObjectsOn, gameObjectsOff;
};

// Something that leaves with an animation of its own, which calls Destroy at its end.
class Closable : public Component {
 public:
  void Close() { Object().Find<AnimationStates>()->SetTrigger("close"); }
  void DestroyObject() { Object().Destroy(); }
};

// Opens another window for the one it stands in.
class OpenWindowButton : public ExtButton, public IOwnedWidget {
 public:
  void Init(IOwner& owner) override;

  template <class Fields>
  void Describe(Fields& f) {
    ExtButton::Describe(f);
    f("window", windowToOpenPath, Required);
  }

 private:
  std::string windowToOpenPath;
};

// Lets all touches through.
class BlockCanvasRaycast : public Component, public PointerFilter {
 public:
  bool IsRaycastLocationValid(Vector2) const override { return false; }
};

// A window that shows what it was opened from.
class StaticWindow : public DataWindow<IOwner*> {};

// Shows its content until the player selects something else.
class SimpleTooltipButton : public Component {
 public:
  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("content", content, Required);
    f("keepAlive", keepAliveLayout, Required);
  }

 private:
  Ref<SceneObject> content, keepAliveLayout;
};

// A tooltip that some buttons open and a tap beside it closes.
class SimpleTooltipController : public Component {
 public:
  void OnOpenClick();
  void OnCloseClick();

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("buttons", openingButtons, Required);
    f("background", blockingBackground, Required);
    f("tooltip", tooltip, Required);
  }

 private:
  std::vector<Ref<Button>> openingButtons;
  Ref<Button> blockingBackground;
  Ref<AnimationStates> tooltip;
};
