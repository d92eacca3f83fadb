/*
 * Checks what FlushTimer takes for skipping a wait. For a workshop the price offered tells which
 * of its products is meant, even one that became ready moments ago; for the pause between building
 * steps the player's level decides whether it may cost nothing.
 */
#include "tests/practice/support/Bookkeeping.h"

using SpeedUpTest = Bookkeeping;

// The player's own clock is a moment behind, and he may think the price over.
TEST_F(SpeedUpTest, AWorkshopIsPaidForAlsoIfItHasJustBecomeReady) {
  Ask("Entity\\BuyEntity", cottage);
  auto skip = [](int cash) { return fmt::format(R"({{"type": "craft", "sceneId": 7, "cash": {}, "free_tutor": false}})", cash); };
  int64_t now = Clock::Now().time_since_epoch() / std::chrono::seconds(1);
  int later = tables.SpeedUpCost(SpeedUpCostType::craft, 3600);
  // One product was ready two seconds ago, the other needs an hour more.
  player.craft[7] = {{.endTime = now - 2}, {.endTime = now + 3600}};
  // One gem is the price for the first, so it is taken, and the second must not become ready for
  // it.
  Ask("FlushTimer", skip(1));
  EXPECT_EQ(player.craft[7][1].endTime, now + 3600);
  Ask("FlushTimer", skip(later));
  EXPECT_EQ(player.craft[7][1].endTime, now);
  EXPECT_EQ(player.info.cash, 20 - 1 - later);
  // By now both have been ready for longer than a late payment is accepted.
  Wait(Books::longestWait + 20);
  EXPECT_NE(Refused("FlushTimer", skip(1)), "");
}

TEST_F(SpeedUpTest, APauseIsFreeAsLongAsTheNewLevelIsOnItsWay) {
  constexpr int postOffice = 15, levelWithPrices = 5;
  player.entities = {{.sceneId = 7, .entityId = postOffice}};
  for (auto [level, reason] : {std::pair(levelWithPrices, ""), std::pair(levelWithPrices + 1, "that is too little for it")}) {
    player.info.level = level;
    // Set anew for each level, since the accepted request of the first pass ends the pause.
    player.notReadyBuildings[7] = {.sceneId = 7, .cdTimeStep = Clock::Now().time_since_epoch() / std::chrono::seconds(1) + 600};
    EXPECT_EQ(Refused("FlushTimer", R"({"type": "flushStepCd", "sceneId": 7, "cash": 0, "free_tutor": false})"), reason);
  }
}
