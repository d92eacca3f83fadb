#include <gmock/gmock.h>

#include "engine/animate/AnimationStates.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/DecorEntity.h"
#include "game/city/entities/SpeedUp.h"
#include "game/city/units/MovingObjectsManager.h"
#include "game/city/units/PathMapAICar.h"
#include "game/city/units/PathMapAIPedestrian.h"
#include "game/city/units/UnitsManager.h"
#include "game/profile/Player.h"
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
      bool hasToWait = unit->moveProgress < 0.5f;
      if (hasToWait || !dynamic_cast<PathMapAICar*>(unit)) continue;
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

TEST_F(UnitsTest, NoCarStaysWhereTheRoadHasGone) {
  auto count = [] { return std::ranges::count_if(PathMapAI::All(), [](auto* unit) { return dynamic_cast<PathMapAICar*>(unit) != nullptr; }); };
  EXPECT_TRUE(RunUntil([&] { return count() > 1; }));
  auto& map = *MapController::Instance()->Map;
  std::vector<Entity*> roads = Paths().CarRoads();
  for (Entity* road : roads) map.RemoveFromMap(*road);
  EXPECT_TRUE(RunUntil([&] { return count() == 0; }));
  for (Entity* road : roads) map.SetOnMap(*road, road->IsometricData->Position());
  EXPECT_TRUE(RunUntil([&] { return count() > 0; }));
}

// A frame that hangs moves nobody further than into the next cell. Who had waited for too long may appear elsewhere.
TEST_F(UnitsTest, ALongFrameMakesNoLeap) {
  Run(2);
  std::map<PathMapAI*, Vector2i> before;
  for (PathMapAI* unit : PathMapAI::All()) before[unit] = unit->position;
  for (auto& unit : Manager().Units()) {
    if (unit && unit->AI()) unit->AI()->Update(5);
  }
  for (auto& [unit, from] : before) {
    if (unit->position == unit->nextPosition) continue;
    Vector2i way = unit->position - from;
    EXPECT_LE(std::abs(way.x) + std::abs(way.y), 1);
  }
}

TEST_F(UnitsTest, ASearchLeadsWalkersBackToWhereItBegan) {
  std::vector<PathMapAIPedestrian*> met;
  Vector2i from;
  bool hasMet = RunUntil([&] {
    for (Entity* path : Paths().PedestrianRoads()) {
      from = path->IsometricData->Position();
      met = Paths().PathFind->FindPathPoint(from, 0, 30);
      if (met.size() > 1) return true;
    }
    return false;
  });
  ASSERT_TRUE(hasMet);
  for (auto* walker : met) {
    Vector2i cell = walker->nextPosition, goal = MapController::Instance()->Map->Grid.LogicToVisual(from);
    bool hasArrived = cell == goal;
    for (auto& step : Paths().PathFind->GetPedestrianPath(*walker)) {
      cell = cell + PathMapAI::DeltaPos[step.direction] * (step.crossesRoad ? 3 : 1);
      hasArrived |= cell == goal;
    }
    EXPECT_TRUE(hasArrived);
  }
  EXPECT_THAT(Paths().PathFind->FindPathPoint(from, 0, 0), testing::IsEmpty());
}

TEST_F(UnitsTest, ACharacterStopsForWhatItsAnimationTells) {
  auto* juggler = Manager().CreateUnit("juggler", true);
  ASSERT_NE(juggler, nullptr);
  bool hasJuggled = RunUntil([&] { return juggler->UnitAnimator()->IsInState("Juggle"); });
  EXPECT_TRUE(hasJuggled);
  Run(1);
  Vector2i place = juggler->AI()->position;
  Run(2);
  EXPECT_EQ(juggler->AI()->position, place);
  EXPECT_TRUE(RunUntil([&] { return juggler->AI()->position != place; }));
  juggler->Despawn();
}

// Water bikes are hired out while their hire works. When its takings wait, they are gone at once.
TEST_F(UnitsTest, TrafficStartsAndStopsWithItsBuilding) {
  auto& hire = dynamic_cast<BuildingEntity&>(*Player::City().GetEntityByEntityId(3011, false));
  auto& ways = MovingObjectsManager::Instance()->Ways();
  auto bikes = std::ranges::find_if(ways, [](auto& way) { return way->Of().type == DbMap::VectorType::defWaterBike; });
  ASSERT_NE(bikes, ways.end());
  Run(8);
  EXPECT_GT((*bikes)->Count(), 1u);
  ISpeedUp::Create(hire)->TryToSpeedUp(PayConfirmType::IgnoreConfirm);
  Step();
  EXPECT_EQ((*bikes)->Count(), 0u);
  hire.Loot();
  EXPECT_TRUE(RunUntil([&] { return (*bikes)->Count() == 1; }));
}

TEST(MovingObject, EachKindHasItsOwnPace) {
  using enum DbMap::VectorType;
  auto after = [](DbMap::VectorType type, double seconds) {
    auto object = MovingObject::Create(type, {{0, 0}, {0, 0}, {600, 0}, {600, 60}});
    for (int frame = 0; frame < std::lround(seconds * 60); ++frame) {
      if (!object->Update(1 / 60.f, 0)) return Vector2(-1);
    }
    return object->At().point;
  };
  EXPECT_NEAR(after(defCar, 10).x, 300, 2);
  EXPECT_NEAR(after(defCar, 30).y, 30, 1) << "a short stretch takes as long as a long one";
  EXPECT_EQ(after(defCar, 41), Vector2(-1));
  EXPECT_NEAR(after(defWaterBike, 3).x, 360, 4);
  EXPECT_EQ(after(defWaterBike, 5.6), Vector2(-1));

  auto train = MovingObject::Create(valleyTrain, {{0, 0}, {100, 0}});
  EXPECT_EQ(glm::distance(train->At(0).point, train->At(40).point), 40);
  EXPECT_LT(train->At(40).toEnd, 0) << "its last carriage has not come yet";
}

}  // namespace
