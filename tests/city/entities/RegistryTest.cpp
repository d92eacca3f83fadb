/*
 * Checks the registry of a city from loading to play: which states saved entities come back in,
 * what goes into the warehouse, how decor raises a house's bonus, and what helps, unlocks and
 * recipes lead to. Registry() is the player's own city, while one test loads a second controller
 * beside it. Where the server's word matters, the test puts a prepared answer in place with
 * server.Control before it acts. StateOf turns a state into a short text, so that a whole city can
 * be compared at a glance.
 */
#include <gmock/gmock.h>

#include "game/city/entities/states/BuildingState.h"
#include "game/config/CraftDB.h"
#include "game/config/CraftData.h"
#include "game/config/EntityData.h"
#include "game/profile/Player.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::IsSupersetOf;

class RegistryTest : public Town {
 protected:
  // Gives the name of the state, for a site the number of its BuildingStateType, and the rounded
  // seconds left if a timer runs. "Building1 25" is a site of type 1 with 25 seconds to go. The
  // digit is the value of the enumerator, so reordering that enum changes the expected texts.
  std::string StateOf(int sceneId) {
    auto* state = Find(sceneId).State();
    if (!state) return "none";
    std::string text(NameOf(state->StateType()));
    if (auto* site = dynamic_cast<BuildingState*>(state)) text += std::to_string(int(site->BuildingStateType()));
    auto* timer = dynamic_cast<TimerState*>(state);
    if (timer && timer->Timer()) {
      text += " " + std::to_string(std::chrono::round<std::chrono::seconds>(timer->Timer()->TimeLeft()).count());
    }
    return text;
  }
};

TEST_F(RegistryTest, EverythingGoesOnWhereItStood) {
  const std::pair<int, const char*> states[] = {{1, "Timer 40"},     {2, "Loot"},      {3, "Building0"},    {4, "Building0"},
                                                {5, "Building1 25"}, {6, "Building2"}, {7, "Building0 15"}, {8, "Timer 50"}};
  for (auto& [sceneId, state] : states) EXPECT_EQ(StateOf(sceneId), state) << sceneId;
  EXPECT_EQ(Find(4).Direction(), Direction::sw);
  EXPECT_EQ(Registry().Entities.Count(), 12u);  // one kind is unknown
  EXPECT_EQ(profile->sceneIDGenerator->GetNew(), 23);
  EXPECT_EQ(Registry().GetEntityCount(1, true, false), 2);
  EXPECT_EQ(Registry().CountEntitiesAtWarehouse(103), 1);
}

TEST_F(RegistryTest, AFriendsCityLeavesThePlayersAlone) {
  // This controller has its own entities but shares the profile's id generator. After the scene
  // ids 40 and 41 the next new one is 42, so the ids of both cities can't collide.
  EntityController city;
  city.Load(*Json::Parse(R"({
    "entities": [{"sceneId": 40, "entityId": 2, "x": 0, "y": 0, "location": ""}, {"sceneId": 41, "entityId": 106, "x": 5, "y": 0}],
    "notReadyBuildings": {"40": {"sceneId": 40, "currentBuildStep": 7, "buildTimeStep": 5}}
  })")
                 .As<Json::Object>(),
            true);
  EXPECT_EQ(profile->sceneIDGenerator->GetNew(), 42);
  EXPECT_EQ(Registry().Entities.TryGetEntityBySceneId(40), nullptr);
  auto& hall = dynamic_cast<BuildingEntity&>(*city.Entities.TryGetEntityBySceneId(40));
  // The saved step 7 is more than this hall has, so loading stops at its last one, number 2.
  EXPECT_EQ(hall.CurrentBuildStepNumber(), 2);
  Run(10);
  EXPECT_EQ(hall.CurrentBuildStepNumber(), 2);  // its owner's game goes on with it
}

TEST_F(RegistryTest, ANewTentDoesNotInheritTheEndOfOneThatIsGone) {
  // The variable is found by scene id, and an id can be used again. An entity read from saved data
  // takes the end over; one newly created with the same id must not.
  Player::Vars().SaveVar("decor_time_left_30", 1);
  // Takes the tent by value, so it is destroyed with the check and the first one is gone before
  // the second is created.
  auto hasEnd = [](std::unique_ptr<Entity> tent) { return dynamic_cast<DecorEntity&>(*tent).Timer() != nullptr; };
  EXPECT_TRUE(hasEnd(Entity::CreateEntity(*Json::Parse(R"({"sceneId": 30, "entityId": 106, "x": 9, "y": 9})").As<Json::Object>(), false)));
  EXPECT_FALSE(hasEnd(Entity::CreateEntity({.sceneId = 30}, 106)));
}

