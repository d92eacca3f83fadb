/*
 * Joins the input of the current location to the rest of the game in both directions. Setup
 * subscribes to an InputManager's events and raises them again as this object's own, then makes
 * that InputManager the one which receives the calls. Before the first Setup, the queries answer
 * Standard or false.
 */
#include "game/city/placement/InputManagerMiddleMan.h"

#include "game/city/placement/InputManager.h"

void InputManagerMiddleMan::Setup(InputManager& next) {
  // Both lists of arguments must match, or the lambda doesn't compile. The target is captured by
  // reference, which holds because it's a member of the very object that subscribes.
  auto forward = [this]<class... Args>(Event<Args...>& from, Event<Args...>& to) {
    from.On(this, [&to](const Args&... args) { to.Raise(args...); });
  };
  forward(next.OnZoomFinish, OnZoomFinish);
  forward(next.OnZoomStart, OnZoomStart);
  forward(next.OnAnyClick, OnAnyClick);
  forward(next.OnMapClick, OnMapClick);
  forward(next.OnBackgroundClick, OnBackgroundClick);
  forward(next.OnInputModeChanged, OnInputModeChanged);
  forward(next.OnLongClickBeginEvent, OnLongClickBeginEvent);
  forward(next.OnLongClickCancelEvent, OnLongClickCancelEvent);
  forward(next.OnBackButtonEvent, OnBackButtonEvent);
  // From here on, queries and commands reach this InputManager instead of the one before it.
  inputManager = &next;
}

InputMode InputManagerMiddleMan::InputMode() const { return inputManager ? inputManager->InputMode() : ::InputMode::Standard; }
bool InputManagerMiddleMan::BlockInput() const { return inputManager && inputManager->BlockInput; }
bool InputManagerMiddleMan::HaveSomethingInHand() const { return inputManager && inputManager->HaveSomethingInHand(); }

void InputManagerMiddleMan::SetBlockInput(bool isBlocked) {
  if (inputManager) inputManager->BlockInput = isBlocked;
}
void InputManagerMiddleMan::FeedingModeOn() {
  if (inputManager) inputManager->FeedingModeOn();
}
void InputManagerMiddleMan::OnBuildingModeOn() {
  if (inputManager) inputManager->OnBuildingModeOn();
}
void InputManagerMiddleMan::OnBuildingModeOff() {
  if (inputManager) inputManager->OnBuildingModeOff();
}
void InputManagerMiddleMan::SelectObject(ISelectable* selectable) {
  if (inputManager) inputManager->SelectObject(selectable);
}
void InputManagerMiddleMan::UnselectObject(UnselectReason reason) {
  if (inputManager) inputManager->UnselectObject(reason);
}
