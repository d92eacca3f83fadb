/*
 * Checks that CatchUp mends a saved scratch card with a missing or unknown prize, so that it can
 * still be cashed in.
 */
#include "tests/practice/support/Bookkeeping.h"

using ScratchCardsTest = Bookkeeping;

TEST_F(ScratchCardsTest, APrizeThatNobodyKnowsAnyMoreGivesWayToAnother) {
  // One slot has an unknown award, one has none and one is fine; all are scratched, so the card is
  // ready to pay.
  player.sections.Read("scratchCardBooks", Json::Parse(R"({"lotteries": {"1": {"cards": 1, "drawn": [99999, 844],
      "held": [{"id": 1, "slots": [{"award": 99999, "isScratched": true}, {"isScratched": true}, {"award": 844, "isScratched": true}]}]}}})"));
  Books(player, tables).CatchUp();
  EXPECT_EQ(Refused("ScratchCards\\GetCardAwards", R"({"scratchCardId": 1})"), "");
  EXPECT_EQ(player.inventory[116], 1);
  EXPECT_EQ(player.inventory[10686], 2);
}
