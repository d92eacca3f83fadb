/*
 * Follows the daily present through local days, with the clock and the player's time zone moved by
 * hand. Today catches the books up and reads which day of the series is on offer, where 0 means
 * there is nothing to take; ChoiceDailyBonus then takes it. Time runs on from step to step, so
 * each expectation rests on the waits before it.
 */
#include "tests/practice/support/Bookkeeping.h"

class DailyBonusTest : public Bookkeeping {
 protected:
  int Today() {
    Books books(player, tables);
    books.CatchUp();
    return Member<int>(*books.Profile().Find("dailyRollAuto")->As<Json::Object>(), "day");
  }
};

TEST_F(DailyBonusTest, EveryDayBringsAPresentAndTheFifthAChoice) {
  player.info.creationTime = UnixTime();
  player.timezone = 7 * 60 + 30;  // half an hour before midnight
  EXPECT_EQ(Today(), 0) << "the first day has enough of its own";
  for (int i = 1; i <= 4; ++i) {
    // The visits fall at 21:30, 22:30, 21:30 and 22:30 by local time: less or more than 24 hours
    // apart, yet on consecutive dates.
    Wait(i % 2 ? day - 2 * 3600 : day + 3600);  // he comes at about the same time
    if (i == 3) player.timezone += 60;          // summer time begins
    EXPECT_EQ(Today(), i);
    EXPECT_NE(Refused("ChoiceDailyBonus", R"({"type": "cash"})"), "");
    Ask("ChoiceDailyBonus", "{}");
    EXPECT_NE(Refused("ChoiceDailyBonus", "{}"), "");
    EXPECT_EQ(Today(), 0);
  }
  Wait(day);
  EXPECT_EQ(Today(), 5);
  EXPECT_NE(Refused("ChoiceDailyBonus", "{}"), "");
  Wait(day);  // the session goes on over midnight
  // The fifth day's choice can still be taken a day later, and then the new day starts the series
  // at 1 again.
  Ask("ChoiceDailyBonus", R"({"type": "item"})");
  EXPECT_EQ(player.inventory.at(10179), 1);
  EXPECT_EQ(Today(), 1);
  Wait(day);
  EXPECT_EQ(Today(), 1) << "a day was missed";
  Ask("ChoiceDailyBonus", "{}");
  player.timezone -= 23 * 60;
  EXPECT_EQ(Today(), 0) << "who travels west has the same day again";
}

TEST_F(DailyBonusTest, OldBooksWhoseDaysBeganAtTheHourOfTheFirstStartGoOn) {
  player.info.creationTime = UnixTime() - 10 * day + 4 * 3600;  // in the evening
  // The city is 9 days and 20 hours old, so in spans of 24 hours today is day 9 and offeredOn 8
  // was yesterday: the taken day 3 is followed by 4.
  player.sections.Read("dailyRollAuto", Json::Parse(R"({"rollDay": 3, "offeredOn": 8, "taken": true})"));
  EXPECT_EQ(Today(), 4);
}
