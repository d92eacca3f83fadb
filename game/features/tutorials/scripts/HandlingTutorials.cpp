/*
 * Teaches the player to handle the map and the interface: lifting and turning buildings, zooming,
 * moving the camera and pressing single buttons. Each constructor looks at the city, the quests or
 * the input mode and adds only the steps that make sense then. Where nothing fits, as with no
 * movable building or no open zoom task, the script stays without steps. Moving and turning share
 * AddLongPress, and turning goes on from there to the button in the tooltip.
 */
#include "game/features/tutorials/scripts/HandlingTutorials.h"

#include "engine/input/Input.h"
#include "game/base/MainController.h"
#include "game/city/entities/Entity.h"
#include "game/city/entities/EntitySearchEngine.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/placement/MapActionTooltip.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/quests/Quest.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/exercises/CityExercises.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/features/tutorials/steps/LandSteps.h"
#include "game/features/tutorials/steps/SettingsStep.h"

namespace {

using InTime = InTimeTutorialController;

constexpr int fortuneWheel = 376;

// The nearest one that can be lifted now, which may stand in another location. False if there is no such building, and then there is no
// lesson.
bool AddLongPress(BaseTutorial& script, bool EntityMapData::*canBe, const char* words) {
  EntitySearchEngine engine{.stored = false, .entityType = EntityType::Building, .nearest = true};
  // Two filters: this one asks whether the kind of building can be moved or turned at all, the
  // next whether this very building can be lifted and reached now.
  engine.dataCondition = [canBe](const EntityData& data) { return data.mapData.*canBe; };
  engine.entityCondition = [](const Entity& one) { return one.IsMovable() && TutorialLibraryHelper::CanBeReached(one); };
  auto* entity = engine.FindExisting();
  if (!entity) return false;
  // The travel steps must come before the long press, because the building may stand in another
  // location.
  TutorialLibraryHelper::AddTravelStepsIfNeeded(script.CurrentSteps(), *entity);
  Vector2i belowWords = entity->IsometricData->Position() + Vector2i(-3, -3);
  // The step keeps a Ref and asks it each time, so a building that has gone meanwhile gives null
  // and not a stale pointer.
  auto& hold = script.Step(std::make_shared<EntityLongClickTutorialStep>([entity = Ref(entity)] { return entity.Get(); }, belowWords),
                           Pieces::Words(words, AssistDataPosition::Top, HoleType::HandLongClick));
  hold.AssitData->SkipTutorialEnabled = true;  // a tap beside it leads nowhere
  return true;
}

// Serves as a getter for the turning lesson. Null as long as the open tooltip is of another kind
// or there is none.
SceneObject* TurnButton() {
  auto* panel = dynamic_cast<MapActionTooltip*>(TooltipController::Instance()->ActionTooltipController->Tooltip());
  return panel ? &panel->RotateButton().Object() : nullptr;
}

}  // namespace

MoveEntityTutorial::MoveEntityTutorial() { AddLongPress(*this, &EntityMapData::isMovable, "#MOBILE_TUTORIAL_HOLD_TO_MOVE"); }

RotateEntityTutorial::RotateEntityTutorial() {
  // Without a building to hold no tooltip would appear, and the wait below would never end.
  if (!AddLongPress(*this, &EntityMapData::isRotatable, "#MOBILE_TUTORIAL_HOLD_TO_TURN")) return;
  Step(std::make_shared<WaitActionTooltipStep>());
  // Holding the building leads into building mode, so this step has to be allowed there.
  Step(std::make_shared<HudTutorialStep>(TurnButton, 0.f)).isBuildingModeSupported = true;
}

