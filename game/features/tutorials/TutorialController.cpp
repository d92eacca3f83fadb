#include "game/features/tutorials/TutorialController.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/DebugController.h"
#include "game/base/Pref.h"
#include "game/city/entities/Entity.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/ContinuousPlacing.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/social/HelpTooltip.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/TutorialAssistElement.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

Pref<bool> skipTutorial("SkipTutorial", false);  // for developers
Pref<bool> disableInTimeTutorialsAndCutscenes("DisableInTimeTutorialsAndCutscenes", false);

WindowManager& Windows() { return UIController::Instance()->WindowManager(); }

// The last ones to go may be what is running right now.
template <class T>
void KeepUntilFrameEnds(std::shared_ptr<T>& leaving) {
  Retire(std::make_unique<std::shared_ptr<T>>(std::exchange(leaving, nullptr)));
}

}  // namespace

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
        if (!entity || entity->IsometricData->Action == MoveEntityAction::None) CheckQueue();
      },
      {}, [](std::exception_ptr error) { Report::Error(error); });
  maps.Map->OnLocationStartLoad.On(this, [this](const std::string&, bool) { OnLocationStartLoad(); });
  Player::Currencies().OnNotEnoughToBuy.On(this, &TutorialController::OnNotEnough);
  if (hole) return;
  try {
    auto overlay = ResourcesManager::Instance()->InstantiateTemplate<Hole>(Hole::PATH_TEMPLATE, &UIController::Instance()->UI().Object());
    overlay->Init();
    hole = overlay;
  } catch (...) {  // the game can be played without
    Report::Error(std::current_exception());
  }
}

// What the player has asked about one building may hide the one that the script shows him.
static void CloseSigns() {
  if (auto tooltips = TooltipController::Instance()) {
    if (auto* sign = dynamic_cast<SmartActionTooltip*>(tooltips->ActionTooltipController->Tooltip())) sign->Close();
  }
  if (auto help = HelpTooltipManager::Current()) help->CloseQuestion();
}

// What goes down with the session has neither been finished nor skipped.
void TutorialController::Dispose() {
  isActive = false;
  finished.End();
  assistVisibility.End();
}

// ---- Which script comes

void TutorialController::StartTutorial(Tutorial tutor, bool canBeQueried, bool waitWindowClose) {
  if (!tutor || tutor->IsEmpty()) return;
  if (waitWindowClose) return StartTutorialAfterWindowsShown(std::move(tutor));
  if (!CanStart()) return canBeQueried ? QueueTutorial(std::move(tutor)) : void();

  currentTutorial = tutor;
  isActive = true;
  step = 0;
  auto isStill = [this, tutorial = Ref(tutor.get())] { return tutorial && currentTutorial.get() == tutorial.Get(); };
  auto begin = [this, isStill] {
    if (isStill()) StartFirstStep();
  };
  if (tutor->CloseWindowsAutomaticly) {
    windowClosed = Windows().OnWindowClosed.On(this, [this, isStill](BaseWindow*) {
      if (isStill()) OnWindowClosed();
    });
    Windows().CloseAllWindows(begin);
  } else {
    begin();
  }
  RefreshNoTutorials();
}

// The next window may open before this hears that the last one has closed: a scene, which goes first.
void TutorialController::StartTutorialAfterWindowsShown(Tutorial tutorial) {
  if (!Windows().IsAnyWindowInQueueOrOpen()) return StartTutorial(std::move(tutorial), true);
  Windows().LastWindowClosedObservable().First().On(this, [this, tutorial] { StartTutorialAfterWindowsShown(tutorial); });
}

void TutorialController::StartBuildPlacedBuilding(int entityId, bool toQueue) {
  if (!BuildPlacedBuilding.make) return;
  auto tutorial = BuildPlacedBuilding.make(entityId);
  if (toQueue) QueueTutorial(std::move(tutorial));
  else StartTutorial(std::move(tutorial), true);
}

void TutorialController::CheckQueue() {
  while (!queue.empty() && queue.front()->IsEmpty()) queue.pop_front();
  bool isQuiet =
      CanStart() && MapController::Instance()->EntityActionManager->EntityAction == MoveEntityAction::None && !Windows().IsAnyWindowOpen();
  if (!queue.empty() && isQuiet) {
    auto next = std::move(queue.front());
    queue.pop_front();
    return StartTutorial(std::move(next));
  }
  RefreshNoTutorials();
  lastTutorialClosedSubject.Next({});
}

