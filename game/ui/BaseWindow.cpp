/*
 * Leads a window through Opening, Opened, Closing and Closed, with an event at each step. Open and
 * Close begin a change; the animation's call finishes it, or the code does so at once if there is
 * no animator. The methods check the state first, so a late or repeated call does nothing.
 * SetState also has the manager refresh the background. InitOwnedWidgets, at the end, serves
 * windows made of widgets.
 */
#include "game/ui/BaseWindow.h"

#include "engine/base/Waits.h"
#include "engine/input/EventSystem.h"
#include "engine/input/Input.h"
#include "game/assets/AssetDestroyer.h"
#include "game/assets/AudioController.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/ui/Analytics.h"
#include "game/ui/ITutorials.h"
#include "game/ui/TooltipPanel.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

bool IsGameEnding() { return UIController::IsApplicationQuitting() || MainController::IsUnloading; }

}  // namespace

void BaseWindow::OnCreate() {
  canvasGroup = Object().Find<CanvasGroup>();
  animator = Object().Find<AnimationStates>();
  CheckAnimation();
  Input::OnBackKey().On(this, [this] {
    // Every window listens to the key from its creation, so only the current one may react.
    if (manager && manager->CurrentWindow() == this) TryClose();
  });
}

// Another one has taken its place before it was open, and with it its animation.
void BaseWindow::OnEnable() {
  if (animator && state == WindowState::Opening) animator->SetTrigger(TriggerOpen());
}

// Without its two calls a window would never have opened, or never have closed.
void BaseWindow::CheckAnimation() {
  if (!animator || !animator->Graph()) {
    animator = nullptr;
    return;
  }
  for (auto* call : {"OnAppeared", "OnCloseAnimationEvent"}) {
    if (animator->Graph()->Calls(call)) continue;
    Report::Error(fmt::format("window {}: its animation never calls {}", Name(), call));
    // With the animator dropped, Open and Close take their direct paths and the window works
    // without animation.
    animator->SetEnabled(false);
    animator = nullptr;
    return;
  }
}

void BaseWindow::SetState(WindowState to) {
  state = to;
  if (manager) manager->RefreshBackground();
}

Stream<Unit> BaseWindow::StartCloseObservable() {
  auto closing = StreamOf(this, &BaseWindow::OnStartClose);
  // Someone who subscribes during Closing has missed the event, so the stream starts with one for
  // him.
  return state == WindowState::Closing ? closing.StartWith({}) : closing;
}

void BaseWindow::Open(WindowManager& windowManager, const std::function<void(BaseWindow&)>& initAction) {
  manager = &windowManager;
  SetState(WindowState::Opening);
  OnStartOpen.Raise();
  if (initAction) initAction(*this);
  if (analyticsEnabled) Analytics::TrackWindow(Name(), true);
  AudioController::TryPlaySound(OpenSound);
  if (!animator) return Opened();

  Object().SetActive(true);
  if (canvasGroup) canvasGroup->SetAlpha(0);
  // Taps stay off until OnAppeared, so nothing can be pressed while the window is still coming in.
  SetBlocksRaycasts(false);
  animator->SetEnabled(true);
  animator->SetTrigger(TriggerOpen());
}

void BaseWindow::OnAppeared() {
  if (state != WindowState::Opening) return;
  SetBlocksRaycasts(true);
  Opened();
}

void BaseWindow::CheatFinishOpen() {
  if (!animator || state != WindowState::Opening) return;
  animator->JumpToEnd();
  OnAppeared();
}

void BaseWindow::Opened() {
  // A listener of OnOpened may destroy the window. The reference is then empty, and the members
  // must not be touched any more.
  Ref<BaseWindow> self = this;
  EventSystem::IgnoreNextTap();  // it would answer a question unread
  SetState(WindowState::Opened);
  OnOpened.Raise();
  if (self && std::exchange(closeOnOpened, false)) Close(false);
}

