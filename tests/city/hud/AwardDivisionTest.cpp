/*
 * Checks how AwardDivision splits awards into parts: first a table of awards with the part sizes
 * they must give, then large sums that have to add up again, then the rounding done by Cut. The
 * table compares counts alone, in order, so it fixes how big the parts are and which comes first.
 */
#include "game/city/hud/AwardDivision.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <numeric>

namespace {

std::vector<int> CountsOf(const std::vector<Resource>& parts) {
  std::vector<int> counts;
  for (auto& part : parts) counts.push_back(part.count);
  return counts;
}

TEST(AwardDivision, SplitsEachKindItsOwnWay) {
  struct Case {
    Resource award;
    std::vector<int> parts;
  };
  // Items give at most five parts here: 8 becomes four parts of 2, and 9 adds a last part of 1. A
  // count of zero and a chest both give an empty list.
  for (auto& [award, parts] : {
           Case{{AwardType::money, 50}, {50}},
           {{AwardType::material, 60}, {60}},
           {{AwardType::experience, 1234}, {1234}},
           {{AwardType::energy, 7}, {3, 3, 1}},
           {{AwardType::energy, 6}, {3, 1, 1, 1}},
           {{AwardType::expedition_energy, 3}, {1, 1, 1}},
           {ItemResource(7, 5), {1, 1, 1, 1, 1}},
           {ItemResource(7, 8), {2, 2, 2, 2}},
           {ItemResource(7, 9), {2, 2, 2, 2, 1}},
           {ItemResource(7, 0), {}},
           {{AwardType::cash, 3}, {1, 1, 1}},
           {{AwardType::cash, 7}, {2, 2, 2, 1}},
           {{AwardType::cash, 11}, {3, 3, 3, 2}},
           {{AwardType::cash, 13}, {3, 3, 3, 3, 1}},
           {{AwardType::chest, 2}, {}},
       }) {
    EXPECT_EQ(CountsOf(AwardDivision::Divide({award})), parts) << award.ToString();
  }
  // Brimbucks stay together behind other parts.
  EXPECT_EQ(CountsOf(AwardDivision::Divide({ItemResource(7, 2), {AwardType::cash, 10}})), (std::vector{1, 1, 10}));
}

TEST(AwardDivision, LosesNothing) {
  // The parts are summed in int64_t, so a split that gives too much at 2'000'000'000 shows up as a
  // wrong total instead of overflowing an int.
  for (int amount : {79, 80, 350, 1350, 98'765, 2'000'000'000}) {
    for (auto divide : {AwardDivision::Money, AwardDivision::Material}) {
      auto parts = divide(amount);
      EXPECT_EQ(std::accumulate(parts.begin(), parts.end(), int64_t(0)), amount);
      EXPECT_THAT(parts, testing::Each(testing::Gt(0)));
    }
  }
}

TEST(AwardDivision, CutsToRoundNumbers) {
  // 1234 is cut down to 1000 and 350 to 300, yet 250 stays whole, as do 7 and 0.
  for (auto [number, round] : {std::pair(350, 300), {250, 250}, {1234, 1000}, {7, 7}, {0, 0}}) {
    EXPECT_EQ(AwardDivision::Cut(number), round) << number;
  }
}

}  // namespace
