/*
 * Brings one window to the front for a tutorial step, blocks other input, and starts the step's
 * own work once that window is open. OnStartStep goes straight to OnWindowOpened for an open
 * window and otherwise waits for its event; from there OnStartWindowStep hands the step to the
 * window. PointAt frees one element and holds the lists around it still. OnEndStep gives those
 * lists back their scrolling and takes the step off the window.
 */
#include "game/features/tutorials/steps/WindowedTutorialStep.h"

#include "engine/base/Clock.h"
#include "engine/input/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/scene/Frame.h"
#include "game/assets/AudioController.h"
#include "game/features/tutorials/Hole.h"
#include "game/ui/WindowManager.h"

void WindowedTutorialStep::OnStartStep() {
  window = Windows().OpenWindowFromStackOrQueue(WindowName);
  if (!window) return EndCurrentTutorial();
  SetBlockInput(true);
  LockUI(lockVisual);
  if (window->State() == WindowState::Opened) return OnWindowOpened();
  window->OnOpened.On(Life(), [this] { OnWindowOpened(); });
  // Before the window is open, its closing ends the whole tutorial. OnWindowOpened swaps this
  // subscription for one that lets the step decide.
  closed = window->OnClosed.On(Life(), [this] { EndCurrentTutorial(); });
  // Comes after both subscriptions, so that an opening finished within this call is still heard.
  if (synchronousOpenWindow) window->CheatFinishOpen();
}

void WindowedTutorialStep::OnWindowOpened() {
  closed.End();
  closed = window->OnClosed.On(Life(), [this] { OnStepInterruptedByWindowClose(); });
  OnStartWindowStep();
}

void WindowedTutorialStep::OnStartWindowStep() { window->SetTutorial(*this, id, Alternative); }

void WindowedTutorialStep::OnEndStep() {
  closed.End();
  // The exchange empties heldLists first, so ending twice can't restore twice. A list that is gone
  // by now is skipped.
  for (auto& [list, isHorizontal, isVertical] : std::exchange(heldLists, {})) {
    if (!list) continue;
    list->SetHorizontal(isHorizontal);
    list->SetVertical(isVertical);
  }
  if (window) window->UnSetTutorial(*this, id, Alternative);
}

void WindowedTutorialStep::UnlockChildren(const std::vector<SceneObject*>& children) {
  for (auto* child : children) UILock->UnlockChild(*child);
}

void WindowedTutorialStep::PointAt(SceneObject& element, float side, SceneObject* area) {
  UnlockChildren({&element});
  HoldListsStill(element);
  auto* seen = area ? &RectTransform::Of(*area) : nullptr;
  bool isHand = AssitData && AssitData->HoleType == HoleType::Hand;  // it comes from below, wherever it points
  CreateHole().SetTo(element, {.side = isHand ? 0 : side, .canPass = CanPass, .shakes = true, .userAvailableArea = seen});
}

// A swipe would take the element away, and with it the only opening.
void WindowedTutorialStep::HoldListsStill(SceneObject& element) {
  for (auto* list = element.FindInParents<ScrollView>(); list;) {
    // Noted only once: a second PointAt would find the axes already off, and OnEndStep would then
    // leave the list unable to scroll.
    if (!std::ranges::count(heldLists, list, &HeldList::list)) heldLists.push_back({list, list->Horizontal(), list->Vertical()});
    list->StopMovement();
    list->SetHorizontal(false);
    list->SetVertical(false);
    // Goes on from the parent, so that a list within a list is held as well and the same one isn't
    // found again.
    auto* above = list->Object().Parent();
    list = above ? above->FindInParents<ScrollView>() : nullptr;
  }
}

// The tap that has led here doesn't count, nor does a second one right after it.
void WindowedTutorialStep::WaitAnyClickToFinish() {
  Frame::At(Frame::Phase::Timers).On(Life(), [this, begin = FrameTime::Unscaled()] {
    bool isRead = Input::WasPressed() || Input::WasPressed(Key::Enter);
    Input::UseUp(Key::Enter);  // the window behind the words would hear it, too
    // A press that comes too early is dropped, not remembered, so the player has to press again.
    if (!window || !isRead || FrameTime::Unscaled() - begin < EventSystem::slowestDoubleTap) return;
    AudioController::TryPlaySound(AudioClipType::GenericClick);
    Finish();
  });
}