void BaseWindow::Close(bool tryCloseWithoutAnim) {
  // Only remembered here: Opened() carries it out with Close(false), so a wish to skip the
  // animation is lost on this way.
  if (state == WindowState::Opening) closeOnOpened = true;
  if (state != WindowState::Opened) return;
  PlayCloseSound();
  SetState(WindowState::Closing);
  if (!animator || tryCloseWithoutAnim) {
    WindowManager::RunReported([this] { OnStartClose.Raise(); });
    return CloseInternal();
  }
  SetBlocksRaycasts(false);
  // Triggered before the listeners run, so the closing is already under way whatever they do.
  animator->SetTrigger(TriggerClose());
  OnStartClose.Raise();
}

void BaseWindow::OnCloseAnimationEvent() {
  if (state != WindowState::Closing) return;
  SetBlocksRaycasts(true);
  CloseInternal();
}

void BaseWindow::CloseInternal() {
  if (state == WindowState::Closed) return;
  if (analyticsEnabled) Analytics::TrackWindow(Name(), false);
  SetState(WindowState::Closed);                      // first, so that nothing that happens now closes it once more
  WindowManager::RunReported([this] { OnClose(); });  // half closed it would stand over the game for ever
  tutorialLock.UnlockAll();
  AssetDestroyer::UnloadUnusedAssets();
  OnClosed.Raise();
}

void BaseWindow::OnDestroy() {
  // A window destroyed while open still tells its listeners that it closes. One already Closing or
  // Closed is left out, as is the end of the game, when there is nobody to tell.
  if (!IsOpeningOrOpened() || IsGameEnding()) return;
  state = WindowState::Closing;
  OnStartClose.Raise();
  CloseInternal();
}

// Limits only taps outside and the back key; a direct Close() doesn't ask here.
bool BaseWindow::CanClose() const { return CloseOnClickFree && !ITutorials::Current().IsActive() && state == WindowState::Opened; }

// A hint that lies over it goes first.
void BaseWindow::TryClose() {
  // CloseActive comes first because it acts as well as answers: one press removes the hint, and
  // only the next closes the window.
  if (!TooltipPanelController::Instance().CloseActive() && CanClose()) Close(false);
}

void BaseWindow::Init() {
  for (auto& button : Buttons) {
    if (button) button->OnClick.RemoveListeners();
  }
}

void BaseWindow::SetTutorial(IWindowStep& step, int, TutorialStepInfo) {
  Report::Error("tutorial not implemented " + Name());
  // Ending the tutorial keeps it from waiting for a step that this window can't show.
  step.EndCurrentTutorial();
}

void BaseWindow::UnSetTutorial(IWindowStep&, int, TutorialStepInfo) { tutorialLock.UnlockAll(); }

void BaseWindow::PlayCloseSound() { AudioController::TryPlaySound(CloseSound); }

void BaseWindow::SetCloseOnClickFreeDelayed(bool value) {
  if (IsOn()) Start(SetCloseOnClickFreeLater(value));  // a hint may go with its window
}

Routine BaseWindow::SetCloseOnClickFreeLater(bool value) {
  co_await Seconds(0.1);
  CloseOnClickFree = value;
}

void RefuseWindowData(const std::string& path, const BaseWindow& window, const std::type_info& wanted) {
  throw std::invalid_argument(fmt::format("window '{}': {} can't be cast to {}", path, NameOfType(typeid(window)), NameOfType(wanted)));
}

void InitOwnedWidgets(BaseWindow& window, IOwner& owner) {
  // Gathered before any Init runs, as an Init may change the tree. References to widgets destroyed
  // meanwhile turn empty and are skipped below.
  std::vector<Ref<Component>> widgets;
  for (auto* component : window.Object().FindAllInChildren<Component>()) {
    if (dynamic_cast<IOwnedWidget*>(component)) widgets.push_back(component);
  }
  for (auto& widget : widgets) {
    if (!widget) continue;
    try {
      dynamic_cast<IOwnedWidget*>(widget.Get())->Init(owner);
    } catch (...) {
      Report::Error(std::current_exception(), "path = " + widget->Object().PathInScene());
      // A widget that fails is removed alone; the others still get their Init.
      widget->Object().DestroyNow();
    }
  }
}
