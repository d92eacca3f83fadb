/*
 * Watches the cars, walkers and passing vehicles of a loaded city. Path tests read the direction
 * masks and reservations that tiles and units leave on the PathMap, traffic tests let the city run
 * until something has happened, and a few drive units or moving objects by hand with fixed time
 * steps. Chance is seeded where the result depends on it. The tests share one city, so those that
 * take away roads or send the units off put them back before they end.
 */
#include <gmock/gmock.h>

#include "engine/animate/AnimationStates.h"
#include "engine/base/Chance.h"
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

constexpr int road = 1001, footpath = 1002;

class UnitsTest : public LoadedCity {
 protected:
  static void SetUpTestSuite() { Load("level12"); }

  static UnitsManager& Manager() { return *UnitsManager::Instance(); }
  static PathMap& Paths() { return *Manager().Paths(); }
  // Counts cells and not units, so one unit can stand for more than one.
  static int CountReservations() {
    int count = 0;
    for (int y = 0; y < Paths().MAP_SIZE; ++y) {
      for (int x = 0; x < Paths().MAP_SIZE; ++x) count += Paths().GetReservation({x, y}) != 0;
    }
    return count;
  }
  // Takes a cell of the logical grid and converts it, because the path map is laid out in visual
  // cells. The result is a mask of directions: 1 is +x, 2 is +y, 4 is -x and 8 is -y.
  static int At(Vector2i logicalCell, PathMap::Group group) {
    return Paths().Allowed(MapController::Instance()->Map->Grid.LogicToVisual(logicalCell), group);
  }
};

TEST_F(UnitsTest, RoadsAndPeopleCallForUnits) {
  using Limits = UnitsManager::Limits;
  // In these four calls the first limit equals the last argument. The second one grows from 5 to
  // 37 when the middle argument goes from 100 to 1000, and even 90000 brings no more than 250.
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
  // The cell just before the tile leads in the +x direction, into the road, and the one just
  // behind it leads back with -x. The rectangle includes its xmax, so the first cell outside is
  // xmax + 1.
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::Car), 1) << "+x";
  EXPECT_EQ(At({rect.xmax + 1, rect.ymin}, PathMap::Car), 4) << "-x";
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::RoadAside), 1);
  // Beside the road one may walk both ways along y, past the tile.
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::WalkAround), 2 | 8);
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::Block), 1);
  EXPECT_TRUE(At({rect.xmin - 1, rect.ymin}, PathMap::Passability) & 1) << "one may step onto a road";
  map.RemoveFromMap(*tile);
  // The masks lie on neighbouring cells, so removing the tile has to clear more than its own
  // footprint.
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::Car), 0);
  EXPECT_EQ(At({rect.xmin - 1, rect.ymin}, PathMap::WalkAround), 0);
  tile->DestroyView();
  Step();
}

// Straight on, unless it wishes to turn, and back to the old course as soon as it can.
TEST_F(UnitsTest, TurnsFollowAWish) {
  // Opens GetTurnDirection to the test and fills in the functions that a PathMapAI must have. It
  // never moves by itself.
  struct Mind : PathMapAI {
    using PathMapAI::GetTurnDirection, PathMapAI::PathMapAI;
    bool Spawn(bool) override { return true; }
    UnitTask Decide(UnitTask stop) override { return stop; }
  } mind(Manager().Paths());
  constexpr int xp = 1, yp = 2, yn = 8, everywhere = 15;
  constexpr int right = PathMapAI::TURN_RIGHT, back = PathMapAI::TURN_BACK, left = PathMapAI::TURN_LEFT;
  // The seeds fix the random choice each case is about. They are bound to the order in which
  // GetTurnDirection draws from Chance, so a change there may need other seeds.
  constexpr uint32_t steady = 2, steadyThenRight = 2, steadyThenLeft = 1, wishesLeft = 9, wishesRight = 7;  // what comes first by chance
  struct {
    const char* what;
    uint32_t seed;
    int direction, wish, allowed;
    int turn, wishAfter;
  } cases[] = {
      {"straight on", steady, 0, 0, everywhere, 0, 0},
      {"a wish comes true", steady, 0, left, everywhere, left, 0},
      {"a wish has to wait", steady, 1, right, yp | xp, 0, right},
      {"only a bend", steady, 3, 0, xp | yp, right, left},
      {"right or left", steadyThenRight, 0, 0, yp | yn, right, left},
      {"left or right", steadyThenLeft, 0, 0, yp | yn, left, right},
      {"a dead end turns the wish round", steady, 2, right, xp, back, left},
      {"nowhere", steady, 2, right, 0, PathMapAI::NOWHERE_TO_GO, right},
      {"suddenly to the left", wishesLeft, 0, 0, everywhere, left, 0},
      {"suddenly to the right", wishesRight, 0, 0, everywhere, right, 0},
  };
  for (auto& [what, seed, direction, wish, allowed, turn, wishAfter] : cases) {
    mind.moveDirection = direction;
    mind.wantedTurn = wish;
    // Seeded anew for each case, so none depends on the ones before it.
    Chance::Seed(seed);
    EXPECT_EQ(mind.GetTurnDirection(allowed), turn) << what;
    EXPECT_EQ(mind.wantedTurn, wishAfter) << what;
  }
}

