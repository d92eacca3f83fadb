/*
 * Decides when a tutorial may begin. StartTutorial either hands the script to StartFirstStep, puts
 * it into the queue or drops it, depending on CanStart and on what the caller allows.
 * StartTutorialAfterWindowsShown first waits for the windows and for the player's hand. CheckQueue
 * is the way out of the queue: Init ties it to the closing of the last window and to the end of a
 * move, and it starts at most one script per call. Init also makes the overlay that marks places,
 * so it has to run before SetHoleToMap.
 */
#include "game/features/tutorials/TutorialController.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/DebugController.h"
#include "game/base/Pref.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/TutorialAssistElement.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/JourneyScreen.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

Pref<bool> skipTutorial("SkipTutorial", false);  // for developers
Pref<bool> disableInTimeTutorialsAndCutscenes("DisableInTimeTutorialsAndCutscenes", false);

// Windows on their way out. Whoever starts a script from one may have closed it already.
std::vector<Ref<BaseWindow>> LeavingWindows() {
  std::vector<Ref<BaseWindow>> leaving;
  for (auto* window : UIController::Instance()->UI().Object().FindAllInChildren<BaseWindow>()) {
    if (window->State() == WindowState::Closing) leaving.emplace_back(window);
  }
  return leaving;
}

}  // namespace

// The plan is made before StartTutorial looks whether another script runs, so a maker is called
// even if its script is then dropped. The try covers both the making and the start.
void StartTutorialAtOnce(const std::function<std::shared_ptr<BaseTutorial>()>& plan) {
  try {
    TutorialController::Instance()->StartTutorial(plan());
  } catch (...) {
    Report::Error(std::current_exception());
  }
}

TutorialController::TutorialController() = default;

void TutorialController::OnCreate() {
  SingletonBehaviour::OnCreate();
  current = this;
}

void TutorialController::Init() {
  Windows().OnLastWindowClosed.On(this, &TutorialController::CheckQueue);
  auto& maps = *MapController::Instance();
  maps.EntityActionManager->EntityEndMoveObservable().On(
      this,
      [this](const EntityFinishMoveData& move) {
        auto* entity = move.EntityBehaviour ? move.EntityBehaviour->Entity.Get() : nullptr;
        // An entity that still has an action keeps the hand busy, so the queue is looked at only
        // when there is no entity or its action is None.
        if (!entity || entity->IsometricData->Action == MoveEntityAction::None) CheckQueue();
      },
      {}, [](std::exception_ptr error) { Report::Error(error); });
  maps.Map->OnLocationStartLoad.On(this, [this](const std::string&, bool isFriend) { OnLocationStartLoad(isFriend); });
  Player::Currencies().OnNotEnoughToBuy.On(this, &TutorialController::OnNotEnough);
  // A second call keeps the overlay it finds.
  if (hole) return;
  try {
    auto overlay = ResourcesManager::Instance()->InstantiateTemplate<Hole>(Hole::PATH_TEMPLATE, &UIController::Instance()->UI().Object());
    overlay->Init();
    // Stored only after its Init has succeeded, so that a half-made overlay never gets into the
    // field.
    hole = overlay;
  } catch (...) {  // the game can be played without
    Report::Error(std::current_exception());
  }
}

// What goes down with the session has neither been finished nor skipped, and nothing else begins there.
void TutorialController::Dispose() {
  // Nothing here sets this back, so CanStart stays false and CheckQueue starts no script any more.
  isDisposed = true;
  isActive = false;
  finished.End();
  assistVisibility.End();
}

// An empty script is dropped without a word. Waiting for windows comes before the test of
// CanStart, and that way ends in a call with canBeQueried set, whatever the caller passed here.
void TutorialController::StartTutorial(Tutorial tutor, bool canBeQueried, bool waitWindowClose) {
  if (!tutor || tutor->IsEmpty()) return;
  if (waitWindowClose) return StartTutorialAfterWindowsShown(std::move(tutor));
  if (!CanStart()) return canBeQueried ? QueueTutorial(std::move(tutor)) : void();

  currentTutorial = tutor;
  isActive = true;
  step = 0;
  // CloseAllWindows may call begin late, when this script has ended or another has taken its
  // place. Both callbacks below ask this first and then do nothing.
  auto isStill = [this, tutorial = Ref(tutor.get())] { return tutorial && currentTutorial.get() == tutorial.Get(); };
  auto begin = [this, isStill] {
    if (isStill()) StartFirstStep();
  };
  if (tutor->CloseWindowsAutomaticly) {
    // The list is taken before CloseAllWindows runs. A window that was already closing by then
    // doesn't count for this script, while one that closes later reaches OnWindowClosed.
    windowClosed = Windows().OnWindowClosed.On(this, [this, isStill, leaving = LeavingWindows()](BaseWindow* window) {
      if (isStill() && !std::ranges::count(leaving, window)) OnWindowClosed();
    });
    Windows().CloseAllWindows(begin);
  } else {
    begin();
  }
  RefreshNoTutorials();
}

// The next window may open before this hears that the last one has closed: a scene, which goes first. So does what the player has just won.
void TutorialController::StartTutorialAfterWindowsShown(Tutorial tutorial) {
  if (Windows().IsAnyWindowInQueueOrOpen()) {
    // Listens once and then begins the whole check anew, since another window may have come up by
    // then.
    Windows().LastWindowClosedObservable().First().On(this, [this, tutorial] { StartTutorialAfterWindowsShown(tutorial); });
    return;
  }
  // Remembers where the player was when the hand was waited for. If he was at home (false) and is
  // at a friend's (true) when it runs, the script goes to elsewhere instead of starting in the
  // wrong city. Windows are tested again because one may have opened during the wait, and if
  // another script has begun meanwhile, this one is queued rather than lost.
  auto start = [this, tutorial, wasVisiting = isVisiting] {
    if (isVisiting != wasVisiting) elsewhere.push_back(tutorial);  // a journey has closed the last window
    else if (Windows().IsAnyWindowInQueueOrOpen()) StartTutorialAfterWindowsShown(tutorial);
    else StartTutorial(tutorial, true);
  };
  EntityActionManager::WhenHandIsFree({this, start});
}

