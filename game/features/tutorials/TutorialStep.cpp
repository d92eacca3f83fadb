/*
 * Carries one step from Start through Finish to EndStep. Finish merely announces that the task is
 * done; EndStep releases the locks, the map input and the overlay. The optional running marks the
 * time between Start and EndStep and owns the subscriptions made through Life(). Start has to come
 * first, as it sets the hole that the other methods use.
 */
#include "game/features/tutorials/TutorialStep.h"

#include "engine/base/TypeName.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/ui/UIController.h"

void EndPart(const std::function<void()>& part) {
  try {
    part();
  } catch (...) {
    Report::Error(std::current_exception());
  }
}

void TutorialStep::Start(Hole& overlay) {
  hole = &overlay;
  // Made before OnStart, so that Life() already has an owner for whoever subscribes there.
  running.emplace();
  hole->SetHoleType(AssitData ? AssitData->HoleType : HoleType::Arrow);
  SetTooltipInteractable(false);
  OnStart.Raise();
  // A listener of OnStart may have ended the step. Starting it now would lock things that nobody
  // releases.
  if (running) OnStartStep();
}

void TutorialStep::Finish() {
  // Set before the event, so that listeners already see the step as finished.
  isFinished = true;
  try {
    OnFinished.Raise();
  } catch (...) {
    // Once the step has ended its locks are gone, so the error goes to the caller instead of
    // ending the tutorial.
    if (!running) throw;
    AssertAndEnd(std::current_exception());  // nobody else would unlock the game
  }
}

void TutorialStep::EndStep() {
  if (!running) return;
  // Comes first: it ends the subscriptions, and a nested EndStep from one of the parts below
  // returns at once.
  running.reset();
  EndPart([&] { endStepSubject.Next({}); });
  EndPart([&] { OnEndStep(); });
  UnlockUI();
  SetBlockInput(false);
  DeactivateHole();
  SetTooltipInteractable(true);
}

std::string TutorialStep::ToString() const { return NameOfType(typeid(*this)); }

void TutorialStep::EndCurrentTutorial() {
  if (auto tutorials = TutorialController::Instance()) tutorials->EndCurrentTutorial();
}

void TutorialStep::AssertAndEnd(const std::string& message) {
  Report::Error(message);
  EndCurrentTutorial();
}

void TutorialStep::AssertAndEnd(std::exception_ptr error) {
  Report::Error(error);
  EndCurrentTutorial();
}

Hole& TutorialStep::CreateHole() {
  hole->Reuse();
  return *hole;
}

void TutorialStep::DeactivateHole() { hole->Deactivate(); }

void TutorialStep::LockUI(bool lockVisual) {
  // A lock that exists stays as it is, even if lockVisual differs this time.
  if (UILock) return;
  auto type = lockVisual ? TutorialLock::Type::Interactable : TutorialLock::Type::Raycast;
  UILock = std::make_unique<TutorialLock>(UIController::Instance()->Canvas().Object(), type);
}

void TutorialStep::SetBlockInput(bool block) { MainController::Instance()->InputManager->SetBlockInput(block); }

void TutorialStep::SetTooltipInteractable(bool interactable) {
  auto& actions = TooltipController::Instance()->ActionTooltipController->Actions;
  auto type = actions.CurrentTooltipType();
  if (type != ActionTooltipType::PlaceRotate && type != ActionTooltipType::Place) return;
  actions.Tooltip()->Object().GetOrAdd<CanvasGroup>().SetInteractable(interactable);
}
