/*
 * Lets a week pass minute by minute for a city whose neighbours are all friends, and counts what
 * they send. The fixture holds the clock and fills the player; Second runs the features' onSecond
 * hooks on fresh books and turns the pushes into short names. The test sorts these by date and
 * checks the quiet hours and how many come in a day.
 */
#include <gmock/gmock.h>

#include "engine/base/JsonMembers.h"
#include "practice/Neighbours.h"
#include "practice/actions/Actions.h"

using namespace practice;

namespace {

// A grown city and its friends, hour by hour.
class NeighboursTest : public testing::Test {
 protected:
  NeighboursTest() {
    Clock::Hold(Moment(std::chrono::sys_days(std::chrono::year(2024) / 6 / 1) + std::chrono::hours(7)));
    player.info.level = 12;
    player.info.creationTime = Now();
    player.entities = {{.sceneId = 1, .entityId = 1}};
    // Eleven and a half days ahead, so it isn't reached within the week.
    player.readyBuildings[1] = {.sceneId = 1, .timeleft = Now() + 1'000'000};
    for (auto& who : Neighbour::All()) With(player, who.id).relation = Relation::Friend;
  }
  // The held clock is shared by the whole process and would stay held for later tests.
  ~NeighboursTest() override { Clock::Release(); }

  static int64_t Now() { return std::chrono::floor<std::chrono::seconds>(Clock::Now()).time_since_epoch().count(); }

  // What the player would hear now.
  std::vector<std::string> Second() {
    Books books(player, tables);
    for (auto& feature : Joins::All()) {
      if (feature.onSecond) feature.onSecond(books);
    }
    std::vector<std::string> heard;
    for (auto& message : books.pushes) {
      auto& record = *message.As<Json::Object>();
      // A request for help is known by its assist_key; other messages must have a type and a
      // subtype.
      heard.push_back(record.Find("assist_key") ? "help"
                                                : Member<std::string>(record, "type") + " " + Member<std::string>(record, "subtype"));
    }
    return heard;
  }

  Tables tables{"build/content"};
  Player player;
};

TEST_F(NeighboursTest, AWeekBringsSomethingEveryDayAndNeverTooMuch) {
  constexpr int step = 60, day = 24 * 3600, mostLetters = 5, mostHelps = 21;
  std::map<int64_t, int> letters, helps;
  int64_t start = Now();
  // The clock and the counter move by the same step, so time equals Now() in every round.
  for (int64_t time = start; time < start + 7 * day; time += step, Clock::Move(std::chrono::seconds(step))) {
    int64_t hour = time % day / 3600;
    for (auto& what : Second()) {
      EXPECT_GE(time, start + 600) << "at first the player has enough to do";
      EXPECT_TRUE(hour >= 7 && hour < 22) << what << " at " << hour;
      // Dates are counted from midnight UTC. The week runs from seven to seven and touches eight
      // of them, but the last ends before the first allowed hour, so seven remain.
      ++(what == "help" ? helps : letters)[time / day];
    }
  }
  // It comes on top of the daily letters and would push the first day over the limit.
  --letters[start / day];  // the town's parcel
  ASSERT_EQ(letters.size(), 7u);
  for (auto& [date, count] : letters) EXPECT_THAT(count, testing::AllOf(testing::Ge(3), testing::Le(mostLetters)));
  // There is no lower limit here, because a day may pass without a call for help.
  for (auto& [date, count] : helps) EXPECT_LE(count, mostHelps);
}

}  // namespace