// Everybody gets on, and who has gone holds no cells.
TEST_F(UnitsTest, TrafficFlows) {
  EXPECT_TRUE(RunUntil([] { return PathMapAI::All().size() > 4; }));
  std::map<PathMapAI*, Vector2i> start;
  for (PathMapAI* unit : PathMapAI::All()) start[unit] = unit->position;
  EXPECT_TRUE(RunUntil([&] {
    // A unit may have gone since the start, so its pointer is first looked for among the living
    // and only then followed.
    auto hasMoved = [](auto& one) { return std::ranges::count(PathMapAI::All(), one.first) && one.first->position != one.second; };
    // With five units at the start, size / 2 is 2, so at least three must still be there and have
    // moved.
    return size_t(std::ranges::count_if(start, hasMoved)) > start.size() / 2;
  }));
  // Makes sure that something is reserved before the units leave, or the zero below would prove
  // nothing.
  EXPECT_TRUE(RunUntil([] { return CountReservations() > 0; }));
  Manager().Leave();
  Run(0.1);
  EXPECT_EQ(CountReservations(), 0);
  EXPECT_TRUE(PathMapAI::All().empty());
  // Brings the traffic back for the tests that follow.
  Manager().LocationChange();
}

TEST_F(UnitsTest, NoCarStaysWhereTheRoadHasGone) {
  auto count = [] {
    return std::ranges::count_if(PathMapAI::All(), [](auto* unit) { return dynamic_cast<PathMapAICar*>(unit) != nullptr; });
  };
  EXPECT_TRUE(RunUntil([&] { return count() > 1; }));
  auto& map = *MapController::Instance()->Map;
  // Kept in a list of its own, because the same roads have to be laid again after the map has lost
  // them.
  std::vector<Entity*> roads = Paths().CarRoads();
  for (Entity* road : roads) map.RemoveFromMap(*road);
  EXPECT_TRUE(RunUntil([&] { return count() == 0; }));
  for (Entity* road : roads) map.SetOnMap(*road, road->IsometricData->Position());
  EXPECT_TRUE(RunUntil([&] { return count() > 0; }));
}

