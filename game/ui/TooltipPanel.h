#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/base/Singleton.h"

// A small panel that explains something beside the button that has opened it. It goes when the player touches anything else, or
// presses the back key. The buttons that open it take no taps as long as it lives.
class TooltipPanel : public Component {
 public:
  enum class TooltipState { Closed, Opened };

  Event<> OnDestroyed;  // in the running game
  Event<> OnOpened;

  TooltipState State() const { return state; }
  void Init(std::optional<double> seconds, const std::vector<Button*>& openButtons);
  virtual void Init(const std::vector<Button*>& openButtons);
  void Close();
  bool ClickOutsideClosesTooltip() const { return clickOutsideClosesTooltip; }
  void SetClickOutsideClosesTooltip(bool to);

  // Called by the animation.
  virtual void OnAppeared();
  void OnCloseAnimationEvent();

  void OnCreate() override;
  void OnUpdate() override;
  void OnDisable() override { Object().Destroy(); }
  void OnDestroy() override;

 private:
  Routine CloseAfter(double seconds);

  TooltipState state = TooltipState::Closed;
  Ref<Selectable> selectable;
  Ref<AnimationStates> animator;
  std::vector<Ref<CanvasGroup>> openButtonsCanvasGroups;
  std::optional<double> lifeTime;
  double openedAt = 0;
  bool clickOutsideClosesTooltip = false, isClosing = false;
};

// Remembers the panel that was opened last.
class TooltipPanelController : public Singleton<TooltipPanelController> {
 public:
  TooltipPanel* ActiveTooltip() const { return activeTooltip.Get(); }
  void SetActiveTooltip(TooltipPanel* to) { activeTooltip = to; }
  bool CloseActive();  // false if there is none

 private:
  Ref<TooltipPanel> activeTooltip;
};
