/*
 * Tests the shop in a newcomer's city: which state a card is in, how a page is sorted, when money
 * is taken and what a hint says about where items come from. ShopEntries::StateOf carries the
 * first two tests. The buying test compares money and counts with what it read at its start, and
 * uses Run to let each action finish.
 */
#include "game/city/placement/EntityActionManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/HintTextFactory.h"
#include "game/features/shop/ShopEntries.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "tests/city/views/support/LoadedCity.h"

namespace {

constexpr int cottage = 1, villa = 5;

struct ShopTest : LoadedCity {
  static void SetUpTestSuite() { Load("newcomer"); }

  static const EntityData& Of(int id) { return *DataBaseController::Instance().GetEntityData(id); }
  static int Money() { return Player::Currencies().GetCurrencyCount(AwardType::money); }
  static int Count(int id) { return Player::City().GetEntityCount(id, false, false); }
};

TEST_F(ShopTest, WhatCanBeBoughtStandsFirst) {
  EXPECT_EQ(ShopEntries::StateOf(Of(cottage)), ShopEntryState::ForSale);
  EXPECT_EQ(ShopEntries::StateOf(Of(villa)), ShopEntryState::Locked);
  auto houses = ShopEntries::OfPage(ShopPage::houses);
  // Calling front() on an empty list is undefined, so the test stops here if the page has nothing.
  ASSERT_FALSE(houses.empty());
  EXPECT_EQ(houses.front(), &Of(cottage));
  EXPECT_TRUE(std::ranges::is_partitioned(houses, [](auto* one) { return ShopEntries::StateOf(*one) == ShopEntryState::ForSale; }));
}

TEST_F(ShopTest, TheFirstObstacleDecidesWhatACardSays) {
  using enum ShopEntryState;
  using Obstacle = std::function<void(EntityData&)>;
  Obstacle early = [](auto& kind) { kind.unlockData.level = 99; };
  Obstacle lonely = [](auto& kind) { kind.unlockData.needPopulation = 100'000; };
  Obstacle withoutTheOther = [](auto& kind) { kind.unlockData.needBuilding = villa; };
  Obstacle unique = [](auto& kind) { kind.shopData->unique = true; };
  Obstacle crowded = [](auto& kind) { kind.buildingData->populationIncrease = 100'000; };
  Obstacle elsewhere = [](auto& kind) { kind.mapData.locations = {"valley"}; };
  Obstacle atLimit = [](auto& kind) { kind.buildingCountLimit = 1; };
  Obstacle withoutLand = [](auto& kind) { kind.buildingData->needExpansionsPerHouse = 99; };
  // Rows with several obstacles put the one that should win next to weaker ones. Together they
  // give the order Locked, Owned, NoRoom, NotHere, AtLimit, NoLand. The lonely kind, for instance,
  // is unique as well and still says Locked.
  for (auto& [obstacles, state] : std::vector<std::pair<std::vector<Obstacle>, ShopEntryState>>{
           {{}, ForSale},
           {{early}, Locked},
           {{lonely, unique}, Locked},
           {{withoutTheOther, crowded}, Locked},
           {{unique, crowded, elsewhere}, Owned},
           {{crowded, elsewhere, atLimit}, NoRoom},
           {{elsewhere, atLimit, withoutLand}, NotHere},
           {{atLimit, withoutLand}, AtLimit},
           {{withoutLand}, NoLand},
       }) {
    // The copy needs shopData and buildingData of its own. If they were shared, the unique set by
    // one row would turn the later NoRoom row into Owned.
    EntityData kind = Of(cottage);
    for (auto& obstacle : obstacles) obstacle(kind);
    EXPECT_EQ(ShopEntries::StateOf(kind), state);
  }
}

TEST_F(ShopTest, AHouseIsPaidForWhenItIsSetDown) {
  int money = Money(), houses = Count(cottage);
  // A reference, so it follows the selection as it changes through both halves of the test.
  auto& inHand = MapController::Instance()->EntityActionManager->SelectedEntity;
  Places().PlaceEntityFromShop(Of(cottage));
  ASSERT_TRUE(inHand);
  inHand->Entity->IsometricData->CancelAction();
  Run(1);
  EXPECT_FALSE(inHand);
  EXPECT_EQ(Count(cottage), houses);
  EXPECT_EQ(Money(), money);

  Places().PlaceEntityFromShop(Of(cottage));
  inHand->Entity->IsometricData->ApplyAction();
  Run(1);
  EXPECT_FALSE(inHand);
  EXPECT_EQ(Count(cottage), houses + 1);
  // The money was read before the cancelled try, so that try must have cost nothing either. Only
  // the first price is compared.
  EXPECT_EQ(Money(), money - Of(cottage).shopData->price.front().count);
}

TEST_F(ShopTest, AHintTellsWhereThingsComeFrom) {
  constexpr int plank = 101, toolbox = 113, fountain = 10901;
  EXPECT_EQ(HintTextFactory::GetCollectItemsHint(plank), "Plank? Look here: Workshop, Sawmill (Plank, Load of timber).");
  EXPECT_EQ(HintTextFactory::GetCollectItemsHint(toolbox), "Toolbox? Look here: Workshop.");
  EXPECT_EQ(HintTextFactory::GetCollectItemsHint(fountain), "Nobody makes this yet: Fountain");
}

TEST_F(ShopTest, NobodyPaysForWhatANewLevelHasUnlocked) {
  constexpr int cinema = 22;
  std::optional<PayResult> answer;
  Player::City().TryToUnlockEntityByCash(cinema, Callback<PayResult>::OfValues([&](PayResult result) { answer = result; }));
  Run(1);
  // The question is still open here. The level gained below settles the matter, and the question
  // must then end as Cancelled instead of staying unanswered.
  EXPECT_FALSE(answer);
  Player::Level().AddExperience(10'000);
  Run(1);
  EXPECT_EQ(answer, PayResult::Cancelled);
}

}  // namespace