void TutorialController::StartBuildPlacedBuilding(int entityId, bool toQueue) {
  if (!BuildPlacedBuilding.make) return;
  auto tutorial = BuildPlacedBuilding.make(entityId);
  // Queueing only appends. Nothing begins until something calls CheckQueue again.
  if (toQueue) QueueTutorial(std::move(tutorial));
  else StartTutorial(std::move(tutorial), true);
}

void TutorialController::CheckQueue() {
  while (!queue.empty() && queue.front()->IsEmpty()) queue.pop_front();
  bool isQuiet =
      CanStart() && MapController::Instance()->EntityActionManager->EntityAction == MoveEntityAction::None && !Windows().IsAnyWindowOpen();
  if (!queue.empty() && isQuiet) {
    // A journey closes the last window, too, and would cut the next one short.
    if (JourneyScreen::IsUp) return EntityActionManager::WhenHandIsFree({this, &TutorialController::CheckQueue});
    // Taken out of the queue before it starts: a step may finish while it starts and lead back
    // here, and the same script would then still stand in front.
    auto next = std::move(queue.front());
    queue.pop_front();
    return StartTutorial(std::move(next));
  }
  // Also reached with scripts still waiting, if the game isn't quiet. Then noTutorials becomes
  // false, but the subject fires all the same.
  RefreshNoTutorials();
  lastTutorialClosedSubject.Next({});
}

bool TutorialController::IsThisNextWindow(const std::string& path) const {
  if (!currentTutorial) return false;
  auto& steps = currentTutorial->CurrentSteps();
  auto waits = [&](size_t index) { return index < steps.size() && steps[index]->AwaitsWindow(path); };
  // As step is the next index, the running one is step - 1. With three steps and step = 3, the
  // bounds check turns down index 3 and the last step, 2, is still asked. With step = 0 the second
  // test is left out, since 0 - 1 would wrap round in size_t.
  return step <= steps.size() && (waits(step) || (step > 0 && waits(step - 1)));
}

Stream<Unit> TutorialController::NoTutorialInQueueOrOpenObservable() const {
  // Whether to answer now or later is decided when someone subscribes, not when the stream is
  // fetched.
  return Stream<Unit>([self = Ref(this)](Observer<Unit> observer) {
    auto now = Stream<Unit>::From({Unit()});
    (self->IsAnyTutorOpenOrInQueue() ? self->lastTutorialClosedSubject.First() : now).Connect(observer);
  });
}

void TutorialController::SetHoleToMap(Vector2i target, Vector2i size) {
  hole->Deactivate();
  hole->PlaceForEntityShow->SetTo(target, size);
}

void TutorialController::DestroyCanvasHole() { hole->Deactivate(); }

void TutorialController::AlwaysSkipFirst(bool to) { skipTutorial.Set(to); }
void TutorialController::SetLessonsOff(bool to) { disableInTimeTutorialsAndCutscenes.Set(to); }
bool TutorialController::AreLessonsOff() {
  // Either switch is enough, so SetLessonsOff(false) doesn't bring the lessons back while the
  // debug setting is on.
  return disableInTimeTutorialsAndCutscenes || DebugController::Instance().DisableInTimeTutorialsAndCutscenes;
}

void TutorialController::SetFirstStartTutorialFinished(bool to) {
  firstStartTutorialFinished = to;
  // Setting it to false is silent, and setting it to true again raises the event again.
  if (to) OnStartTutorFinished.Raise();
}

Stream<Unit> TutorialController::StartTutorFinishedObservable() const {
  return Stream<Unit>([self = Ref(this)](Observer<Unit> observer) {
    auto now = Stream<Unit>::From({Unit()});
    auto* owner = const_cast<TutorialController*>(self.Get());
    (self->firstStartTutorialFinished ? now : StreamOf(owner, &TutorialController::OnStartTutorFinished).First()).Connect(observer);
  });
}

// Looks once per frame until the game is quiet and the price can be paid in the same frame. The
// price is taken by value because the routine goes on after the caller's argument may be gone.
Routine TutorialController::OfferFirstAgain(std::vector<Resource> price) {
  auto isQuiet = [] {
    return !Windows().IsAnyWindowInQueueOrOpen() && MapController::Instance()->EntityActionManager->EntityAction == MoveEntityAction::None;
  };
  while (!isQuiet() || !Player::Currencies().HaveResources(price)) co_await NextFrame();
  StartFirstStartTutorialIfNotFinished();
}

void TutorialController::StartFirstStartTutorialIfNotFinished() {
  if (firstStartTutorialFinished) return;
  // Without a script the first tutorial counts as finished, so that whoever waits for its end
  // isn't kept waiting.
  if (!FirstStart.make) return SetFirstStartTutorialFinished(true);
  if (!skipTutorial && !DebugController::Instance().SkipTutorial) return StartTutorialAfterWindowsShown(FirstStart.make());
  // Skipping has to tell the server itself, as no script runs that could do it.
  NetworkController::Instance()->Request().FinishTutorial();
  SetFirstStartTutorialFinished(true);
}
