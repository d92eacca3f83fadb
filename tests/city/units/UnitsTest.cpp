#include <gmock/gmock.h>

#include "game/city/entities/DecorEntity.h"
#include "game/city/units/PathMapAICar.h"
#include "game/city/units/UnitsManager.h"
#include "tests/city/views/support/LoadedCity.h"

namespace {

constexpr int road = 1001;

class UnitsTest : public LoadedCity {
 protected:
  static void SetUpTestSuite() { Load("level12"); }

  static UnitsManager& Manager() { return *UnitsManager::Instance(); }
  static PathMap& Paths() { return *Manager().Paths(); }
  static int At(Vector2i logicalCell, PathMap::Group group) {
    return Paths().Allowed(MapController::Instance()->Map->Grid.LogicToVisual(logicalCell), group);
  }
};

TEST_F(UnitsTest, RoadsAndPeopleCallForUnits) {
  using Limits = UnitsManager::Limits;
  EXPECT_EQ(UnitsManager::LimitsOf(400, 1000, 5), (Limits{5, 37}));
  EXPECT_EQ(UnitsManager::LimitsOf(400, 100, 5), (Limits{5, 5}));
  EXPECT_EQ(UnitsManager::LimitsOf(400, 0, 0), (Limits{0, 0}));
  EXPECT_EQ(UnitsManager::LimitsOf(9000, 90000, 20), (Limits{20, 250}));
}

TEST_F(UnitsTest, ATileOfRoadLeadsIntoItselfAndLeavesNothingBehind) {
  auto tile = Make(road, FreeCell());
  auto& behaviour = Places().InitNewBehaviour(*tile);
  Vector2i cell = tile->IsometricData->Position();
  auto& map = *MapController::Instance()->Map;
  map.AddEntity(behaviour);
  map.SetOnMap(*tile, cell);
  IntRect rect = IntRect::Footprint(cell, {2, 2});
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::Car), 1) << "+x";
  EXPECT_EQ(At({rect.xmax + 1, rect.ymin}, PathMap::Car), 4) << "-x";
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::RoadAside), 1);
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::WalkAround), 2 | 8);
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::Block), 1);
  EXPECT_TRUE(At({rect.xmin - 1, rect.ymin}, PathMap::Passability) & 1) << "one may step onto a road";
  map.RemoveFromMap(*tile);
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::Car), 0);
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::WalkAround), 0);
  tile->DestroyView();
  Step();
}

// For a while nobody drives into another one, leaves the road or holds cells that he has left.
TEST_F(UnitsTest, TrafficFlows) {
  Run(5);
  ASSERT_THAT(Manager().Units(), testing::SizeIs(testing::Gt(4)));
  std::map<PathMapAI*, Vector2i> start;
  for (PathMapAI* unit : PathMapAI::All()) start[unit] = unit->position;
  for (int second = 0; second < 25; ++second) {
    Run(1);
    std::map<std::pair<int, int>, int> taken;
    for (PathMapAI* unit : PathMapAI::All()) {
      if (!dynamic_cast<PathMapAICar*>(unit)) continue;
      EXPECT_LE(++taken[std::pair(unit->nextPosition.x, unit->nextPosition.y)], 1) << "two cars are on the way into one cell";
    }
  }
  int moved = 0, reserved = 0;
  for (auto& [unit, from] : start) moved += std::ranges::count(PathMapAI::All(), unit) && unit->position != from;
  EXPECT_GT(moved, int(start.size()) / 2);
  auto count = [&] {
    reserved = 0;
    for (int y = 0; y < Paths().MAP_SIZE; ++y) {
      for (int x = 0; x < Paths().MAP_SIZE; ++x) reserved += Paths().GetReservation({x, y}) != 0;
    }
    return reserved;
  };
  EXPECT_GT(count(), 0);
  Manager().Leave();
  Run(0.1);
  EXPECT_EQ(count(), 0);
  EXPECT_TRUE(PathMapAI::All().empty());
  Manager().LocationChange();
}

// A frame that hangs moves nobody further than into the next cell.
TEST_F(UnitsTest, ALongFrameMakesNoLeap) {
  Run(2);
  std::map<PathMapAI*, Vector2i> before;
  for (PathMapAI* unit : PathMapAI::All()) before[unit] = unit->position;
  for (auto& unit : Manager().Units()) {
    if (unit && unit->AI()) unit->AI()->Update(5);
  }
  for (auto& [unit, from] : before) {
    Vector2i way = unit->position - from;
    EXPECT_LE(std::abs(way.x) + std::abs(way.y), 1);
  }
}

}  // namespace
