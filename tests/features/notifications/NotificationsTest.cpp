/*
 * Tests when the player may be disturbed, and by what: the hours for notifications, the rows of
 * the reminder timetable, the payment summary for support and the question for a rating. The first
 * tests hold the clock at a chosen moment and must release it, since clock and time zone are
 * shared by the whole process. The rating keeps its answers in the preferences, which outlive a
 * town and are therefore wiped around each test.
 */
#include <gmock/gmock.h>

#include "engine/files/Preferences.h"
#include "game/base/LocalTime.h"
#include "game/features/notifications/BrimsteadPushProvider.h"
#include "game/features/notifications/LocalNotificationsController.h"
#include "game/features/settings/RateAppController.h"
#include "game/features/settings/SupportController.h"
#include "game/rules/ConfigDate.h"
#include "platform/SimulatedService.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The player's clock, whatever this machine's says.
void SetLocalTime(int hour, int minute, int second = 0) {
  // Months count from 0 and years from 1900, so this is 3 June 2024. The -1 lets mktime find out
  // whether summer time applies.
  std::tm date{.tm_sec = second, .tm_min = minute, .tm_hour = hour, .tm_mday = 3, .tm_mon = 5, .tm_year = 124, .tm_isdst = -1};
  Clock::Hold(Moment(std::chrono::seconds(std::mktime(&date))));
}

TEST(QuietHours, NobodyIsWokenAtNight) {
  using namespace std::chrono_literals;
  struct Case {
    int hour, minute;
    std::vector<std::chrono::minutes> windows;
  };
  // Quiet time runs from 2:00 to 6:15, and what falls into it moves to its end. From 23:00, four
  // hours lead to 3:00, so the window becomes 7h 15min. From 0:30, both two and four hours fall
  // into the night and end up at the same 5h 45min; neither is dropped.
  const Case cases[] = {
      {12, 0, {30min, 2h, 4h, 8h, 18h + 15min, 24h, 48h}},  // 16 hours later it would be four in the morning
      {23, 0, {30min, 2h, 7h + 15min, 8h, 16h, 24h, 48h}},
      {0, 30, {30min, 5h + 45min, 5h + 45min, 8h, 16h, 24h, 48h}},
  };
  for (auto& [hour, minute, windows] : cases) {
    SetLocalTime(hour, minute);
    auto found = LocalNotificationsController::GetAvailableTimeWindows();
    ASSERT_EQ(found.size(), windows.size());
    for (size_t i = 0; i < windows.size(); ++i) EXPECT_EQ(found[i], Duration(windows[i])) << hour << ":" << minute << " window " << i;
  }
  // The edges: 1:59:59 is still allowed, one second later is night and waits 4h 15min, and 6:15
  // itself is allowed again.
  SetLocalTime(1, 59, 59);
  EXPECT_EQ(LocalNotificationsController::GetDateTimePostponingIfAtNight(0s), Clock::Now());
  EXPECT_EQ(LocalNotificationsController::GetDateTimePostponingIfAtNight(1s), Clock::Now() + 1s + 4h + 15min);
  SetLocalTime(6, 15);
  EXPECT_EQ(LocalNotificationsController::GetDateTimePostponingIfAtNight(0s), Clock::Now());
  Clock::Release();
}

TEST(QuietHours, NobodyIsWokenWhenTheClocksHaveChanged) {
  using namespace std::chrono_literals;
  struct Case {
    const char *zone, *evening;
  };
  // Berlin shifts by an hour, Lord Howe by only half of one. In the March night 2:00 is already
  // 3:00, so 6:15 is 3h 15min away, and adding a fixed 4h 15min would miss it.
  const char *berlin = "CET-1CEST,M3.5.0,M10.5.0/3", *lordHowe = "<+1030>-10:30<+11>-11,M10.1.0,M4.1.0";
  for (auto& [zone, evening] : {Case{berlin, "2025-03-29 20:00"}, Case{berlin, "2025-10-25 20:00"}, Case{lordHowe, "2025-04-05 20:00"}}) {
    setenv("TZ", zone, 1);
    // Makes the C library take up the zone just set before any local time is worked out.
    tzset();
    Clock::Hold(*ParseConfigDate(evening));
    for (Duration delay = 0s; delay < 36h; delay += 5min) {
      Moment moment = LocalNotificationsController::GetDateTimePostponingIfAtNight(delay);
      std::tm date = LocalTime(moment).date;
      int minute = date.tm_hour * 60 + date.tm_min;
      // Minutes of the local day: 120 is 2:00 and 375 is 6:15. A delay may grow but never shrink.
      EXPECT_TRUE(minute < 120 || minute >= 375) << evening << " and " << delay / 1min << " minutes: " << minute;
      EXPECT_GE(moment, Clock::Now() + delay);
    }
  }
  unsetenv("TZ");
  tzset();
  Clock::Release();
}

TEST(Reminders, EachRowHasItsFeature) {
  for (auto& row : BrimsteadPushProvider::GetPushesForTimetable()) EXPECT_FALSE(row.IsEmpty()) << row.name;
}

TEST(Support, TellsWhatThePlayerHasPaidFor) {
  auto accruals = [](const char* json) { return SupportController::AccrualsOf(*Json::Parse(json).As<Json::Object>()); };
  EXPECT_EQ(accruals("{}"), "empty");
  // Rows come out in order of date, not of the record. A date that can't be read is kept as
  // written and goes last.
  EXPECT_EQ(accruals(R"({"accruals": [{"date": "2024-03-05T12:30:00Z", "cash": 60}, {"date": "yesterday", "cash": 5},
                                      {"date": "2024-03-01T08:00:00Z", "cash": 20}]})"),
            "date:01/03/2024 08:00   cash:20\ndate:05/03/2024 12:30   cash:60\ndate:yesterday   cash:5\n");
  EXPECT_EQ(SupportController::PaymentGroupName("001"), SupportController::PAYER_TAG);
  EXPECT_EQ(SupportController::PaymentGroupName("002"), SupportController::NON_PAYER_TAG);
}

class RateAppTest : public Town {
 protected:
  RateAppTest() { Forget(); }
  ~RateAppTest() override { Forget(); }

  // Without this an answer from an earlier run would count as the first "later".
  static void Forget() {
    for (auto* key : {RateAppController::APP_RATED_KEY, RateAppController::TIMER_END_KEY, RateAppController::LATER_ANSWER_COUNT_KEY})
      Preferences::Delete(key);
  }
};

TEST_F(RateAppTest, TheSecondLaterEndsAllAsking) {
  auto& rating = town->Add<RateAppController>();
  rating.Init();
  EXPECT_FALSE(Preferences::Has(RateAppController::TIMER_END_KEY)) << "nobody has asked yet";
  rating.OnResult(false);
  EXPECT_EQ(RateAppController::LaterCount(), 1);
  EXPECT_FALSE(RateAppController::IsAppRated());
  // The second refusal sets the same flag as a rating would, and the counter is removed with it.
  rating.OnResult(false);
  EXPECT_TRUE(RateAppController::IsAppRated());
  EXPECT_FALSE(Preferences::Has(RateAppController::LATER_ANSWER_COUNT_KEY));
}

}  // namespace
