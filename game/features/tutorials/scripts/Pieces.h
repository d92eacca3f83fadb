/*
 * Offers short calls for common tutorial steps, so that a script can be written as a row of them;
 * the results go to the script's Step call, with Words as the optional text beside a step.
 */
#pragma once
#include "game/city/hud/DefHud.h"
#include "game/features/tutorials/steps/InterfaceSteps.h"
#include "game/features/tutorials/steps/TapSteps.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/features/tutorials/steps/WindowedTutorialStep.h"

// The steps that most scripts are made of. A tap beside the opening ends any of them.
struct Pieces {
  static std::shared_ptr<TStepToClickBuilding> Tap(Entity& entity);
  static std::shared_ptr<HudTutorialStep> OnHud(const char* way, EndCallbackType end = EndCallbackType::onWindowOpen);
  static std::shared_ptr<WindowedTutorialStep> InWindow(const std::string& path, int id, TutorialStepInfo info = TutorialStepInfo::none);
  // Wraps a call as a step, so that it waits for its turn, for instance until a trip planned
  // before it is over.
  static std::shared_ptr<TutorialStep> Do(std::function<void()> call) { return std::make_shared<TStepDelayed>(std::move(call)); }

  static std::shared_ptr<TutorialAssistData> Words(const char* key, AssistDataPosition position, HoleType hole = HoleType::Arrow,
                                                   std::string portrait = "");
};
