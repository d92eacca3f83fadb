/*
 * Holds a tutorial until something has happened: a tap, a window, a loaded location, an animation,
 * a quest or a tooltip. Most steps here first look whether it has happened already and finish at
 * once, then wait for an event or look again by timer. Handlers hang on Life(), while timers are
 * stopped by hand in OnEndStep. If the awaited thing can't come, as with a quest that isn't
 * active, the tutorial ends instead of waiting on.
 */
#include "game/features/tutorials/steps/WaitingSteps.h"

#include "engine/input/EventSystem.h"
#include "engine/input/Input.h"
#include "game/base/MainController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/MapController.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/net/Network.h"
#include "game/net/NetworkController.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

void ClickToContinueStep::OnStartStep() {
  LockUI(false);
  SetBlockInput(true);
  waiting = TutorialController::Instance()->Start(AwaitTap());
}

// The tap that has led here doesn't count, nor does a second one right after it.
Routine ClickToContinueStep::AwaitTap() {
  Moment start = Clock::Now();
  double begin = FrameTime::Unscaled();
  // Only an automatic step runs out of time by itself.
  auto isOver = [&] { return isAutomatic && Clock::Now() - start >= std::chrono::duration<double>(continueAfterSeconds); };
  bool isPressed = false;
  while (!isOver()) {
    co_await NextFrame();
    // A press is remembered until its release, which may come frames later. If slowestDoubleTap
    // were 0.3, a press after 0.2 seconds would be dropped, while one after 0.4 would count and
    // the step would end on release.
    isPressed = isPressed || (Input::WasPressed() && FrameTime::Unscaled() - begin >= EventSystem::slowestDoubleTap);
    if (isPressed && Input::WasReleased() && canSkip) break;
  }
  Finish();
}

// The whole window is opened to taps, and the base version isn't called, so the window isn't asked
// to point at one element.
void CloseWindowStep::OnStartWindowStep() { UnlockChildren({&window->Object()}); }

WaitWindowOpen::WaitWindowOpen(std::string windowName)
    : windowName(std::move(windowName)),
      WAIT_TIMES(int(std::chrono::duration_cast<std::chrono::seconds>(Network::REQUEST_TIMEOUT).count()) * 10 + 100) {
  CanPass = false;
  blockAll = true;
}

void WaitWindowOpen::OnStartStep() {
  MapTutorialStep::OnStartStep();
  timer = MainController::Instance()->TimerManager().MakeTimer(std::chrono::milliseconds(STEP_SPAN_MS), true);
  timer->OnTimer.On(Life(), [this] { Look(); });
  // The timer is made before this first look, so that OnEndStep finds it to stop if the window is
  // already there.
  Look();
}

// A timer makes up for the time that the player was away, all in one frame. That isn't waiting. Nor does the window come late as long as
// the server hasn't answered yet: on a slow line several calls wait for each other.
void WaitWindowOpen::Look() {
  if (std::exchange(lookedAtFrame, FrameTime::Count()) == FrameTime::Count()) return;
  // A window that still waits in the queue is enough.
  if (Windows().IsWindowInQueueOrOpen(windowName)) return Finish();
  // Looks during a running request don't raise the count, but they don't reset it either. With a
  // limit of 400, the 401st idle look gives up.
  if (NetworkController::Instance()->IsIdle() && ++curIndex > WAIT_TIMES) AssertAndEnd("WaitWindowOpen wait too long");
}

void WaitWindowOpen::OnEndStep() {
  if (timer) timer->Stop();
  MapTutorialStep::OnEndStep();
}

void WaitLocationLoadStep::OnStartStep() {
  // The loading screen isn't covered by the usual lock here, so it gets its own one if taps may
  // not pass.
  if (!CanPass) {
    auto& screen = UIController::Instance()->LoadingScreen().Object();
    loaderLock = std::make_unique<TutorialLock>(screen, TutorialLock::Type::Interactable);
  }
  MapController::Instance()->Map->OnLocationLoaded.On(Life(),
                                                      [this](const std::string& id, bool isFriend) { OnLocationLoaded(id, isFriend); });
  if (!isFriendLocation) return;
  FriendProfileController::Instance()->OnFriendProfileLoaded.On(Life(), [this](int) { Finish(); });
}

// Waiting for the player's own map, any loaded location will do. Waiting for a friend's, the
// friend's location alone isn't enough, as the step finishes with the profile; but landing in a
// location that isn't a friend's means the visit has failed.
void WaitLocationLoadStep::OnLocationLoaded(const std::string&, bool isFriend) {
  if (!isFriendLocation) Finish();
  else if (!isFriend) EndCurrentTutorial();
}

void WaitAnimationEndStep::OnStartStep() {
  animator = animatorGetter();
  if (!animator) return Finish();
  LockUI(false);
  SetBlockInput(true);
  timer = Player::Timers().MakeTimer(std::chrono::milliseconds(500), true);
  timer->OnTimer.On(Life(), [this] { Look(); });
  Look();
}

void WaitAnimationEndStep::Look() {
  // Beyond 1 the animation has run through once. An animator that has vanished counts as done, or
  // the step would wait forever. As it looks every 500 ms, the end may be noticed up to half a
  // second late.
  if (!animator || animator->NormalizedTime() > 1) Finish();
}

void WaitAnimationEndStep::OnEndStep() {
  // There is no timer if the animator was missing from the start.
  if (timer) timer->Stop();
}

void WaitUseAvailableStep::OnStartStep() {
  auto* quest = QuestManager::Current()->FindActiveQuest(questId);
  // The index counts from zero, so with three exercises an index of 3 ends the tutorial.
  if (!quest || exerciseIndex >= int(quest->Exercises().size())) return EndCurrentTutorial();
  LockUI(true);
  auto& exercise = *quest->Exercises()[exerciseIndex];
  // The event tells only of later changes, so the present state has to be asked for first.
  if (exercise.CanRemove()) return Finish();
  exercise.OnCanRemove.On(Life(), [this](bool canRemove) {
    if (canRemove && !IsFinished()) Finish();
  });
}

void WaitQuestStateStep::OnStartStep() {
  auto* quest = QuestManager::Current()->FindActiveQuest(questId);
  if (!quest) return EndCurrentTutorial();
  quest->OnChanged.On(Life(), [this](QuestState now) {
    if (now == state && !IsFinished()) Finish();
  });
  // The quest may have reached the state before the step began, and then no change would come to
  // report it.
  if (quest->State() == state) Finish();
}

void WaitActionTooltipStep::OnStartStep() {
  LockUI(false);
  SetBlockInput(true);
  auto& panels = TooltipController::Instance()->ActionTooltipController->Actions;
  // A tooltip that is already open won't raise OnTooltipOpened again.
  if (panels.Tooltip()) return Finish();
  panels.OnTooltipOpened.On(Life(), [this](ActionTooltip*) {
    if (!IsFinished()) Finish();
  });
}

void RoutineStep::OnStartStep() {
  LockUI(true);
  SetBlockInput(true);
  waiting = TutorialController::Instance()->Start(Play());
}

// What it plays goes on if the step ends early.
Routine RoutineStep::Play() {
  Running played = TutorialController::Instance()->Start(routine());
  // The step finishes only when the routine has run to its end, so a routine that never returns
  // holds the tutorial here.
  co_await played;
  Finish();
}
