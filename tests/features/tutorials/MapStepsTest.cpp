/*
 * Checks the tutorial steps that work on the city map: tapping houses, building, moving the
 * camera, pointing the way and travelling to other places. A large table runs many kinds of step
 * through the same short script and looks at how the step ended and whether input, camera and HUD
 * are free again. The other tests cover the arrow's direction, its lifetime, and the list of steps
 * a journey needs. They share one running game, so what a test changes in the map or the tables
 * has to be put back.
 */
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/ConfigsException.h"
#include "game/config/DataBaseController.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/IExplorer.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/steps/BuildingSteps.h"
#include "game/features/tutorials/steps/InterfaceSteps.h"
#include "game/features/tutorials/steps/LandSteps.h"
#include "game/features/tutorials/steps/MapTooltipSteps.h"
#include "game/features/tutorials/steps/RemoveObstacleStep.h"
#include "game/features/tutorials/steps/TapSteps.h"
#include "game/features/tutorials/steps/TravelSteps.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/HudBase.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/start/support/PlayedGame.h"

namespace {

TutorialController& Runner() { return *TutorialController::Instance(); }
using Player::City;
// Follows the pointer without a check, so the house has to exist. Cases about missing houses look
// them up themselves.
Entity& House(int sceneId) { return *City().Entities.TryGetEntityBySceneId(sceneId); }
void Interact(int sceneId) { Player::Events().Interact(&House(sceneId), false); }

class MapStepsTest : public PlayedGame {
 protected:
  MapStepsTest() {
    EXPECT_TRUE(RunUntil(IsLoaded));
    UIController::Instance()->WindowManager().CloseAllWindows();
    // The game may have begun a tutorial of its own, which would stand in the way of the scripts
    // below.
    Runner().EndCurrentTutorial();
    Pass(30);
  }
  static void Pass(int frames) {
    for (int i = 0; i < frames; ++i) Step();
  }
};

TEST_F(MapStepsTest, StepsEndAsTheyShallAndLeaveNothingBehind) {
  using Trigger = TStepToClickBuilding::TriggerType;
  auto clickOn = [](int sceneId, Trigger trigger) {
    return std::make_shared<TStepToClickBuilding>(MapEntityTutorialStep::WithSceneId(sceneId), Vector2i(), trigger);
  };
  // A missing id goes into the list as a null pointer, which is how the case with one missing
  // house comes about.
  auto houses = [](std::vector<int> ids) {
    return std::make_shared<StepToClickAnyEntity>([ids] {
      std::vector<Entity*> all;
      for (int id : ids) all.push_back(City().Entities.TryGetEntityBySceneId(id));
      return all;
    });
  };
  // Held by reference, so a case can change who waits while its step is running. The rows depend
  // on their order here: one puts 942 in the place of 930, and a later one empties the list.
  std::vector<int> waiting{930};
  auto whoeverWaits = [&waiting] {
    auto step = std::make_shared<StepToClickAnyEntity>([&waiting] {
      std::vector<Entity*> all;
      for (int id : waiting) all.push_back(&House(id));
      return all;
    });
    // Lets the step follow the list as it changes. After 930 is tapped and 942 has joined, it
    // still waits; once the list is empty, it finishes.
    step->othersMayJoin = true;
    return step;
  };
  auto nothing = [] {};
  auto tap = [](int id) { return [id] { Interact(id); }; };
  // Waits means that the step is still the current one, Finishes that the script has gone on to
  // the next, and Ends that the whole tutorial is over.
  enum Outcome { Waits, Finishes, Ends };
  struct Case {
    const char* name;
    std::shared_ptr<TutorialStep> step;
    std::function<void()> act;
    Outcome outcome;
  };
  // The steps of all rows are made before the first one runs, so nothing in a row's constructor
  // can rely on an earlier row's act. Of two houses a single tap isn't enough, and a repeated tap
  // on 930 does no harm before 942 completes the pair.
  for (auto& [name, step, act, outcome] : std::vector<Case>{
           {"a tap on the house", clickOn(930, Trigger::Click), tap(930), Finishes},
           {"a tap on another one", clickOn(930, Trigger::Click), tap(942), Waits},
           {"a tap where a change counts", clickOn(930, Trigger::StateChange), tap(930), Waits},
           {"a tap where none counts", clickOn(930, Trigger::AnyClick), tap(930), Waits},
           {"a house that isn't there", clickOn(99999, Trigger::Click), nothing, Ends},
           {"one of two houses", houses({930, 942}), tap(930), Waits},
           {"two houses", houses({930, 942}), [&] { Interact(930), Interact(930), Interact(942); }, Finishes},
           {"one house is missing", houses({930, 99999}), nothing, Ends},
           {"a house that joins", whoeverWaits(), [&] { Interact(930), waiting = {942}, Pass(2); }, Waits},
           {"no house waits any more", whoeverWaits(), [&] { waiting.clear(), Pass(2); }, Finishes},
           {"a site that is built already", std::make_shared<TStepBuild>(57), nothing, Finishes},
           {"a site", std::make_shared<TStepBuild>(1), nothing, Waits},
           {"nothing in hand", std::make_shared<TStepActionWithObject>([] { return &House(930); }, MoveActionTutorialType::accept), nothing,
            Finishes},
           {"no panel to speed up", std::make_shared<ClickSpeedUpStep>(MapEntityTutorialStep::WithSceneId(930)), nothing, Finishes},
           {"no panel of a pause", std::make_shared<CooldownSpeedUpStep>(MapEntityTutorialStep::WithSceneId(930)), nothing, Ends},
           {"an obstacle that is gone", std::make_shared<RemoveObstacleStep>([]() -> EntityBehaviour* { return nullptr; }), nothing,
            Finishes},
           {"land that is the player's", std::make_shared<UnlockExpansionStep>(161), nothing, Finishes},
           {"land to look at", std::make_shared<ClickLockedExpansionStep>(200),
            [] { MainController::Instance()->InputManager->OnAnyClick.Raise(); }, Finishes},
           {"nobody to lead to", std::make_shared<ShowEntityDirectionStep>([]() -> EntityBehaviour* { return nullptr; }), nothing,
            Finishes},
           {"a way of the camera", std::make_shared<MoveCameraStep>(Vector2i(40, 90)), [] { Pass(120); }, Finishes},
           {"and one that a window cuts short", std::make_shared<MoveCameraStep>(Vector2i(60, 70)),
            [] { MapController::Instance()->CameraBehaviour->Stop(); }, Finishes},
       }) {
    auto script = std::make_shared<BaseTutorial>();
    // A step that waits for a click marks the place behind the one under test. Without it, a step
    // that finishes would end the tutorial and look the same as one that breaks it off.
    auto& next = script->Step(std::make_shared<ClickToContinueStep>());
    // Put in front afterwards. The reference to the next step stays good, because the list holds
    // pointers and the step itself doesn't move.
    script->CurrentSteps().insert(script->CurrentSteps().begin(), step);
    Runner().StartTutorial(script);
    // Gives the step time to begin, and to end by itself where its house, site or panel isn't
    // there.
    Pass(2);
    act();
    // Whether the runner is active has to be asked first, since without a tutorial there is no
    // current step to compare.
    Outcome seen = !Runner().IsActive() ? Ends : Runner().CurrentStep() == &next ? Finishes : Waits;
    EXPECT_EQ(seen, outcome) << name;
    Runner().EndCurrentTutorial();
    Pass(2);
    // Whatever the outcome, input, camera, HUD and both houses must be usable again, or the player
    // would be stuck and the next row would start from a locked game.
    EXPECT_FALSE(MainController::Instance()->InputManager->BlockInput()) << name;
    EXPECT_TRUE(MapController::Instance()->CameraBehaviour->canDrag) << name;
    EXPECT_TRUE(CanvasGroup::IsInteractable(UIController::Instance()->Hud()->Object())) << name;
    for (int id : {930, 942}) EXPECT_TRUE(House(id).IsometricData->Enabled) << name;
  }
}

TEST_F(MapStepsTest, AnArrowPointsAlongTheWay) {
  // The way is in map cells and the arrow in degrees on the screen, so (1, -1) points right and
  // (0, -1) lies 45 degrees above it. Angles beyond 90 either way use the pictures of the right
  // side with the flag set. Other ways go to the nearest of the eight: (3, -4) is about 8 degrees
  // up and gives 0, while (1, -3) is about 27 and gives 45.
  for (auto& [way, arrow] : std::vector<std::pair<Vector2i, ShowEntityDirectionStep::Arrow>>{{{1, -1}, {0, "Right"}},
                                                                                             {{0, -1}, {45, "RightU"}},
                                                                                             {{-1, -1}, {90, "Up"}},
                                                                                             {{-1, 0}, {135, "RightU", true}},
                                                                                             {{-1, 1}, {180, "Right", true}},
                                                                                             {{1, 0}, {-45, "RightD"}},
                                                                                             {{1, 1}, {-90, "Down"}},
                                                                                             {{0, 1}, {-135, "RightD", true}},
                                                                                             {{3, -4}, {0, "Right"}},
                                                                                             {{1, -3}, {45, "RightU"}}}) {
    EXPECT_EQ(ShowEntityDirectionStep::ArrowFor(way), arrow) << way.x << ", " << way.y;
  }
}

// Stands in for the explorer with a body of its own on the map, so the map has to be loaded when
// one is made. It stays on one cell and names the neighbouring cell as the next, whatever house it
// is led to.
class Explorer : public IExplorer {
 public:
  SceneObject& body = MapController::Instance()->Map->Object().AddChild("explorer");
  SceneObject* Object() const override { return &body; }
  Vector2i Cell() const override { return {50, 90}; }
  Vector2i NextCellTo(const Entity&) const override { return {51, 90}; }
};

TEST_F(MapStepsTest, TheExplorersArrowStaysUntilTheTutorialIsOver) {
  Explorer explorer;
  IExplorer::current = &explorer;
  auto script = std::make_shared<BaseTutorial>();
  ShowEntityDirectionStep::AddShowEntityDirection(script->CurrentSteps(), House(930));
  Runner().StartTutorial(script);
  // The arrow comes with the steps before this one, so the check waits until the script asks for a
  // tap. The arrow must still be there then.
  EXPECT_TRUE(RunUntil([] { return Runner().CurrentStep() && Runner().CurrentStep()->IsTapToContinue(); }));
  EXPECT_TRUE(explorer.body.Child("arrow"));
  Runner().EndCurrentTutorial();
  Pass(2);
  EXPECT_FALSE(explorer.body.Child("arrow"));
  // The body is a child of the map and this class only refers to it, so it would stay there after
  // the test.
  explorer.body.Destroy();
}

// Knows a single regular expedition, whose id a test can set. While it is empty, no named place
// counts as one.
class Expeditions : public IExpeditions {
 public:
  std::string regular;
  bool IsRegularExpedition(const std::string& id) const override { return id == regular; }
};

TEST_F(MapStepsTest, JourneysDependOnWhereThePlayerIs) {
  DbLocation ship{.id = "ship", .isExpedition = true};
  auto& map = *MapController::Instance()->Map;
  const DbLocation* home = map.CurrentLocation;
  Expeditions expeditions;
  IExpeditions::current = &expeditions;
  // The tables are shared by the whole game, so the flag changed further down has to be set back
  // before the test ends.
  auto& valley = const_cast<DbLocation&>(DataBaseController::Instance().GetLocationData("valley"));

  // Asks for the steps from one place to another and turns them into words, so that a whole route
  // can be compared as one string. A place that needs no journey gives "stays", and one that can't
  // be reached gives "no way".
  auto way = [&](const DbLocation* from, const std::string& to) {
    map.CurrentLocation = from;
    TutorialLibraryHelper::Steps steps;
    std::string names;
    try {
      if (!TutorialLibraryHelper::AddTravelStepsIfNeeded(steps, to)) names = "stays";
    } catch (const ConfigsException& error) {
      names = "no way";
    }
    // Reached after the exception too, because it is caught above. The map must not keep pointing
    // at the ship, which lives only in this test.
    map.CurrentLocation = home;
    for (auto& step : steps) {
      // The arrow added to "map" tells a step that points at a place from a plain window step.
      if (dynamic_cast<HudTutorialStep*>(step.get())) names += "button ";
      else if (dynamic_cast<MapWindowStep*>(step.get())) names += step->AssitData->HoleType == HoleType::Arrow ? "map-> " : "map ";
      else if (dynamic_cast<TStepDelayed*>(step.get())) names += "load ";
      else if (dynamic_cast<WaitLocationLoadStep*>(step.get())) names += "wait";
    }
    return names;
  };
  EXPECT_EQ(way(home, "def"), "stays");
  // The route from home depends on whether the map window is among the assets: with it the player
  // goes by the button and the map, without it the place is loaded directly.
  bool hasMap = ResourcesManager::Instance()->IsAssetExist(HudBehaviour::MAP_WINDOW);
  EXPECT_EQ(way(home, "valley"), hasMap ? "button map wait" : "load wait");
  EXPECT_EQ(way(&ship, "def"), "button wait");
  EXPECT_EQ(way(&ship, "valley"), "load wait");
  // From here on the valley is an expedition, which the helper refuses unless it is a regular one.
  // Once it is, the route is the same from home and from the ship.
  valley.isExpedition = true;
  EXPECT_EQ(way(home, "valley"), "no way") << "nobody leads there";
  expeditions.regular = "valley";
  EXPECT_EQ(way(home, "valley"), "button map-> wait");
  EXPECT_EQ(way(&ship, "valley"), "button map-> wait");
  valley.isExpedition = false;
}

}  // namespace
