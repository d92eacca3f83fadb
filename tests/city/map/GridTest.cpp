/*
 * Checks the rules of the city's grid: where an entity may stand, how a road switches a building
 * on, and what the cells hold after something is moved or destroyed. The fixture adds nothing to
 * Town, whose ready entities are looked up by number, as in Find(1). The last test needs no town
 * and fixes the arithmetic between cells, pixels and sorting orders.
 */
#include <gmock/gmock.h>

#include "game/city/map/MapSortingData.h"
#include "tests/city/support/Town.h"

class GridTest : public Town {};

TEST_F(GridTest, SaysWhatMayStandWhere) {
  constexpr int house = 1, hall = 2, mill = 3, road = 101;
  Place(105, {20, 15});  // a rock
  struct Case {
    int entityId;
    Vector2i cell;
    bool canStand;
    // Rows that leave this out face se. Only the hall at {9, 0} is also tried facing sw, where its
    // three cells run another way and it fits.
    Direction direction = Direction::se;
  };
  const Case cases[] = {
      {house, {20, 25}, true},
      {house, {5, 1}, false},   // touches another house
      {house, {20, 15}, true},  // the rock will be cleared away
      {hall, {10, 0}, true},    // beside a house
      {hall, {9, 0}, false},    // it is three cells long
      {hall, {9, 0}, true, Direction::sw},
      {house, {35, 35}, true},   // the last corner
      {house, {36, 10}, false},  // beyond the map
      {house, {-12, 5}, false},
      {road, {2, 20}, false},  // closed
      {road, {2, 21}, true},   // only roads there
      {house, {2, 22}, false},
      {hall, {1, 20}, true},  // its own place
      {mill, {3, 10}, true},
      {mill, {2, 10}, false},  // too close to the other mill
  };
  for (auto& [entityId, cell, canStand, direction] : cases) {
    auto entity = Entity::CreateEntity({.position = cell, .direction = direction, .sceneId = 500}, entityId);
    EXPECT_EQ(Grid().CanBePlacedHere(*entity, cell), canStand) << entityId << " at " << cell.ToString();
  }
}

TEST_F(GridTest, ARoadAtTheCornerCounts) {
  auto& house = Place(1, {20, 15});
  EXPECT_FALSE(house.Enabled());
  // One cell further on both axes than the house, and that is enough to switch it on.
  auto& road = Place(101, {21, 16});
  EXPECT_TRUE(house.Enabled());
  Registry().DestroyEntity(road);
  EXPECT_FALSE(house.Enabled());
  auto& site = Find(3);  // which needs none yet
  // The road is gone as soon as it stands, and losing it must not switch off a site that did
  // without one before.
  Registry().DestroyEntity(Place(101, site.IsometricData->Position() + Vector2i(1, 1)));
  EXPECT_TRUE(site.Enabled());
}

TEST_F(GridTest, WhatGoesTakesOnlyItsOwnCells) {
  auto& stored = Find<DecorEntity>(11);
  // The house now shares its cell with the decor. If destroying the decor emptied that cell
  // without asking who holds it, the house would be lost from the grid.
  auto& house = Place(1, stored.IsometricData->Position());
  Registry().DestroyEntity(stored);
  EXPECT_EQ(Grid().GetEntity({3, 3}), &house);
  EXPECT_EQ(Registry().Entities.TryGetEntityBySceneId(11), nullptr);
}

