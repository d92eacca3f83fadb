/*
 * Asks tutorial scripts, in a played city, where they would send the player, and compares their
 * current steps as one line of text. Where an answer depends on the city, the tests change it
 * first, by storing buildings or moving entities to another location, and set this back
 * afterwards. The last test goes through the guide's topics instead and checks that asking neither
 * closes a window nor starts a tutorial. Begin runs once for the suite, while the constructor's
 * waiting is done anew for each test.
 */
#include "engine/base/TypeName.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/LocationsController.h"
#include "game/city/placement/Guide.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/EntityTutorEngine.h"
#include "game/features/tutorials/scripts/LandTutorials.h"
#include "game/features/tutorials/scripts/ProductionTutorials.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/features/tutorials/steps/InterfaceSteps.h"
#include "game/features/tutorials/steps/MapTooltipSteps.h"
#include "game/features/tutorials/steps/RemoveObstacleStep.h"
#include "game/features/tutorials/steps/TapSteps.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/features/tutorials/steps/WindowedTutorialStep.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/start/support/PlayedGame.h"

namespace {

class WaysTest : public PlayedGame {
 protected:
  static void SetUpTestSuite() { Begin("level12"); }
  WaysTest() {
    EXPECT_TRUE(RunUntil(IsLoaded));
    UIController::Instance()->WindowManager().CloseAllWindows();
    for (int i = 0; i < 60; ++i) Step();
  }

  // "tap 57" for a building, the last part of a window's path, and whatever else a step is.
  static std::string Say(BaseTutorial& script) {
    std::string all;
    for (auto& step : script.CurrentSteps()) {
      if (!all.empty()) all += ", ";
      // "Prefabs/UI/Windows/SettingsWindow/SettingsWindow" would be told as "SettingsWindow".
      // Without a slash rfind gives npos, npos + 1 wraps to 0, and the whole name stays.
      if (auto* window = dynamic_cast<WindowedTutorialStep*>(step.get()))
        all += window->WindowName.substr(window->WindowName.rfind('/') + 1);
      else all += NameOfType(typeid(*step));
    }
    // A script with no current steps gives an empty text, and that is how the cases below write
    // that it leads nowhere.
    return all;
  }
};

}  // namespace

// The grown city of level 12: what each question leads to.
TEST_F(WaysTest, EachQuestionHasItsBestAnswer) {
  auto item = [](int id) { return std::make_shared<ResourceTutorial>(ResourceType(AwardType::item, id), false); };
  auto currency = [](AwardType type) { return std::make_shared<ResourceTutorial>(Resource(type, 1)); };
  struct Case {
    const char* what;
    std::shared_ptr<BaseTutorial> script;
    std::string steps;
  };
  constexpr const char* tap = "TStepToClickBuilding";
  constexpr const char* shop = "TStepDelayed, ShopWindow";
  constexpr const char* warehouse = "HudTutorialStep, WarehouseWindow";
  // The steps are compared as one string, so their number and order count too: the mayor's house
  // must give a tap, a wait and another tap.
  for (auto& [what, script, steps] : std::vector<Case>{
           {"bricks come from the workshop", item(102), "TStepToClickBuilding, CraftWindow"},
           {"flowers from a shop", item(104), tap},
           {"what a factory is making", item(106), "TStepToClickBuilding, ClickSpeedUpStep"},
           {"what nobody knows", item(99999), ""},
           {"coins", currency(AwardType::money), tap},
           {"goods", currency(AwardType::material), tap},
           {"a shop that stands", std::make_shared<ShowBuildingTutorial>(57), tap},
           {"one more of them", std::make_shared<EntityShowTutorial>(57, false), shop},
           {"none that stands", std::make_shared<EntityShowTutorial>(25, true), ""},
           {"what has never been built", std::make_shared<EntityShowTutorial>(25), shop},
           {"what the mayor's house becomes", std::make_shared<ShowBuildingTutorial>(99),
            std::string(tap) + ", TStepBuildingWaitState, " + tap},
           {"trees", std::make_shared<BuildPlacedBuildingTutorial>(1010), shop},
           {"rent", std::make_shared<CollectFromHousesTutorial>(0), tap},
           {"land", std::make_shared<ShowManyExpansionsTutorial>(1), "UnlockExpansionStep"},
           {"wild land", std::make_shared<ObstacleTutorial>(), "RemoveObstacleStep"},
       }) {
    EXPECT_EQ(Say(*script), steps) << what;
  }

  // A site that has been put away isn't built a second time.
  auto& city = Player::City().Entities.Values();
  // Looks for a building that is still unfinished and isn't an upgrade of another. The cast gives
  // null for entities of other kinds, so it is tested before the pointer is used.
  auto site = std::ranges::find_if(city, [](Entity* one) {
    auto* building = dynamic_cast<BuildingEntity*>(one);
    return building && !building->IsBuildingFinished() && !building->Data->buildingData->upgradesFrom;
  });
  // Leaves the test if there is none, since the end iterator must not be dereferenced below.
  ASSERT_NE(site, city.end());
  (*site)->SetStored(true);
  EXPECT_EQ(Say(*std::make_shared<BuildPlacedBuildingTutorial>((*site)->Data->id)), warehouse);
  (*site)->SetStored(false);

  // Whatever is put away is found there.
  auto* florist = Player::City().GetEntityByEntityId(57, false);
  ASSERT_TRUE(florist);
  florist->SetStored(true);
  EXPECT_EQ(Say(*std::make_shared<ShowBuildingTutorial>(*florist)), warehouse);
  florist->SetStored(false);
}

