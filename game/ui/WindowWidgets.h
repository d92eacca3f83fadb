#pragma once
#include "engine/animate/AnimationStates.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"

// Something that leaves with an animation of its own, which calls Destroy at its end.
class Closable : public Component {
 public:
  void Close() { Object().Find<AnimationStates>()->SetTrigger("close"); }
  void DestroyObject() { Object().Destroy(); }
};

// Lets the back key press the close button of the window on top, if a finger could.
class CloseButtonBehaviour : public Component {
 public:
  void TryClose();

  void OnEnable() override;
  void OnDisable() override { backKey.End(); }

 private:
  Ref<Button> button;
  Subscription backKey;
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