// Two cars and somebody on foot share a crossing for ten minutes, and the ground keeps nothing of them.
TEST_F(UnitsTest, NobodyIsRunOver) {
  auto& map = *MapController::Instance()->Map;
  Manager().Leave();
  Step();
  // The whole city is taken off the map so that only the crossing is left, and this list brings it
  // back at the end.
  std::vector<Ref<Entity>> city = map.Entities();
  for (auto& entity : city) map.RemoveFromMap(*entity);
  std::vector<std::unique_ptr<Entity>> ground;
  auto lay = [&](int id, Vector2i cell) {
    ground.push_back(Make(id, cell));
    map.AddEntity(Places().InitNewBehaviour(*ground.back()));
    map.SetOnMap(*ground.back(), ground.back()->IsometricData->Position());
  };
  constexpr Vector2i middle{53, 85};
  lay(road, middle);
  // Road tiles are two cells wide, so steps of two join them without a gap. Four tiles in each of
  // four directions and the middle one make 17.
  for (int far = 2; far <= 8; far += 2) {
    for (Vector2i way : PathMapAI::DeltaPos) lay(road, middle + way * far);
  }
  Vector2i zebra = middle + Vector2i{4, 0};
  Entity* crossed = map.Grid.GetEntity(zebra);
  IntRect rect = IntRect::Footprint(zebra, {2, 2});
  // Three cells of footpath on either side of one road tile leave the walker no way across but
  // over that tile.
  for (int far = 1; far <= 3; ++far) {
    lay(footpath, {rect.xmin, rect.ymin - far});
    lay(footpath, {rect.xmin, rect.ymax + far});
  }

  // A fixed seed makes the ten minutes run the same way each time.
  Chance::Seed(1);
  std::vector<PathMapAI*> units;
  for (auto* name : {"car_1", "car_2", "boy_002"}) units.push_back(Manager().CreateUnit(name, true)->AI());
  int framesOnTheRoad = 0;
  // Ten minutes at 20 updates a second are 12000 rounds. The units are moved directly and no frame
  // of the game runs in between.
  for (int frame = 0; frame < 10 * 60 * 20; ++frame) {
    for (auto* unit : units) unit->Update(1 / 20.f);
    auto apart = [&](int one, int other) {
      return glm::distance(units[size_t(one)]->GetPrecisePosition().place, units[size_t(other)]->GetPrecisePosition().place);
    };
    ASSERT_GT(std::min({apart(0, 1), apart(0, 2), apart(1, 2)}), 0.5f) << "after " << frame / 20 << " seconds";
    // Counts the rounds in which the walker stands on the crossed tile. If there were none, the
    // distances above would say nothing about crossing.
    framesOnTheRoad += map.Grid.GetEntity(map.Grid.VisualToLogic(units[2]->position)) == crossed;
  }
  EXPECT_GT(framesOnTheRoad, 0);
  // At most two cells for each of the three units, however long they have been moving.
  EXPECT_LE(CountReservations(), 2 + 2 + 2);
  Manager().Leave();
  Step();
  EXPECT_EQ(CountReservations(), 0);

  // The tiles must leave the map and lose their views before the list that owns them goes, and
  // before the city takes its place again.
  for (auto& tile : ground) {
    map.RemoveFromMap(*tile);
    tile->DestroyView();
  }
  for (auto& entity : city) map.SetOnMap(*entity, entity->IsometricData->Position());
  Step();
  Manager().LocationChange();
}

// A frame that hangs moves nobody further than into the next cell. Who had waited for too long may appear elsewhere.
TEST_F(UnitsTest, ALongFrameMakesNoLeap) {
  Run(2);
  std::map<PathMapAI*, Vector2i> before;
  for (PathMapAI* unit : PathMapAI::All()) before[unit] = unit->position;
  for (auto& unit : Manager().Units()) {
    // One update of five seconds, given straight to the unit, plays the part of the frame that
    // hangs.
    if (unit && unit->AI()) unit->AI()->Update(5);
  }
  for (auto& [unit, from] : before) {
    // A unit with no next cell ahead of it is left out, since it may have been set down somewhere
    // else.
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
      // The lambda returns as soon as a search meets two walkers, so from and met still belong to
      // that search afterwards.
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
      // A step across a road counts three cells, the two of the road and the first one beyond it.
      // The goal may lie anywhere on the way, not just at its end.
      cell = cell + PathMapAI::DeltaPos[step.direction] * (step.crossesRoad ? 3 : 1);
      hasArrived |= cell == goal;
    }
    EXPECT_TRUE(hasArrived);
  }
  // A search without any range finds nobody.
  EXPECT_THAT(Paths().PathFind->FindPathPoint(from, 0, 0), testing::IsEmpty());
}

TEST_F(UnitsTest, ACharacterStopsForWhatItsAnimationTells) {
  auto* juggler = Manager().CreateUnit("juggler", true);
  ASSERT_NE(juggler, nullptr);
  bool hasJuggled = RunUntil([&] { return juggler->UnitAnimator()->IsInState("Juggle"); });
  EXPECT_TRUE(hasJuggled);
  Run(1);
  // Noted one second into the act. Two seconds later the juggler must still be there, and after
  // that he has to walk on by himself.
  Vector2i place = juggler->AI()->position;
  Run(2);
  EXPECT_EQ(juggler->AI()->position, place);
  EXPECT_TRUE(RunUntil([&] { return juggler->AI()->position != place; }));
  juggler->Despawn();
}