TEST_F(GridTest, WhatIsMovedComesBackUnlessItIsGone) {
  auto& house = Find(1);
  auto& place = *house.IsometricData;
  place.StartMoving();
  // Lifting the house empties its cells at once, so CancelAction has to bring back the position
  // and also enter the house in the grid again.
  EXPECT_EQ(Grid().GetEntity({0, 0}), nullptr);
  place.SetPosition({20, 15});
  place.SwapDirection();
  place.CancelAction();
  EXPECT_EQ(place.Position(), Vector2i(0, 0));
  EXPECT_EQ(Grid().GetEntity({0, 0}), &house);

  place.StartMoving();
  // Destroyed in the middle of a move, the house must not be put back on the cell it came from.
  Registry().DestroyEntity(house);
  EXPECT_EQ(Grid().GetEntity({0, 0}), nullptr);

  Find(4).IsometricData->StartMoving();
  Find(4).IsometricData->StartAction(MoveEntityAction::Placing);  // one thing at a time
  EXPECT_EQ(Find(4).IsometricData->Action, MoveEntityAction::Moving);

  auto& tree = Find<DecorEntity>(11);
  tree.SetDieTime(Clock::Now() + std::chrono::hours(1));
  // The action starts from the warehouse this time, so cancelling it returns the tree there and
  // not to a cell.
  tree.IsometricData->StartAction(MoveEntityAction::MovingFromWarehouse);
  tree.IsometricData->CancelAction();
  EXPECT_TRUE(tree.Timer()->IsActive());  // back in the warehouse, its life goes on
}

TEST_F(GridTest, BroadRoadsStandOnOddCells) {
  auto& place = *Place(102, {20, 15}).IsometricData;
  // Even coordinates go up to the next odd number and odd ones stay: {20, 15} gives {21, 15}, and
  // {-2, 16} gives {-1, 17}.
  EXPECT_EQ(place.Position(), Vector2i(21, 15));
  place.SetPosition({-2, 16});
  EXPECT_EQ(place.Position(), Vector2i(-1, 17));
}

TEST(Geometry, CellsAndPixelsAgree) {
  // One cell along x is 48 to the right and 24 down.
  EXPECT_EQ(MapUtils::MakePixelsFromIsometric({1, 0}), Vector3(48, -24, 0));
  EXPECT_EQ(MapUtils::MakePixelsFromIsometric({0, 0}, true).z, 65294);
  EXPECT_EQ(MapUtils::MakeIsometricFromPixels({0, 0}), Vector2i(0, 0));
  // Half a pixel above the origin is already the cell {-1, -1}, so {0, 0} is the upper corner of
  // its cell, and negative values are rounded down.
  EXPECT_EQ(MapUtils::MakeIsometricFromPixels({0, 0.5f}), Vector2i(-1, -1));
  // A plain conversion cuts towards zero and makes -1.9 into -1. The way through pixels on the
  // next line rounds down and gives -2 for the same point.
  EXPECT_EQ(Vector2i(Vector2(-1.9f, 2.9f)), Vector2i(-1, 2));
  EXPECT_EQ(MapUtils::MakeIsometricFromPixels(Vector2(MapUtils::MakePixelsFromFloatIsometric({-1.9f, 2.9f}))), Vector2i(-2, 2));
  // With no axis set, a drag straight down comes out as one cell along x, the same 48 and -24 as
  // above.
  EXPECT_EQ(MapUtils::GetPixelsDeltaByAxis({0, -48}, AxisToMove::none), Vector3(48, -24, 0));

  // Facing sw puts the same cell one order higher than facing se.
  EXPECT_EQ(MapSortingData::GetSortingOrder({0, 0}, {1, 1}, Direction::se), -32528);
  EXPECT_EQ(MapSortingData::GetSortingOrder({0, 0}, {1, 1}, Direction::sw), -32527);
  EXPECT_EQ(MapSortingData::GetSimpleSortingOrder({0, 0}), -32527);
  EXPECT_EQ(MapSortingData::GetOrder({101, 39}, "def"), SortingLayers::A1);
  EXPECT_EQ(MapSortingData::GetOrder({50, 40}, "def"), SortingLayers::B1);
  EXPECT_EQ(MapSortingData::GetOrder({500, 1000}, "def"), SortingLayers::C2);
  EXPECT_EQ(MapSortingData::GetOrder({1000, 999}, "dunes"), SortingLayers::A2);
}
