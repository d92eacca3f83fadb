/*
 * Checks that CatchUp fits saved quests to today's tables.
 */
#include "tests/practice/support/Bookkeeping.h"

using QuestsTest = Bookkeeping;

TEST_F(QuestsTest, WhatHasBegunGoesOnByTheTablesOfToday) {
  // The first has no exercises saved, the second has 12 things collected but no time limit, and
  // the third is in no table.
  player.quests.active = {{.id = 3019}, {.id = 3028, .exercises = {{.collected = 12}, {}}}, {.id = 99999}};
  Books(player, tables).CatchUp();
  EXPECT_EQ(Refused("Quest\\UnitCostExercise", R"({"quest_id": 3019, "exercise_id": 1, "unit_cost": 1})"), "") << "a task more";
  EXPECT_TRUE(player.quests.active[1].expires) << "by now it has to be done in time";
  EXPECT_EQ(Refused("Quest\\CompleteQuest", R"({"quest_id": 3028})"), "") << "it asks for less";
}