TEST_F(UnitsTest, WhoIsSentAwayGoesAlsoWhileHeRuns) {
  // A Ref, because the unit is destroyed during the test and the Ref then turns empty, which is
  // what the last line waits for.
  Ref walker = Manager().CreateUnit("girl_001", true);
  walker->SpeedUp();
  Run(1.5);
  // Makes sure that he is busy, or sending him away would not test the case.
  ASSERT_FALSE(walker->AI()->IsFree());
  walker->AI()->SendAway();
  EXPECT_TRUE(RunUntil([&] { return !walker; }));
}

// Water bikes are hired out while their hire works. When its takings wait, they are gone at once.
TEST_F(UnitsTest, TrafficStartsAndStopsWithItsBuilding) {
  auto& hire = dynamic_cast<BuildingEntity&>(*Player::City().GetEntityByEntityId(3011, false));
  auto& ways = MovingObjectsManager::Instance()->Ways();
  auto bikes = std::ranges::find_if(ways, [](auto& way) { return way->Of().type == DbMap::VectorType::defWaterBike; });
  ASSERT_NE(bikes, ways.end());
  Run(8);
  EXPECT_GT((*bikes)->Count(), 1u);
  // Ends the hire's work at once and without asking, so its takings wait. Looting them starts the
  // work again, and the first bike comes back.
  ISpeedUp::Create(hire)->TryToSpeedUp(PayConfirmType::IgnoreConfirm);
  Step();
  EXPECT_EQ((*bikes)->Count(), 0u);
  hire.Loot();
  EXPECT_TRUE(RunUntil([&] { return (*bikes)->Count() == 1; }));
}

// The first flight over the city meets a train, long before there is a station.
TEST_F(UnitsTest, OnePassesByWhateverHasBeenBuilt) {
  auto& traffic = *MovingObjectsManager::Instance();
  traffic.CheckCurrentListOfAvalableWays("valley");  // whose tunnel nobody has opened
  auto& cars = *traffic.Ways().front();
  Run(1);
  ASSERT_EQ(cars.Count(), 0u);
  // Sends one car along a way that has no traffic of its own. The way must be empty again
  // afterwards and stay so.
  traffic.PassBy(DbMap::VectorType::valleyCar, {1750, -1030});
  Run(1);
  EXPECT_EQ(cars.Count(), 1u);
  EXPECT_TRUE(RunUntil([&] { return cars.Count() == 0; }));
  Run(5);
  EXPECT_EQ(cars.Count(), 0u) << "no other follows";
  // Comes last, because cars refers to one of the ways that this call replaces.
  traffic.CheckCurrentListOfAvalableWays("highland");
  EXPECT_TRUE(traffic.Ways().empty()) << "the tables have no way there";
}

TEST(MovingObject, EachKindHasItsOwnPace) {
  using enum DbMap::VectorType;
  // Moves an object in steps of a sixtieth of a second and gives its place, or (-1, -1) if it
  // reached the end before. The route has no negative coordinates, so the two can't be confused.
  auto after = [](DbMap::VectorType type, double seconds) {
    auto object = MovingObject::Create(type, {{0, 0}, {0, 0}, {600, 0}, {600, 60}});
    for (int frame = 0; frame < std::lround(seconds * 60); ++frame) {
      if (!object->Update(1 / 60.f, 0)) return Vector2(-1);
    }
    return object->At().point;
  };
  // A car takes 20 seconds for each stretch. After 10 it is halfway along the 600, and after 30
  // halfway along the 60, so at 41 it has gone. The first stretch has no length and takes no time.
  EXPECT_NEAR(after(defCar, 10).x, 300, 2);
  EXPECT_NEAR(after(defCar, 30).y, 30, 1) << "a short stretch takes as long as a long one";
  EXPECT_EQ(after(defCar, 41), Vector2(-1));
  // A water bike keeps its speed instead: 360 in 3 seconds is 120 a second, so the whole 660 take
  // 5.5 seconds and at 5.6 it has gone.
  EXPECT_NEAR(after(defWaterBike, 3).x, 360, 4);
  EXPECT_EQ(after(defWaterBike, 5.6), Vector2(-1));

  auto train = MovingObject::Create(valleyTrain, {{0, 0}, {100, 0}});
  // At takes a distance behind the head. The train hasn't moved yet, so 40 behind lies before the
  // start of the route, where toEnd is negative.
  EXPECT_EQ(glm::distance(train->At(0).point, train->At(40).point), 40);
  EXPECT_LT(train->At(40).toEnd, 0) << "its last carriage has not come yet";
}

}  // namespace
