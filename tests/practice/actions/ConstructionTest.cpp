/*
 * Follows a house from its purchase through its building steps to its rent, and checks that works
 * which the tables no longer know can still be ended. Prices, steps and times are read from the
 * tables, so the expected numbers change with them.
 */
#include "game/rules/DecorBonus.h"
#include "tests/practice/support/Bookkeeping.h"

using ConstructionTest = Bookkeeping;

TEST_F(ConstructionTest, AHouseIsBoughtBuiltAndPaysRent) {
  int price = tables.Entity(1).priceResources.front().count, steps = tables.Entity(1).buildingSteps;
  Ask("Entity\\BuyEntity", cottage);
  EXPECT_EQ(player.info.money, 1000 - price);
  // None of the steps is done yet; each one costs a point of energy below.
  EXPECT_NE(Refused("Building\\FinishBuilding", R"({"sceneId": 7})"), "");

  int energy = player.info.energies.basic.energy;
  for (int step = 0; step < steps; ++step) Ask("Building\\BuildBuilding", R"({"sceneId": 7, "isCooldownCompletion": false})");
  Ask("Building\\FinishBuilding", R"({"sceneId": 7})");
  EXPECT_EQ(player.info.energies.basic.energy, energy - steps);

  EXPECT_NE(Refused("Building\\ClickBuilding", R"({"sceneId": 7, "bonus": 0})"), "");
  Wait(tables.Entity(1).productionTime);
  int money = player.info.money, rent = tables.Entity(1).productionItems.front().count;
  constexpr int fountain = 1040;
  player.entities.push_back({.sceneId = 8, .entityId = fountain, .x = 54, .y = 94});
  int bonus = tables.Entity(fountain).surroundBonus->percent;
  // The game names the bonus itself. One percent more than the fountain gives is refused, and the
  // exact number raises the rent.
  EXPECT_NE(Refused("Building\\ClickBuilding", fmt::format(R"({{"sceneId": 7, "bonus": {}}})", bonus + 1)), "");
  auto answer = Ask("Building\\ClickBuilding", fmt::format(R"({{"sceneId": 7, "bonus": {}}})", bonus));
  EXPECT_EQ(player.info.money, money + DecorBonus::Raise(rent, bonus));
  EXPECT_EQ(answer.Find("awards")->As<Json::Array>()->size(), tables.Entity(1).productionItems.size());
}

TEST_F(ConstructionTest, WhatWasBegunGoesOnByTheTablesOfToday) {
  player.entities = {{.sceneId = 7, .entityId = 1}, {.sceneId = 8, .entityId = 30}, {.sceneId = 9, .entityId = 600}};
  // Step 99 lies beyond the last one in the tables, so catching up must finish the house.
  player.notReadyBuildings[7] = {.sceneId = 7, .currentBuildStep = 99};
  player.craft[8] = {{.productionId = 99999}};
  player.productions[9] = {.productionId = 99999};
  Books(player, tables).CatchUp();
  EXPECT_TRUE(player.readyBuildings.contains(7)) << "it has fewer steps";
  EXPECT_EQ(Refused("Craft\\CraftAward", R"({"sceneId": 8, "slotIndex": 0})"), "") << "nobody makes that any more";
  EXPECT_EQ(Refused("Building\\ClickBuilding", R"({"sceneId": 9})"), "") << "nor that";
}
