#include "engine/input/EventSystem.h"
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
#include "game/features/tutorials/TutorialController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

// The last ones to go may be what is running right now.
template <class T>
void KeepUntilFrameEnds(std::shared_ptr<T>& leaving) {
  Retire(std::make_unique<std::shared_ptr<T>>(std::exchange(leaving, nullptr)));
}

// What the player has asked about one building may hide the one that the script shows him.
void CloseSigns() {
  if (auto tooltips = TooltipController::Instance()) {
    if (auto* sign = dynamic_cast<SmartActionTooltip*>(tooltips->ActionTooltipController->Tooltip())) sign->Close();
  }
  if (auto help = HelpTooltipManager::Current()) help->CloseQuestion();
}

}  // namespace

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
  EventSystem::IgnoreSecondTap();  // it would do what the next words, still unread, ask for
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

// A script that travels goes on where it arrives. What waits at home has nothing to show in a friend's city.
void TutorialController::OnLocationStartLoad(bool isFriend) {
  if (std::exchange(isVisiting, isFriend) != isFriend) std::swap(queue, elsewhere);
  if (!currentTutorial) return CheckQueue();
  auto& steps = currentTutorial->CurrentSteps();
  bool isTravelling = (currentStep && currentStep->SurvivesLocationLoad()) || (step < steps.size() && steps[step]->SurvivesLocationLoad());
  if (!isTravelling) EndCurrentTutorial();
}
