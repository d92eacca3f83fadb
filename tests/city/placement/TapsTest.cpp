/*
 * Touches a loaded city with an artificial finger and compares what comes of it. A tap or a long
 * press goes in through StatesCity's input helpers, and the test then reads the result either
 * through Outcome, which looks at the UI and the entity's state, or from the story that a
 * recording director writes. The city lives on between tests, so whatever a test swaps in, such as
 * entity data, directors or planted trees, has to be taken out again before its locals are
 * destroyed.
 */
#include "engine/scene/World.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/Population.h"
#include "game/city/entities/states/DemolishingState.h"
#include "game/city/entities/states/DisasteringState.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/IPlacementActions.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityView.h"
#include "game/config/Localization.h"
#include "game/net/NetworkRequest.h"
#include "game/profile/Energy.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/city/placement/support/StatesCity.h"

namespace {

// A disaster that can be fought at once: Deactivate calls back with true before it returns, so no
// answer has to be waited for. ProgressBarTime of two seconds leaves the fight still running when
// the next tap comes.
class Fire : public IDisaster {
 public:
  DisasterType Type() const override { return DisasterType::fire; }
  int Id() const override { return 0; }
  Duration ProgressBarTime() const override { return std::chrono::seconds(2); }
  void Deactivate(Callback<bool> onAnswer) override { onAnswer(true); }
  void RunOut() override {}
};

// Writes down the calls it gets in the order they come, each followed by a space. A reason appears
// as its enum number, so the expected strings change if UnselectReason is renumbered.
class Director : public ISelectDirector {
 public:
  // Static, so a test can read it after the director itself has been moved into the map. It
  // gathers the calls of every Director, Leader included, and a new director doesn't empty it.
  static inline std::string story;

  void OnSelected(Entity&) override { story += "selected "; }
  void OnUnselected(Entity&, UnselectReason reason) override { story += fmt::format("unselected({}) ", int(reason)); }
  void Demolish(Entity&) override { story += "demolish "; }
};

class TapsTest : public StatesCity {
 protected:
  // What the last tap has opened, or what the entity does now.
  static std::string Outcome(const Entity& entity) {
    // The order matters: a window hides a tooltip from this answer, a tooltip hides a message, and
    // only when none of them is there does the entity's own state count. So whatever an earlier
    // tap left open would be reported for the next one, which is why the table test calls Clear
    // after each row.
    auto& ui = *UIController::Instance();
    if (auto* window = ui.WindowManager().CurrentWindow()) return window->Kind().name;
    if (auto* tooltip = ui.ActionTooltips().Object().FindInChildren<AnimatedTooltip>()) return tooltip->Object().name;
    auto messages = World::FindAll<SimpleMessage>();
    if (!messages.empty()) return messages.front()->Object().FindInChildren<Label>()->GetText();
    auto* preparing = dynamic_cast<PreparingState*>(entity.State());
    if (!preparing) return "nothing";
    using enum PreparingType;
    auto type = preparing->PreparingType();
    // Preparing types other than these three come out as "prepares", so a new type doesn't break
    // the helper but can't be told apart either.
    return type == Looting ? "collects" : type == Building ? "builds" : type == Resolving ? "fights the fire" : "prepares";
  }

  static std::unique_ptr<Entity> Plant(Vector2i cell) {
    constexpr int wildTree = 1102;
    auto tree = Make(wildTree, cell);
    Places().ShowEntity(*tree, true);
    // The collider comes with the view, which may not be there in the first frame. TapAt
    // dereferences it, so the tree is handed out only after this wait.
    EXPECT_TRUE(RunUntil([&] { return tree->EntityBehaviour->EntityView->Collider(); }));
    return tree;
  }
  static void TapAt(Entity& tree, Vector2 aside = Vector2(0)) {
    // The camera jumps in zero time, and the Step comes before the map point is turned into a
    // screen point, so both agree on where the tree is. The offset is added after that, in screen
    // units.
    Maps().CameraBehaviour->ScrollCameraTo(tree.IsometricData->Position(), 0);
    Step();
    Tap(OnScreen(tree.EntityBehaviour->EntityView->Collider()->Bounds().Center()) + aside);
  }

