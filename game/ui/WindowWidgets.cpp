/*
 * Turns the back key into a click on this object's close button, unless the window is not on top,
 * the button cannot be pressed, or a tutorial or tooltip is active.
 */
#include "game/ui/WindowWidgets.h"

#include "engine/input/Input.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ITutorials.h"
#include "game/ui/TooltipPanel.h"
#include "game/ui/WindowManager.h"

void CloseButtonBehaviour::OnEnable() {
  button = Object().Find<Button>();
  backKey = Input::OnBackKey().On(this, [this] { TryClose(); });
}

void CloseButtonBehaviour::TryClose() {
  bool canBePressed = Object().IsActive() && button && button->IsInteractable() && CanvasGroup::Blocks(Object());
  auto* window = Object().FindInParents<BaseWindow>();
  bool isOnTop = window && Windows().CurrentWindow() == window;
  if (!canBePressed || !isOnTop || ITutorials::Current().IsActive() || TooltipPanelController::Instance().ActiveTooltip()) return;
  // Ended before the click, so a second back key does not click again until OnEnable subscribes
  // anew.
  backKey.End();
  button->OnClick.Raise();
}
