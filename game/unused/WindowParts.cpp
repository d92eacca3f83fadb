/*
 * Buttons and tooltips that show or hide other objects. One tooltip watches the selection in every
 * update; the other is driven by clicks, and stays active until its closing animation has played.
 */
#include "game/unused/WindowParts.h"

#include "engine/input/EventSystem.h"
#include "game/base/AnimationWaits.h"
#include "game/ui/WindowManager.h"

void ExtButtonWithLinks::DoStateTransition(State state, bool instant) {
  // Other states, such as a press, leave the linked objects as they were.
  if (state == State::Normal || state == State::Disabled) {
    SetActive(gameObjectsOn, state == State::Disabled);
    SetActive(gameObjectsOff, state == State::Normal);
  }
  ExtButton::DoStateTransition(state, instant);
}

void OpenWindowButton::Init(IOwner& owner) {
  // Only the owner's address is kept, so the owner has to live as long as the button can be
  // clicked.
  OnClick.On(this, [this, owner = &owner] { Windows().OpenWindowOnTop(windowToOpenPath, owner); });
}

void SimpleTooltipButton::OnCreate() {
  content->SetActive(false);
  Object().Find<Button>()->OnClick.On(this, [this] { content->SetActive(true); });
}

void SimpleTooltipButton::OnUpdate() {
  if (!content->IsActive()) return;
  SceneObject* selected = EventSystem::Selected();
  // The selected object has to be inside keepAliveLayout, right after the opening click too; with
  // nothing selected the content closes as well.
  if (!selected || !keepAliveLayout->Contains(*selected)) content->SetActive(false);
}

static Routine HideWhenClosed(Ref<AnimationStates> tooltip) {
  Routine closing = PlayedThrough(tooltip);
  co_await std::move(closing);
  // The tooltip may have been destroyed during the wait.
  if (tooltip) tooltip->Object().SetActive(false);
}

void SimpleTooltipController::OnCreate() {
  for (auto& button : openingButtons) button->OnClick.On(this, &SimpleTooltipController::OnOpenClick);
  blockingBackground->OnClick.On(this, &SimpleTooltipController::OnCloseClick);
}

void SimpleTooltipController::OnOpenClick() {
  // Stops a closing that is still under way, which would otherwise hide the tooltip just opened
  // again.
  StopRoutines();
  tooltip->Object().SetActive(true);
  tooltip->SetTrigger("Open");
}

void SimpleTooltipController::OnCloseClick() {
  tooltip->SetTrigger("Close");
  Start(HideWhenClosed(tooltip));
}