// Of several quests the last one counts.
ZoomTutorial::ZoomTutorial() {
  SwitchZoom* task = nullptr;
  Quest* quest = nullptr;
  for (auto& running : QuestManager::Current()->ActiveQuests()) {
    for (auto& exercise : running->Exercises()) {
      auto* zoom = dynamic_cast<SwitchZoom*>(exercise.get());
      if (!zoom || zoom->IsFinished()) continue;
      task = zoom;
      quest = running.get();
      // Leaves only the inner loop: the first unfinished zoom task of a quest is taken, and a
      // later quest with one replaces it.
      break;
    }
  }
  if (!task) return;
  // Adds a step only for the direction still to be done. Someone who has zoomed in already is
  // asked just to zoom out.
  auto add = [&](bool isDone, bool upScale, const char* words) {
    if (isDone) return;
    auto hint = Pieces::Words(words, AssistDataPosition::Top);
    hint->SkipTutorialEnabled = true;  // who has neither two fingers free nor a wheel would never get out
    Step(std::make_shared<ZoomStep>(upScale, *task, *quest), hint);
  };
  // A hover position is there only with a pointing device, so it decides between the words about
  // the wheel and those about two fingers.
  bool hasMouse = Input::Hover().has_value();
  add(task->ZoomIn(), false, hasMouse ? "#EXERCISE_WHEEL_TO_ZOOM_HINT" : "#EXERCISE_PINCH_TO_ZOOM_HINT");
  add(task->ZoomOut(), true, hasMouse ? "#EXERCISE_WHEEL_OUT_TO_ZOOM_HINT" : "#EXERCISE_PINCH_OUT_TO_ZOOM_HINT");
}

CameraTutorial::CameraTutorial(Entity& entity) {
  // The camera may be sent off from an open window, which is to stay open.
  CloseWindowsAutomaticly = false;
  Step(std::make_shared<MoveCameraStep>(entity.IsometricData->Position()), TutorialAssistData::Film());
}

// The other constructor has added the camera step first, so the tooltip comes up when the building
// is in view. By then the building or its view may be gone, hence both checks.
CameraTutorial::CameraTutorial(Entity& entity, ActionTooltipType tooltipType) : CameraTutorial(entity) {
  Step(Pieces::Do([entity = Ref(&entity), tooltipType] {
    if (entity && entity->EntityBehaviour)
      TooltipController::Instance()->ActionTooltipController->CreateTooltip(tooltipType, *entity->EntityBehaviour);
  }));
}

SwitchMusicTutorial::SwitchMusicTutorial() {
  Step(Pieces::OnHud(HudBehaviour::SETTINGS_BUTTON_WAY));
  Step(std::make_shared<SettingsStep>(SettingsStep::Target::Music));
}

HUDButtonTutorial::HUDButtonTutorial(Button& button) { Step(std::make_shared<ClickUiStep>(&button)); }

// One step for each path, in the order given; an empty list makes a script without steps.
ButtonHudClickTutorial::ButtonHudClickTutorial(const std::vector<const char*>& paths) {
  for (auto* path : paths) Step(Pieces::OnHud(path));
}

ButtonHudClickTutorial::ButtonHudClickTutorial(std::function<SceneObject*()> getter, float angle) {
  Step(std::make_shared<HudTutorialStep>(std::move(getter), angle));
}

ShowFortuneWheelTutorial::ShowFortuneWheelTutorial() {
  auto& tap = Step(std::make_shared<TStepToClickBuilding>(fortuneWheel, Vector2i(-3, -3)));
  tap.CanPass = false;
  tap.AssitData = Pieces::Words("#MOBILE_TUTORIAL_FORTUNE_WHEEL_1", AssistDataPosition::Top);
  tap.AssitData->SkipTutorialEnabled = true;
}

// Whoever sees it again from the news hears nothing more.
ActivateHideWallsModeTutorial::ActivateHideWallsModeTutorial() {
  // Hiding walls belongs to building mode, so the way there is shown first, unless the player is
  // in it already.
  if (MainController::Instance()->InputManager->InputMode() != InputMode::Building)
    Step(Pieces::OnHud(HudBehaviour::EDIT_MODE_BUTTON, EndCallbackType::individually));
  auto& walls = Step(std::make_shared<HudTutorialStep>(HudBehaviour::HIDE_WALLS_MODE_WAY));
  // The button is pressed while building mode is on, and the step has to work there.
  walls.isBuildingModeSupported = true;
  if (!InTime::IsCompleted(InTime::ACTIVATE_HIDE_WALLS_MODE))
    walls.AssitData = Pieces::Words("#MOBILE_HIDDEN_WALLS_TUTOR", AssistDataPosition::Top);
}
