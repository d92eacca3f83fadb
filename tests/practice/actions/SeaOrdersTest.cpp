/*
 * Takes and sends back the captain's orders many times over and watches the eighth ones, which ask
 * for pearls and bring a rare thing. GiveQuest fills a slot, CompleteQuest or RemoveQuest empties
 * it, and the wait after that lets the slot take another order.
 */
#include "practice/actions/Tasks.h"
#include "tests/practice/support/Bookkeeping.h"

using SeaOrdersTest = Bookkeeping;

TEST_F(SeaOrdersTest, EachEighthOrderOfTheCaptainBringsTheNextRareThing) {
  constexpr int pearl = 121, rareThings[] = {122, 123, 124};
  player.info.level = 10;
  for (int order = 1; order <= 40; ++order) {
    Ask("SeaJourneys\\GiveQuest", R"({"slot_id": 0, "stage_id": 0, "quest_id": 0})");
    auto counted = Member<std::vector<int>>(Ask("SeaJourneys\\GetState", "{}"), "award_items_to_show");
    EXPECT_EQ(counted.size(), order % 8 == 0 ? 2 : 1) << order;
    player.inventory[pearl] = 10;
    // Orders 16, 24, 32 and 40 are taken and bring 122, 123, 124 and 122 again. Sending back the
    // eighth doesn't move the row on; if it did, 123 would come twice.
    bool isTaken = order % 8 == 0 && order > 8;  // the first one is sent back
    Ask(isTaken ? "SeaJourneys\\CompleteQuest" : "SeaJourneys\\RemoveQuest", R"({"slot_id": 0})");
    Wait(1200);
  }
  for (int thing : rareThings) EXPECT_EQ(player.inventory[thing], thing == rareThings[0] ? 2 : 1) << thing;
}

// Seven orders bring seven pearls, and the eighth asks for ten.
TEST_F(SeaOrdersTest, OneOrderAtATimeAsksForPearls) {
  player.info.level = 10;
  for (int order = 1; order <= 24; ++order) {
    bool waits = order > 8;  // the eighth, in the first place
    // From the ninth on the orders go to slot 1, as the pearl order still fills slot 0.
    Ask("SeaJourneys\\GiveQuest", fmt::format(R"({{"slot_id": {}, "stage_id": 0, "quest_id": 0}})", int(waits)));
    auto tasks = Books(player, tables).RunningTasks();
    // The comparison counts as 0 or 1, so 16 and 24 must not ask for pearls while the eighth is
    // open.
    EXPECT_EQ(std::ranges::count(tasks, 121, [](auto* task) { return task->parameters.itemId; }), order >= 8) << order;
    if (order != 8) Ask("SeaJourneys\\RemoveQuest", fmt::format(R"({{"slot_id": {}}})", int(waits)));
    Wait(1200);
  }
}
