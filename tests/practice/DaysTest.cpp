/*
 * Lives through 72 hours around a date in different time zones and checks that each local date
 * brings its present, ticket, hearts and energy exactly once. The constructor sets the zone and
 * holds the clock; each half hour the test starts the game anew, takes what it can through Takes
 * and Help, and books it under the local date. The destructor gives back the clock and the zone,
 * which belong to the whole process.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/base/JsonMembers.h"
#include "game/base/LocalTime.h"
#include "game/rules/ConfigDate.h"
#include "practice/Books.h"
#include "practice/Neighbours.h"

using namespace practice;

struct Evening {
  const char* name;
  const char* zone;
  const char* date;
};

void PrintTo(const Evening& evening, std::ostream* out) { *out << evening.name; }

// A player who looks in every half hour, for three days around an evening, and takes all that he can get.
class DaysTest : public testing::TestWithParam<Evening> {
 protected:
  static constexpr int wheel = 376, ticket = 10686, marlow = Neighbour::marlow;

  DaysTest() {
    setenv("TZ", GetParam().zone, 1);
    // The C library takes over a changed TZ here, so this must come before local times are worked
    // out.
    tzset();
    // Half of the 72 hours lie before the date and half after it.
    Clock::Hold(*ParseConfigDate(GetParam().date) - std::chrono::hours(36));
    player.info.creationTime = UnixTime() - 10 * day;
    player.entities = {{.sceneId = 1, .entityId = wheel}};
    player.readyBuildings[1] = {.sceneId = 1, .timeleft = player.info.creationTime};
  }
  ~DaysTest() override {
    Clock::Release();
    unsetenv("TZ");
    tzset();
  }

  Json::Object Ask(const std::string& method, const std::string& data) {
    Books books(player, tables);
    return methods.Call(method, *Json::Parse(data).As<Json::Object>(), books);
  }
  // A refused call may have changed something already, so the player is put back as he was. Any
  // exception other than a Refusal goes on and fails the test.
  bool Takes(const std::string& method, const std::string& data) {
    Player before = player;
    try {
      Ask(method, data);
      return true;
    } catch (const Refusal&) {
      player = before;
      return false;
    }
  }
  Json::Object Start() {
    // tm_gmtoff counts seconds east of UTC: 5:45 is 20700, which makes 345 minutes. It is worked
    // out at each start, so it follows a change to summer time.
    long zone = LocalTime(Clock::Now()).date.tm_gmtoff / 60;
    return Ask("Initialize", fmt::format(R"({{"first_init": "1", "version": "1", "device_type": 1, "device_model": "", "device_os": "",
                                                "social_data": {{"timezone": {}, "language": "en"}}}})",
                                         zone));
  }
  int Help() {
    int hearts = 0;
    // Nine tries for the five that are expected, so that one too many would show.
    for (int building = 1; building <= 9; ++building) {
      hearts += Takes("Assistance\\AssistFriend",
                      fmt::format(R"({{"sceneId": {}, "awardId": 1, "game_friend_id": {}, "entity_id": 1}})", building, marlow));
    }
    return hearts;
  }

  Tables tables{"build/content"};
  Methods methods;
  Player player;
};

TEST_P(DaysTest, EachDateBringsEverythingOnce) {
  struct Had {
    int presents = 0, tickets = 0, hearts = 0, energies = 0;
    bool operator==(const Had&) const = default;
  };
  std::map<std::string, Had> byDate;
  int64_t next = 0;
  for (int halfHour = 0; halfHour < 3 * 48; ++halfHour, Clock::Move(std::chrono::minutes(30))) {
    std::string date = fmt::format("{:%Y-%m-%d}", LocalTime(Clock::Now()).date);
    bool isNew = !byDate.contains(date);
    auto& had = byDate[date];
    auto profile = Start();
    // A new date must begin just when the time promised by the start before has come. At first
    // next is 0, so the first look counts as new.
    EXPECT_EQ(isNew, next <= UnixTime()) << date << ": the game waits for another midnight";
    next = Member<int64_t>(*ObjectIn(*ObjectIn(profile, "regularQuests"), "daily"), "beginning_next_day");
    bool isOffered = ObjectIn(profile, "dailyRollAuto")->Find("day");
    // Cash is tried only after the plain choice was refused, and both together count as one
    // present.
    if (isOffered) had.presents += Takes("ChoiceDailyBonus", "{}") || Takes("ChoiceDailyBonus", R"({"type": "cash"})");
    // Emptying the stock at each look books a ticket under the date on which it came, and never
    // twice.
    had.tickets += std::exchange(player.inventory[ticket], 0);
    had.hearts += Help();
    had.energies += Takes("Expedition\\GetDailyEnergy", "{}");
  }
  for (auto& [date, had] : byDate) EXPECT_EQ(had, (Had{1, 1, 5, 1})) << date;
  EXPECT_GE(byDate.size(), 3u);
}

// The sign in such a zone counts westwards: CET-1 is an hour ahead of UTC, EST5 five hours behind.
// M3.5.0 is the last Sunday in March.
constexpr const char* berlin = "CET-1CEST,M3.5.0,M10.5.0/3";
// In March the clock jumps from 0:00 to 1:00, so that day has no midnight; in November it goes
// from 1:00 back to 0:00 and has two.
constexpr const char* havana = "CST5CDT,M3.2.0/0,M11.1.0/1";  // at midnight

INSTANTIATE_TEST_SUITE_P(Evenings, DaysTest,
                         testing::Values(Evening{"Spring", berlin, "2025-03-30"}, Evening{"Autumn", berlin, "2025-10-26"},
                                         Evening{"NewYear", "EST5EDT,M3.2.0,M11.1.0", "2025-01-01"},
                                         Evening{"LeapYear", "IST-5:30", "2024-02-29"}, Evening{"March", "<+0545>-5:45", "2024-03-01"},
                                         Evening{"FarEast", "<+14>-14", "2025-01-01"}, Evening{"FarWest", "<-11>11", "2024-03-01"},
                                         Evening{"NoMidnight", havana, "2025-03-09"}, Evening{"TwoMidnights", havana, "2025-11-02"},
                                         Evening{"HalfAnHour", "<+1030>-10:30<+11>-11,M10.1.0,M4.1.0", "2025-04-06"}),
                         [](auto& one) { return std::string(one.param.name); });
