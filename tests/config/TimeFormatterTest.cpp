/*
 * Checks how time spans are written, as words for standing texts and as clocks for running timers,
 * with a small English table for the units. That table is global, so the test replaces it with an
 * empty one at the end.
 */
#include "game/config/TimeFormatter.h"

#include <gtest/gtest.h>

#include "game/config/Localization.h"

using namespace std::chrono_literals;

namespace {

constexpr auto day = 24h;

TEST(TimeFormatterTest, WritesSpans) {
  Localization::SetTable(Language::English, Json::Parse(R"({"English": {
      "#DAYS": "[n|# day|# days]", "#HOURS": "[n|# hour|# hours]", "#MINUTES": "[n] min", "#SECONDS": "[n] sec",
      "#SHORT_TIMER_DAYS": "[n]d", "#SHORT_TIMER_HOURS": "[n]h", "#SHORT_TIMER_MINUTES": "[n]m", "#SHORT_TIMER_SECONDS": "[n]s",
      "#LEFT": "[time] left"}})"));
  // Words show at most two units and round the last one up: 1:05:01 becomes "1 hour 6 min", and
  // 1:59:30 carries over to "2 hours". Clocks stay exact to the second. MMSS adds the hours once
  // there are any, and from one day on both clocks change to the short words.
  struct {
    Duration time;
    const char *normal, *hours, *minutes;
  } cases[] = {
      {0s, "0 sec", "0:00:00", "00:00"},
      {45s, "45 sec", "0:00:45", "00:45"},
      {65s, "1 min 5 sec", "0:01:05", "01:05"},
      {5min + 30s, "5 min 30 sec", "0:05:30", "05:30"},
      {1h + 5min + 1s, "1 hour 6 min", "1:05:01", "1:05:01"},
      {1h + 59min + 30s, "2 hours", "1:59:30", "1:59:30"},
      {std::chrono::duration_cast<Duration>(std::chrono::duration<float>(5h)), "5 hours", "5:00:00", "5:00:00"},
      {23h + 59min + 1s, "1 day", "23:59:01", "23:59:01"},
      {day + 10s, "1 day 1 hour", "1d 1h", "1d 1h"},
      {day + 23h + 30min, "2 days", "2d", "2d"},
      {2 * day, "2 days", "2d", "2d"},
  };
  for (auto& [time, normal, hours, minutes] : cases) {
    EXPECT_EQ(TimeFormatter::StaticTimeToString(time, StaticTimeFormat::NORMAL), normal);
    EXPECT_EQ(TimeFormatter::RunningTimeToString(time, RunningTimeFormat::HHMMSS, StaticTimeFormat::SHORT), hours);
    EXPECT_EQ(TimeFormatter::RunningTimeToString(time, RunningTimeFormat::MMSS, StaticTimeFormat::SHORT), minutes);
  }
  EXPECT_EQ(TimeFormatter::StaticTimeToString(-5s, StaticTimeFormat::NORMAL), "-5 sec");
  // The key's text receives the finished span in its place [time].
  EXPECT_EQ(TimeFormatter::StaticTimeToString(1h, "#LEFT", StaticTimeFormat::NORMAL), "1 hour left");
  Localization::SetTable(Language::English, Json::Parse(R"({"English": {}})"));
}

}  // namespace