  static void Clear() {
    UIController::Instance()->WindowManager().CloseAllWindows();
    if (auto* open = TooltipController::Instance()->ActionTooltipController->Tooltip()) open->Close();
    MapInput().OnBuildingModeOff();
    MessageController::Instance()->PlayCloseAllMessages();
    // Gives what was closed above the time to disappear, or Outcome could still find it after the
    // next tap.
    Run(2);
  }
};

TEST_F(TapsTest, ATapDoesTheOneRightThingForTheState) {
  struct Case {
    int sceneId;
    std::string outcome;
    std::function<void(Entity&)> before;
  };
  // The same ready house is tapped twice, first with no energy and then with 20. The first tap
  // must leave it ready, or the second couldn't collect.
  auto noEnergy = [](Entity&) { Energy::SetEnergyCount(0); };
  auto energy = [](Entity&) { Energy::SetEnergyCount(20); };
  auto& workshop = *Find(WaitingWorkshop).Entity;
  auto* unlocked = workshop.Data;
  // Copies are changed instead of the entity's own data, and the pointers to the originals are
  // kept for putting back.
  EntityData locked = *unlocked;
  locked.mapData.isLocked = true;
  auto* usual = Find(ClickSite).Entity->Data;
  EntityData landmark = *usual;
  landmark.buildingData->isMapObject = true;
  // One inhabitant more than the city has, so the landmark is just out of reach.
  landmark.unlockData.needPopulation = Population::Current()->Count() + 1;
  // The rows depend on their order. ClickSite gets its usual data back in the row after the
  // landmark, before it starts to build, and WaitingWorkshop has to show its CraftWindow before
  // the last row locks it and takes its state away.
  for (auto& [sceneId, outcome, before] : std::vector<Case>{
           {ReadyHouse, "EnergyWindow", noEnergy},
           {ReadyHouse, "collects", energy},
           {EarningHouse, "speedup"},
           {WaitingShop, "chargetooltip"},
           {ClickSite, "UnlockMapObjectWindow", [&](Entity& entity) { entity.Data = &landmark; }},
           {ClickSite, "builds", [&](Entity& entity) { entity.Data = usual; }},
           {PriceSite, "BuildWithResourcesWindow"},
           {TimeSite, "nothing"},
           {QuestSite, "QuestsWindow"},
           {CoolingSite, "cooldownspeedup"},
           {WaitingFactory, "ProductionWindow"},
           {WaitingWorkshop, "CraftWindow"},
           {HouseWithoutRoad, "noroad"},
           {CitySign, "StickerbookWindow"},
           {Beacon, "beacontooltip"},
           {WaitingWorkshop, Localization::Loc("#MOBILE_COMING_SOON"),
            [&](Entity& entity) { entity.Data = &locked, entity.SetState(nullptr); }},
       }) {
    auto& entity = *Find(sceneId).Entity;
    if (before) before(entity);
    Tap(sceneId);
    EXPECT_EQ(Outcome(entity), outcome) << sceneId;
    Clear();
  }
  // The locked copy is a local, so the entity must not point to it after the test ends.
  workshop.Data = unlocked;
}

TEST_F(TapsTest, AnObstacleStaysChosenUntilATapElsewhere) {
  // The map owns its director through a unique_ptr, so the usual one is kept here and moved back
  // at the end.
  auto usual = std::exchange(Maps().Map->SelectObstacleDirector, std::make_unique<Director>());
  auto tree = Plant({56, 84}), cleared = Plant({59, 84});
  cleared->SetState(std::make_unique<DemolishingState>());
  TapAt(*tree);
  TapAt(*tree, {0, 150});
  TapAt(*tree);
  TapAt(*cleared);
  TapAt(*tree);
  // Five taps are told here. The first selects, the one 150 aside unselects with reason 1, and the
  // third selects again. The fourth hits the tree that is already being demolished and adds
  // nothing, so the first tree stays chosen and the fifth tap gives unselected(2) and demolish.
  EXPECT_EQ(Director::story, "selected unselected(1) selected unselected(2) demolish ");
  EXPECT_THROW(MapInput().UnselectObject(UnselectReason::SelectOther), std::invalid_argument);
  // The views go while their trees still exist, since the unique_ptrs release the trees at the end
  // of the test.
  for (auto* one : {tree.get(), cleared.get()}) one->DestroyView();
  Maps().Map->SelectObstacleDirector = std::move(usual);
  Step();
}

// The first tap brings its price into sight, and takes the tree away from under the finger.
TEST_F(TapsTest, TheSecondTapMeansTheSameTree) {
  // Records the selection like its base and then scrolls the camera to the chosen tree, which
  // moves the tree on the screen between the two taps.
  struct Leader : Director {
    void OnSelected(Entity& chosen) override {
      Director::OnSelected(chosen);
      Maps().CameraBehaviour->ConstSpeedScrollCameraTo(chosen.IsometricData->Position());
    }
  };
  Director::story.clear();
  auto usual = std::exchange(Maps().Map->SelectObstacleDirector, std::make_unique<Leader>());
  auto tree = Plant({56, 84});
  Vector2 place = tree->EntityBehaviour->EntityView->Collider()->Bounds().Center();
  // Starts 200 map units to the side of the tree, so that the scroll has some way to go.
  Maps().CameraBehaviour->SetLocalPosition(place + Vector2(200, 0));
  Step();
  // Worked out once, before the first tap, and used for both. By the second tap the tree has left
  // this point of the screen, yet the tap still has to count for it.
  Vector2 finger = OnScreen(place);
  Tap(finger);
  Run(1);
  Tap(finger);
  EXPECT_EQ(Director::story, "selected unselected(2) demolish ");
  tree->DestroyView();
  Maps().Map->SelectObstacleDirector = std::move(usual);
  Step();
}

TEST_F(TapsTest, APriceThatIsNoLongerSeenIsToldAgain) {
  auto tree = Plant({56, 84});
  TapAt(*tree);
  // Another entity starts to move and the action is cancelled, which takes the tree's price away
  // without a tap on the tree.
  Find(Flowerbed).Entity->IsometricData->StartMoving();
  Actions().CancelCurrentAction();
  Run(0.5);
  TapAt(*tree);
  // No state means the second tap was taken as a first one. Had the old choice still held, the
  // tree would be demolishing now.
  EXPECT_FALSE(tree->State()) << "it is being cleared already";
  Clear();
  tree->DestroyView();
  Step();
}

// Whoever holds an entity for long, or taps it while arranging the city, lifts it or hears that it stays.
TEST_F(TapsTest, WhatCantBeMovedSaysSo) {
  LookAt(CitySign);
  // 0.6 seconds are 36 frames, against 6 for a Tap, and that makes it a hold.
  Press(OnScreen(Find(CitySign).Entity->IsometricData->GetBounds().Center()), 0.6);
  EXPECT_EQ(Outcome(*Find(CitySign).Entity), Localization::Loc("#CANT_MOVE"));
  Clear();
  MapInput().OnBuildingModeOn();
  Tap(CitySign);
  EXPECT_EQ(Outcome(*Find(CitySign).Entity), Localization::Loc("#CANT_MOVE"));
  EXPECT_FALSE(Actions().SelectedEntity);
  Tap(EarningHouse);
  EXPECT_EQ(Actions().SelectedEntity.Get(), &Find(EarningHouse));
  MapInput().OnBuildingModeOff();
  EXPECT_FALSE(Actions().SelectedEntity) << "it goes back with the end of edit mode";
  Clear();
}

TEST_F(TapsTest, AFireIsFoughtBeforeAnythingElse) {
  Fire fire;
  auto& house = dynamic_cast<BuildingEntity&>(*Find(HouseWithoutRoad).Entity);
  // This house answers a tap with the noroad tooltip when nothing burns, so the result shows that
  // the fire comes first. An hour is far longer than the test, so the fire can't run out by
  // itself.
  house.SetBurning(Clock::Now() + std::chrono::hours(1), fire);
  Tap(HouseWithoutRoad);
  EXPECT_EQ(Outcome(house), "fights the fire");
  Tap(HouseWithoutRoad);
  EXPECT_EQ(Outcome(house), "fights the fire") << "until it is out, taps do nothing";
}

}  // namespace