// The valley sleeps under its veil until its station is built.
TEST_F(WaysTest, NobodyIsSentWhereHeCanDoNothingYet) {
  auto& locations = Player::Locations();
  locations.OnLocationOpened("valley");
  ASSERT_TRUE(locations.GetLocationModel("valley").LockObject());
  auto* bush = ObstacleTutorial::CreateSearchFilter().FindExisting();
  ASSERT_TRUE(bush);
  // All entities with the bush's id are moved, not only the one found: another still in "def"
  // could be found in its place.
  auto& all = Player::City().Entities.GetEntitiesById(bush->Data->id);
  for (auto* one : all) one->Location = "valley";
  EXPECT_EQ(Say(*std::make_shared<ObstacleTutorial>(bush->Data->decorData->id)), "");
  for (auto* one : all) one->Location = "def";

  // The lesson about a building that rests belongs to the place where he is.
  auto* resting = Player::City().GetEntityByEntityId(21, false);
  // The order matters: "valley" comes first and expects no step, "def" comes second and leaves the
  // building there when the loop ends.
  for (auto& [place, steps] : {std::pair("valley", ""), std::pair("def", "TStepToClickBuilding, ProductionWindow")}) {
    resting->Location = place;
    EXPECT_EQ(Say(*std::make_shared<ProductionWithHelpTutorial>(21, 1)), steps);
  }
}

TEST_F(WaysTest, AskingChangesNothing) {
  auto& windows = UIController::Instance()->WindowManager();
  windows.OpenWindowOnTop("Prefabs/UI/Windows/SettingsWindow/SettingsWindow");
  for (int i = 0; i < 60; ++i) Step();
  // Covers the topics only as long as their values run without a gap from 0 and SeaOrders is the
  // last; one added behind it would not be asked.
  for (int topic = 0; topic <= int(HelpTopic::SeaOrders); ++topic) {
    Guide::Way({.topic = HelpTopic(topic), .id = 57, .productionId = 1, .locationId = "def", .resource = Resource(AwardType::money, 1)});
  }
  EXPECT_TRUE(windows.IsWindowInQueueOrOpen("Prefabs/UI/Windows/SettingsWindow/SettingsWindow"));
  EXPECT_FALSE(TutorialController::Instance()->IsActive());
}
