/*
 * Takes a small panel from opening to its end. Once Init has run, OnUpdate watches the selection
 * and closes the panel when it moves outside, a timer may close it after it has appeared, and the
 * back key reaches it through the controller that Init registers it with. Until it is destroyed,
 * the canvas groups of the buttons that opened it let touches through.
 */
#include "game/ui/TooltipPanel.h"

#include "engine/base/Clock.h"
#include "engine/base/Waits.h"
#include "engine/input/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/ui/RectTransform.h"
#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/ui/BackKey.h"
#include "game/ui/HudBase.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

// The result tells whether a panel took the key: with none open, or with one that a window covers,
// it is false.
static const BackKey closingAPanel([] { return TooltipPanelController::Instance().CloseActive(); });

void TooltipPanel::OnCreate() {
  selectable = Object().Find<Selectable>();
  if (!selectable) {
    selectable = &Object().Add<Selectable>();
    // A Selectable that is only added here must not change how the panel looks when it gets
    // selected.
    selectable->SetTransition(Selectable::Transition::None);
  }
  // OnUpdate keeps the panel open as long as the selected object lies within it, so the panel has
  // to start out selected.
  selectable->Select();
  animator = Object().Find<AnimationStates>();
  if (animator) animator->SetTrigger("Open");
}

void TooltipPanel::Init(std::optional<double> seconds, const std::vector<Button*>& openButtons) {
  lifeTime = seconds;
  Init(openButtons);
}

void TooltipPanel::Init(const std::vector<Button*>& openButtons) {
  AudioController::TryPlaySound(AudioClipType::PopUpHelpOpen);
  state = TooltipState::Closed;
  openedAt = FrameTime::Unscaled();
  clickOutsideClosesTooltip = true;
  for (auto* button : openButtons) {
    auto& group = button->Object().GetOrAdd<CanvasGroup>();
    group.SetBlocksRaycasts(false);
    openButtonsCanvasGroups.push_back(&group);
  }
  TooltipPanelController::Instance().SetActiveTooltip(this);
}

void TooltipPanel::Close() {
  // Only the first call counts, so a touch outside and the timer can't trigger the closing twice.
  // With an animator the panel lives on until OnCloseAnimationEvent.
  if (std::exchange(isClosing, true)) return;
  if (animator) animator->SetTrigger("Close");
  else Object().Destroy();
}

void TooltipPanel::OnCloseAnimationEvent() {
  state = TooltipState::Closed;
  Object().Destroy();
}

void TooltipPanel::OnAppeared() {
  state = TooltipState::Opened;
  OnOpened.Raise();
  // The time runs from here and not from Init, so the opening animation takes nothing from it.
  if (lifeTime) Start(CloseAfter(*lifeTime));
}

Routine TooltipPanel::CloseAfter(double seconds) {
  co_await Seconds(seconds);
  Close();
}

void TooltipPanel::SetClickOutsideClosesTooltip(bool to) {
  clickOutsideClosesTooltip = to;
  // Something else may have been selected while this was off, and the next OnUpdate would close
  // the panel at once.
  if (to) selectable->Select();
}

void TooltipPanel::OnUpdate() {
  if (!clickOutsideClosesTooltip) return;
  SceneObject* selected = EventSystem::Selected();
  if (selected && Object().Contains(*selected)) return;
  // The second tap of a double tap on its button falls through.
  auto isTouched = [](auto& button) {
    auto* frame = button ? &RectTransform::Of(button->Object()) : nullptr;
    return frame && frame->LocalRect().Contains(frame->FromScreen(Input::PointerPosition()));
  };
  bool hasJustCome = FrameTime::Unscaled() - openedAt < EventSystem::slowestDoubleTap;
  // A second tap soon after Init has only moved the selection away; the panel takes it back
  // instead of closing.
  if (hasJustCome && std::ranges::any_of(openButtonsCanvasGroups, isTouched)) return selectable->Select();
  Close();
}

void TooltipPanel::OnDestroy() {
  if (UIController::IsApplicationQuitting() || MainController::IsUnloading) return;
  AudioController::TryPlaySound(AudioClipType::PopUpHelpClose);
  OnDestroyed.Raise();
  for (auto& group : openButtonsCanvasGroups) {
    // A button may have gone before the panel did, and its group with it.
    if (group) group->SetBlocksRaycasts(true);
  }
}

// A greeting on the HUD may lie behind a window.
static bool IsCovered(const TooltipPanel& panel) {
  auto ui = UIController::Instance();
  return ui && ui->Hud() && ui->WindowManager().IsAnyWindowOpen() && ui->Hud()->Object().Contains(panel.Object());
}

bool TooltipPanelController::CloseActive() {
  if (!activeTooltip || IsCovered(*activeTooltip)) return false;
  activeTooltip->Close();
  return true;
}