// ---- From step to step

// A row that the player is laying would be in the way. Whoever is told of a beginning or an end may end the script, and with that begin
// the next one.
void TutorialController::StartFirstStep() {
  auto starting = currentTutorial;
  auto& maps = *MapController::Instance();
  auto& actions = *maps.EntityActionManager;
  Entity* held = actions.SelectedEntity ? actions.SelectedEntity->Entity.Get() : nullptr;
  bool laysRow = held && held->IsometricData->Action == MoveEntityAction::ContinuousPlacingCore;
  if (laysRow && !maps.ContinuousPlacing->IsBuilding()) actions.CancelCurrentAction();
  CloseSigns();
  OnStartTutorial.Raise();
  if (currentTutorial != starting) return;
  Play([&] { starting->OnStart(); });
  if (currentTutorial == starting) ActivateStep();
}

// The player must not be caught in a script that fails.
void TutorialController::Play(const std::function<void()>& part) {
  auto playing = std::pair(currentTutorial, currentStep);
  try {
    part();
  } catch (...) {
    auto error = std::current_exception();
    if (playing == std::pair(currentTutorial, currentStep)) EndCurrentTutorial();
    Report::Error(error);
  }
}

void TutorialController::ActivateStep() {
  if (!currentTutorial) return;
  auto playing = currentTutorial;
  auto& steps = playing->CurrentSteps();
  if (step >= steps.size()) return EndCurrentTutorial();
  auto next = steps[step];
  if (next->AssitData != oldAssistData) DestroyAssist();
  if (currentStep) {
    currentStep->EndStep();
    if (currentTutorial != playing) return;
    assistVisibility.End();
    KeepUntilFrameEnds(currentStep);
  }
  currentStep = next;
  oldAssistData = next->AssitData;
  ++step;
  AwaitStart();
}

void TutorialController::AwaitStart() {
  auto start = [this, awaited = currentStep.get(), event = currentStep->StartEvent](const auto&...) {
    stepStart.End();
    if (currentStep.get() == awaited && awaited->StartEvent == event) StartCurrentStep();
  };
  switch (currentStep->StartEvent) {
    case TutorialStartEvent::Immediately: return StartCurrentStep();
    case TutorialStartEvent::OnScreenModeChanged: stepStart = Player::Events().OnFullscreenChanged.On(this, start); return;
    case TutorialStartEvent::OnLocationLoaded: stepStart = MapController::Instance()->Map->OnLocationLoaded.On(this, start); return;
    case TutorialStartEvent::OnFriendCityLoaded:
      stepStart = FriendProfileController::Instance()->OnFriendProfileLoaded.On(this, start);
      return;
  }
}

void TutorialController::StartCurrentStep() {
  auto started = currentStep;
  auto isStill = [this, step = started.get()] { return currentStep.get() == step; };
  finished = started->OnFinished.On(this, [this, isStill] {
    if (!isStill()) return;
    finished.End();
    ActivateStep();
  });
  started->OnCancelled.On(this, [this, isStill] {
    if (isStill()) EndCurrentTutorial();
  });
  assistVisibility = started->OnUserAssistVisibilityChanged.On(this, [this](bool show) {
    if (currentAssistElement) currentAssistElement->Show(show);
  });
  Play([&] {
    started->Start(*hole);
    if (isStill()) ShowAssist();
  });
}

void TutorialController::ShowAssist() {
  auto& data = currentStep->AssitData;
  if (!currentAssistElement && data && data->AssistDataType != AssistDataType::HoleOnly) {
    currentAssistElement = &TutorialAssistElement::Create(data);
  }
  if (currentAssistElement) currentAssistElement->ShowTapToContinue(currentStep->IsTapToContinue());
}

void TutorialController::FinishCurrentStep() {
  if (currentStep) currentStep->Finish();
}

void TutorialController::OnWindowClosed() {
  if (currentStep && currentStep->EndCallbackType != EndCallbackType::individually) currentStep->Finish();
}

void TutorialController::DestroyAssist() {
  if (!currentAssistElement) return;
  currentAssistElement->Dispose();
  std::exchange(currentAssistElement, nullptr)->Object().Destroy();
}

// ---- The end