TEST_F(RegistryTest, WhatOverlapsGoesIntoTheWarehouse) {
  auto& tree = Find<DecorEntity>(11);
  tree.SetStored(false);
  // Two overlaps with different losers: the tree gives way to the house with scene id 2, but the
  // house with scene id 3 gives way to the hall.
  tree.IsometricData->SetPosition({4, 0});  // where a house stands
  auto& hall = Find(7);
  hall.IsometricData->SetPosition({8, 0});  // on a house, and not to be stored
  Registry().FixIntersectedEntities();
  EXPECT_TRUE(tree.Stored());
  EXPECT_FALSE(Find(2).Stored());
  EXPECT_FALSE(hall.Stored());
  EXPECT_TRUE(Find(3).Stored());
  Run(2);
  // One save for each of the two that went into the warehouse.
  EXPECT_THAT(TakeCalls(), testing::Contains("Entity\\SaveEntity").Times(2));
}

TEST_F(RegistryTest, AHouseIsAsRichAsTheDecorAroundIt) {
  auto& house = Find<SimpleEntity>(2);  // on the cells 3 and 4
  // Raises the event that ends a move, as if the player had just put the entity down. Nobody drags
  // anything here, so the test has to do it.
  auto apply = [](Entity& entity) { entity.IsometricData->OnMoveActionFinish.Raise(true, MoveEntityAction::Placing, nullptr); };
  auto plant = [&](int entityId, Vector2i cell) -> Entity& {
    auto& decor = Place(entityId, cell);
    apply(decor);
    return decor;
  };
  plant(103, {6, 2});
  EXPECT_EQ(house.TotalBonus(), 20);
  plant(103, {7, 0});  // three cells away
  EXPECT_EQ(house.TotalBonus(), 20);
  auto& statue = plant(104, {4, 7});
  auto& other = plant(104, {4, -4});
  plant(104, {4, 8});  // no house looks further than seven cells
  // The statue that stays is worth 300 (320 less 20). Two of that worth and the 20 would make 620,
  // but the house gets 500, so taking a statue away can't be a plain subtraction.
  EXPECT_EQ(house.TotalBonus(), 500);
  Registry().DestroyEntity(statue);
  EXPECT_EQ(house.TotalBonus(), 320);
  // Decor in the warehouse counts no more than decor that was destroyed.
  other.SetStored(true);
  EXPECT_EQ(house.TotalBonus(), 20);
  // A full recount must agree with the total that was kept up to date change by change.
  house.UpdateBonus();
  EXPECT_EQ(house.TotalBonus(), house.GetCurrentSimpleEntityBonus());
}

TEST_F(RegistryTest, RentIsCollectedAndComesAgain) {
  std::vector<std::string> heard;
  profile->eventManager->OnCollectFromHouse.On(this, [&](int) { heard.emplace_back("house"); });
  profile->eventManager->OnCollectFromBuilding.On(this, [&](int) { heard.emplace_back("building"); });
  Find<SimpleEntity>(2).Loot();
  Run(4);
  EXPECT_EQ(Money(), 1000 + 10);
  EXPECT_THAT(heard, ElementsAre("house", "building"));
  // Four seconds have passed, but only about two of the new minute: the rent begins again after
  // the collecting is done, not with the tap.
  EXPECT_EQ(StateOf(2), "Timer 58");
  Run(60);
  EXPECT_EQ(StateOf(2), "Loot");
}

