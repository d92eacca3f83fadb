/*
 * Checks how a leaderboard group is read and how the controller fetches one. The first test builds
 * groups straight from JSON and asks them for tiers and ranks; the second runs a controller
 * against the test server of a town that is in a race.
 */
#include <gmock/gmock.h>

#include "game/features/social/Leaderboards.h"
#include "tests/city/support/Town.h"

namespace {

// A player who is in a race that ends in a minute.
std::string RacingTown() {
  auto folder = TownTables::Pack();
  std::string town = *Files::Read("tests/city/profile.json");
  // The number is the id that the fetch test asks for.
  town.insert(town.find('{') + 1, R"("raceBook": {"number": 4, "raceBegin": -1000, "awardTime": 60, "expire": 90},)");
  Files::Write(folder / "racing.json", town);
  return folder / "racing.json";
}

class LeaderboardsTest : public Town {
 protected:
  LeaderboardsTest() : Town(RacingTown()) {}

  static GroupLeaderboard Group(const char* text) { return GroupLeaderboard(*Json::Parse(text).As<Json::Object>()); }
};

TEST_F(LeaderboardsTest, EachPlaceWinsTheFirstTierThatReachesIt) {
  // The tiers are out of order on purpose. Place 2 gets silver, because 3 is the nearest tier rank
  // that is not below it, and place 10, beyond the last tier, still gets wood.
  auto group = Group(R"({"id": 1, "awardTiers": [{"rank": 9, "icon": "wood"}, {"rank": 1, "icon": "gold"}, {"rank": 3, "icon": "silver"}],
                         "scores": [{"playerId": 5, "rank": 1, "score": 9}, {"playerId": 6, "rank": 2, "score": 7}]})");
  const std::pair<int, const char*> icons[] = {{0, "gold"}, {1, "gold"}, {2, "silver"}, {3, "silver"},
                                               {4, "wood"}, {9, "wood"}, {10, "wood"}};
  for (auto& [rank, icon] : icons) EXPECT_EQ(group.GetTierByRank(rank)->Icon, icon) << rank;
  EXPECT_EQ(group.GetRankByPlayerId(6), 2);
  // A player who isn't in the scores has rank 0, so 0 is not a place.
  EXPECT_EQ(group.GetRankByPlayerId(7), 0);

  auto bare = Group(R"({"id": 2})");
  EXPECT_EQ(bare.GetTierByRank(1), nullptr);
  EXPECT_EQ(bare.AwardWindow(), nullptr);
  EXPECT_FALSE(bare.AwardTimer() || bare.ExpireTimer());
}

TEST_F(LeaderboardsTest, TwoWhoAskForAGroupShareOneCall) {
  LeaderboardsController controller(nullptr);
  std::vector<LeaderboardPtr> heard;
  auto note = [&](const LeaderboardPtr& group) { heard.push_back(group); };
  controller.Fetch(4).Completed(this, note);
  // Asked before the first call is answered, so it has to join that call; both callbacks then get
  // the same group object.
  controller.Fetch(4).Completed(this, note);
  TellAll();
  // The group asks for its standings once it is there, so a second round is needed to answer that.
  TellAll();
  EXPECT_EQ(std::ranges::count(TakeCalls(), "Leaderboards\\GetGroupInfo"), 1);
  ASSERT_EQ(heard.size(), 2u);
  EXPECT_EQ(heard[0], heard[1]);
  EXPECT_EQ(controller.GetById(4), heard[0]);
  // His rank equals the number of scores, which puts him last.
  EXPECT_EQ(heard[0]->GetRankByPlayerId(*profile->PlayerId()), int(heard[0]->Scores().size())) << "he has done nothing yet";
  EXPECT_FALSE(heard[0]->IsRefreshing()) << "it has asked for the standings by itself";
}

}  // namespace