void TutorialController::EndCurrentTutorial(bool skip) {
  if (!isActive) return;
  Tutorial ending = currentTutorial;
  finished.End();
  stepStart.End();
  if (currentStep) currentStep->EndStep();
  if (currentTutorial != ending) return;
  assistVisibility.End();
  if (skip) EndPart([&] { ending->Skip(); });
  isActive = false;
  windowClosed.End();
  if (hole) hole->Deactivate();
  DestroyAssist();
  if (!Windows().IsAnyWindowOpen()) Windows().TryOpenNextWindow(true);
  UIController::Instance()->Canvas().Object().GetOrAdd<CanvasGroup>().SetBlocksRaycasts(true);
  EndPart([&] { ending->End(); });
  KeepUntilFrameEnds(currentTutorial);
  KeepUntilFrameEnds(currentStep);
  oldAssistData = nullptr;
  EndPart([&] { OnTutorialFinished.Raise(); });
  CheckQueue();
  if (!currentTutorial) OnInactive.Raise();
}

// The window that says what is missing would wait for the end of the script, and the script for the money.
void TutorialController::OnNotEnough(const std::vector<Resource>& price) {
  if (!currentTutorial) return;
  currentTutorial->unpaid = price;
  EndCurrentTutorial();
}

// A script that travels goes on where it arrives.
void TutorialController::OnLocationStartLoad() {
  if (!currentTutorial) return;
  auto& steps = currentTutorial->CurrentSteps();
  bool isTravelling = (currentStep && currentStep->SurvivesLocationLoad()) || (step < steps.size() && steps[step]->SurvivesLocationLoad());
  if (!isTravelling) EndCurrentTutorial();
}

// ---- What others ask

bool TutorialController::IsThisNextWindow(const std::string& path) const {
  if (!currentTutorial) return false;
  auto& steps = currentTutorial->CurrentSteps();
  auto waits = [&](size_t index) { return index < steps.size() && steps[index]->AwaitsWindow(path); };
  return step <= steps.size() && (waits(step) || (step > 0 && waits(step - 1)));
}

Stream<Unit> TutorialController::NoTutorialInQueueOrOpenObservable() const {
  return Stream<Unit>([self = Ref(this)](Observer<Unit> observer) {
    auto pass = [observer](const Unit& = {}) {
      observer.Hear({});
      observer.Finish();
    };
    if (!self->IsAnyTutorOpenOrInQueue()) return pass();
    self->lastTutorialClosedSubject.First().On(self.Get(), pass);
  });
}

void TutorialController::SetHoleToMap(Vector2i target, Vector2i size) {
  hole->Deactivate();
  hole->PlaceForEntityShow->SetTo(target, size);
}

void TutorialController::DestroyCanvasHole() { hole->Deactivate(); }

// ---- The first one

void TutorialController::AlwaysSkipFirst(bool to) { skipTutorial.Set(to); }
void TutorialController::SetLessonsOff(bool to) { disableInTimeTutorialsAndCutscenes.Set(to); }
bool TutorialController::AreLessonsOff() {
  return disableInTimeTutorialsAndCutscenes || DebugController::Instance().DisableInTimeTutorialsAndCutscenes;
}

void TutorialController::SetFirstStartTutorialFinished(bool to) {
  firstStartTutorialFinished = to;
  if (to) OnStartTutorFinished.Raise();
}

Stream<Unit> TutorialController::StartTutorFinishedObservable() const {
  return Stream<Unit>([self = Ref(this)](Observer<Unit> observer) {
    auto pass = [observer] {
      observer.Hear({});
      observer.Finish();
    };
    if (self->firstStartTutorialFinished) return pass();
    auto* owner = const_cast<TutorialController*>(self.Get());
    StreamOf(owner, &TutorialController::OnStartTutorFinished).First().On(owner, pass);
  });
}

Routine TutorialController::OfferFirstAgain(std::vector<Resource> price) {
  auto isQuiet = [] {
    return !Windows().IsAnyWindowInQueueOrOpen() && MapController::Instance()->EntityActionManager->EntityAction == MoveEntityAction::None;
  };
  while (!isQuiet() || !Player::Currencies().HaveResources(price)) co_await NextFrame();
  StartFirstStartTutorialIfNotFinished();
}

void TutorialController::StartFirstStartTutorialIfNotFinished() {
  if (firstStartTutorialFinished) return;
  if (!FirstStart.make) return SetFirstStartTutorialFinished(true);
  if (!skipTutorial && !DebugController::Instance().SkipTutorial) return StartTutorialAfterWindowsShown(FirstStart.make());
  NetworkController::Instance()->Request().FinishTutorial();
  SetFirstStartTutorialFinished(true);
}