TEST_F(RegistryTest, WhetherAFriendsHelpCollectsOrSavesTimeIsForTheServerToSay) {
  TellAll();
  int saved = 0;
  // Accepts help for several buildings in a row and then waits for the common answer. The batch
  // has one result for each help, in the order of the calls. The callback counts the helps that
  // saved time.
  auto accept = [&](std::initializer_list<int> sceneIds) {
    for (int sceneId : sceneIds) Find(sceneId).AcceptHelp("key", Callback<>(this, [&] { ++saved; }));
    Run(2.5);
  };
  server.Control(R"(answer {"response": {"batchResponse": [{}, {}, {}]}})");
  accept({4, 1, 2});
  // 40 - 32 - 2.5 seconds leave about five. The other two have no running timer to shorten, so
  // saved is 1.
  EXPECT_EQ(StateOf(1), "Timer 5");  // 40 less the 32 of a help
  EXPECT_EQ(StateOf(2), "Loot");
  EXPECT_EQ(saved, 1);
  // Now the results have an awards list, and even an empty one means that the building was
  // collected. The timers start anew instead of being shortened, and saved stays as it was.
  server.Control(
      R"(answer {"response": {"batchResponse": [{"awards": [{"type": "money", "count": 5}]}, {"awards": []}, {"awards": []}]}})");
  accept({1, 2, 8});
  EXPECT_EQ(StateOf(1), "Timer 59");
  EXPECT_EQ(StateOf(2), "Timer 59");
  EXPECT_EQ(StateOf(8), "Waiting");
  EXPECT_EQ(saved, 1);
  // The money is what the server awarded; the rent of 10 is not added on top.
  EXPECT_EQ(Money(), 1000 + 5);
  lines.clear();  // the server itself knows no friends who help
}

TEST_F(RegistryTest, ThanksForHelpCountOnceHoweverTheyAreShown) {
  TellAll();
  auto count = [&](AwardType type) { return profile->currencyManager->GetCurrencyCount(type); };
  int energy = count(AwardType::energy);
  server.Control(
      R"(answer {"response": {"batchResponse": [{"awards": [{"type": "energy", "count": 5}, {"type": "money", "count": 7}]}]}})");
  Find(1).Help(2001, false, true);
  Run(2.5);
  // The award must be added once, not by the answer and again by whatever shows it.
  EXPECT_EQ(count(AwardType::energy), energy + 5);
  EXPECT_EQ(Money(), 1000 + 7);
  lines.clear();  // the server itself doesn't know that building
}

TEST_F(RegistryTest, BuildingsAreUnlockedAndSitesSayWhatTheyNeed) {
  std::vector<int> unlocked;
  Registry().OnEntityUnlocked.On(this, [&](int id) { unlocked.push_back(id); });
  auto isUnlocked = [&](int id) { return Registry().IsEntityUnlocked(*DataBaseController::Instance().GetEntityData(id)); };
  EXPECT_TRUE(isUnlocked(3));  // paid for long ago
  EXPECT_FALSE(isUnlocked(4));
  // The experience is enough for kind 4. Kind 3 was open before and is not announced again, and
  // kind 5 stays locked, so one id is heard.
  profile->AddResource({AwardType::experience, 100});
  EXPECT_TRUE(isUnlocked(4));
  EXPECT_FALSE(isUnlocked(5));  // there is nothing yet that could become one
  EXPECT_THAT(unlocked, ElementsAre(4));

  // Two sites of the same kind, four cells apart so that they don't overlap. Their needs for item
  // 7 are merged into one entry of 6.
  for (int i = 0; i < 2; ++i) Place<BuildingEntity>(4, {20, 15 + 4 * i}).InitBuilding();
  EXPECT_THAT(ConsumersManager::MergeResources(Registry().NeededItems()), ElementsAre(ItemResource(7, 6)));
  // The needs are not sent at once; two seconds give the call time to leave.
  Run(2);
  EXPECT_THAT(lines, testing::Contains(R"(SaveNeedItems {"category":"entity","items":{"7":6}})"));
}

TEST_F(RegistryTest, RecipesAreFoundByWorkshopProductAndIngredient) {
  auto& db = DataBaseController::Instance();
  EXPECT_THAT(db.GetEntityCrafts(3), ElementsAre(db.GetCraftData(1), db.GetCraftData(2)));
  EXPECT_THAT(*db.craftDB->GetCraftByItemId(10), IsSupersetOf({db.GetCraftData(1), db.GetCraftData(2)}));
  // A product without a recipe gives null and not an empty list, so callers have to check before
  // they go through it.
  EXPECT_EQ(db.craftDB->GetCraftByItemId(9), nullptr);
  EXPECT_THAT(db.craftDB->GetIngredientsByEntityId(3), ElementsAre(7));
  EXPECT_FALSE(db.craftDB->IsCraftIngredient(10));
  EXPECT_TRUE(db.GetCraftData(1)->IsAvailable());
  EXPECT_TRUE(db.GetCraftData(2)->IsAvailable());
  EXPECT_FALSE(db.GetCraftData(3)->IsAvailable());  // its promotion doesn't run
  // The clock moves without a frame, so the recipe must compare its end with the current time
  // whenever it is asked.
  Clock::Move(std::chrono::hours(1));
  EXPECT_FALSE(db.GetCraftData(2)->IsAvailable());
}
