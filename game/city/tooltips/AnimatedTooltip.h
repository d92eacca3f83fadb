#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/ui/CanvasGroup.h"

// A small panel of the interface that belongs to something on the map. Its animation, if it has one, starts with the opening and calls
// OnOpeningEnd; the trigger "close" plays the closing, which calls OnClosingEnd.
class AnimatedTooltip : public Component {
 public:
  Event<AnimatedTooltip*> OnOpened, OnStartClose;
  Event<> OnClosed;  // just before it is gone

  void Init();
  void Close(bool withoutAnimation = false);  // one that still opens closes as soon as it is open
  bool Opened() const { return opened; }

  // Called by the animation.
  void OnOpeningEnd();
  void OnClosingEnd();

 protected:
  virtual void OnClose() {}

 private:
  Ref<AnimationStates> animator;
  Ref<CanvasGroup> canvasGroup;
  bool opened = false, closingStarted = false;
};
