/*
 * Brings the camera to an obstacle, then either just points at it or selects it and points at a
 * button of its panel. The step finishes when the obstacle is unselected or removed from the city,
 * and also when it has no view at the start; a panel without a button ends the whole tutorial
 * instead. AddRemoveObstacleStep chooses the target and queues such a step, or a plain tap step if
 * the target is no obstacle.
 */
#include "game/features/tutorials/steps/RemoveObstacleStep.h"

#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/ActionTooltip.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/IExplorer.h"
#include "game/features/tutorials/steps/TapSteps.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"

namespace {

using Player::City;

// The last one that has opened. In an expedition the neighbours have theirs, too.
ActionTooltip* TooltipOver(const Entity& entity) {
  auto all = UIController::Instance()->ActionTooltips().Object().FindAllInChildren<ActionTooltip>();
  auto found = std::ranges::find(all.rbegin(), all.rend(), &entity, &ActionTooltip::Entity);
  return found == all.rend() ? nullptr : *found;
}

}  // namespace

void RemoveObstacleStep::OnStartStep() {
  MapTutorialStep::OnStartStep();
  EntityBeh = entityBehaviourGetter();
  if (!EntityBeh) return Finish();
  if (auto* selectable = dynamic_cast<ISelectable*>(EntityBeh->InputHandler())) {
    selectable->OnUnSelected.On(Life(), [this] {
      if (!IsFinished()) Finish();
    });
  }
  City().OnEntityRemoved.On(Life(), [this, obstacle = EntityBeh->Entity](const Ref<Entity>& removed) {
    if (removed == obstacle && !IsFinished()) Finish();  // the character was on the way to it already
  });
  float height = EntityBeh->EntityView->Renderer().CullingBounds().height;
  Vector2 ground(MapUtils::MakePixelsFromIsometric(EntityBeh->Entity->IsometricData->Position()));
  // Aims at the middle of the picture, not its foot: a height of 101 adds int(50.5), which is 50,
  // to y. The 0.f counts as a given time, so ScrollTo doesn't fall back to its constant speed.
  ScrollTo(ground + Vector2(0, int(height / 2)), {this, &RemoveObstacleStep::OnArrival}, 0.f);
}

void RemoveObstacleStep::OnEndStep() {
  sight.reset();
  MapTutorialStep::OnEndStep();
}

void RemoveObstacleStep::OnArrival() {
  sight.emplace(*EntityBeh);  // a house may have been built before it
  // Without a getter the panel is wanted; only a getter that returns false leaves the obstacle
  // merely shown.
  if (showTooltipGetter && !showTooltipGetter()) {
    CreateHole().SetTo(*EntityBeh, 0, CanPass);
    hole->SkipByAnyClick(true, true);  // the mist leaves little of it to hit
    constexpr float belowWords = 100;  // the map's upper edge keeps the camera from bringing it to the middle
    if (AssitData && hole->Pointed().y > belowWords) AssitData->PositionType = AssistDataPosition::Bottom;
    if (auto* selectable = dynamic_cast<ISelectable*>(EntityBeh->InputHandler())) selectable->OnSelected.On(Life(), [this] { Finish(); });
  } else {
    // Has to come before the search for the panel, which must exist as soon as this call returns.
    MainController::Instance()->InputManager->SelectObject(dynamic_cast<ISelectable*>(EntityBeh->InputHandler()));
    auto* tooltip = TooltipOver(*EntityBeh->Entity);
    auto* button = tooltip ? tooltip->Object().FindInChildren<Button>() : nullptr;
    if (!button) return EndCurrentTutorial();
    UILock->UnlockChild(tooltip->Object());
    // Compares both heights on the canvas. With the panel at 200 and the obstacle at 260 the panel
    // hangs below it, and the hole's side turns to 180; at equal heights it stays 0.
    bool hangs =
        tooltip->Object().transform.Position().y < UIController::Instance()->MakeCanvasFromMap(Vector2(EntityBeh->Place().Position())).y;
    CreateHole().SetTo(button->Object(),
                       {.side = hangs ? 180.f : 0.f, .canPass = CanPass, .shakes = true, .below = EntityBeh.Get(), .tapsBelow = true});
  }
}

void RemoveObstacleStep::AddRemoveObstacleStep(std::vector<std::shared_ptr<TutorialStep>>& steps, Entity& wanted, bool showTooltip) {
  std::shared_ptr<TutorialStep> step;
  auto* nearer = showTooltip ? nullptr : IExplorer::Current().NextOnTheWayTo(wanted);  // what lies under clouds can't be seen
  Entity& entity = nearer ? *nearer : wanted;
  if (dynamic_cast<ObstacleEntity*>(&entity)) {
    // The obstacle may be gone before the step's turn comes. The view is then null and the step
    // just finishes, whereas the tap step below would end the tutorial.
    auto view = [obstacle = Ref(&entity)]() -> EntityBehaviour* { return obstacle ? obstacle->EntityBehaviour.Get() : nullptr; };
    step = std::make_shared<RemoveObstacleStep>(view, [showTooltip] { return showTooltip; });
  } else {
    step = std::make_shared<TStepToClickBuilding>([target = Ref(&entity)] { return target.Get(); });
  }
  if (!showTooltip) {
    step->AssitData = TutorialAssistData::Says("#MOBILE_EXPLORER_DIRECTION_HINT", AssistDataPosition::TopRight, HoleType::Arrow);
    step->AssitData->Portrait = IExplorer::Current().CharacterId();
  }
  steps.push_back(std::move(step));
}
