/*
 * Drives craft requests through recipes that are bound to a season or to a promotion, and compares
 * the gem value of what a recipe makes with that of its parts. The first test changes the clock,
 * the tables and the player between otherwise equal requests, so its steps depend on their order;
 * the second one just reads the tables.
 */
#include "tests/practice/support/Bookkeeping.h"

using CraftTest = Bookkeeping;

TEST_F(CraftTest, SomeRecipesHaveTheirTime) {
  constexpr int lemonade = 8, plankInAHurry = 12, bet = 803;
  player.info.level = 20;
  player.inventory[104] = 2;
  player.entities = {{.sceneId = 7, .entityId = 30}, {.sceneId = 8, .entityId = 31}};
  auto make = [](int recipe, int sceneId) { return fmt::format(R"({{"id": {}, "sceneId": {}}})", recipe, sceneId); };
  // Written into the loaded record itself, which is where the requests below look the season up.
  auto& summer = const_cast<DbCraftData&>(tables.Craft(lemonade));  // no recipe in the tables has a season today
  summer.dateStartString = "2027-05-01 00:00:00Z";
  summer.dateFinishString = "2027-08-31 23:59:59Z";
  EXPECT_NE(Refused("Craft\\CraftItem", make(lemonade, 8)), "");
  Clock::Hold(*ParseConfigDate("2027-06-15 12:00:00Z"));
  EXPECT_EQ(Refused("Craft\\CraftItem", make(lemonade, 8)), "");
  EXPECT_NE(Refused("Craft\\CraftItem", make(plankInAHurry, 7)), "");
  player.promotions.all[bet].state = "started";
  EXPECT_EQ(Refused("Craft\\CraftItem", make(plankInAHurry, 7)), "");
}

TEST_F(CraftTest, WhatIsFinishedCostsNoFewerGemsThanItsParts) {
  // A thing that is no item, or has no gem price, counts as 0, so it can't raise the sum of the
  // parts.
  auto gems = [this](const DbResource& thing) {
    return thing.type == AwardType::item ? tables.Item(thing.itemId).cash.value_or(0) * thing.count : 0;
  };
  for (auto& recipe : tables.Of<DbCraft>().items) {
    int parts = 0;
    for (auto& part : recipe.items) parts += gems(part);
    EXPECT_GE(gems(*recipe.production), parts) << recipe.id;
  }
}
