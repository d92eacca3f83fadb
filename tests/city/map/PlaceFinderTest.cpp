/*
 * Checks which cell the finder proposes for plain things, houses and roads when the search starts
 * from a given cell. Search builds a throwaway entity and asks the finder, which works on the same
 * map that the tests fill with Place, so what was placed earlier decides the later answers. The
 * finder also remembers cells told to it by SetPos, so the order of those calls matters.
 */
#include "game/city/placement/EntityPlaceFinder.h"
#include "tests/city/support/Town.h"

// Free ground near the middle, in the ways in which it is looked for.
class PlaceFinderTest : public Town {
 protected:
  static std::unique_ptr<Entity> Make(int entityId, Vector2i start) {
    Entity::Place place{.position = start, .direction = Direction::se, .sceneId = 9000};
    return Entity::CreateEntity(place, entityId);
  }
  Vector2i Search(int entityId, Vector2i start) { return finder.Search(*Make(entityId, start), start); }

  // Initialised with the fixture itself, so the map controller must already exist when a test
  // object is constructed.
  EntityPlaceFinder finder{*MapController::Instance()->Map};
};

TEST_F(PlaceFinderTest, PlainThingsTakeTheNearestFreeCell) {
  EXPECT_EQ(Search(103, {30, 30}), Vector2i(30, 30));
  Place(103, {30, 30});
  EXPECT_EQ(Search(103, {30, 30}), Vector2i(31, 30));
  // With the start and its four side neighbours taken, the next answer is a diagonal one.
  for (Vector2i cell : {Vector2i(31, 30), {30, 31}, {29, 30}, {30, 29}}) Place(103, cell);
  EXPECT_EQ(Search(103, {30, 30}), Vector2i(31, 31)) << "once around";
  EXPECT_EQ(Search(103, {100, 31}), Vector2i(35, 31)) << "where the player's land ends, however far he has looked around";
}

TEST_F(PlaceFinderTest, HousesComeToARoad) {
  constexpr int house = 1, road = 101, rock = 105;
  Grid().RemoveFromMap(Find<Entity>(9));
  EXPECT_EQ(Search(house, {100, 30}), Vector2i(35, 30)) << "where one can be laid, as long as there is none";
  Place(road, {35, 30});
  Vector2i ready = Search(house, {30, 30});
  EXPECT_NE(ready, Vector2i(30, 30)) << "which is free, but has no road";
  // Fills the 7 by 7 cells around the road with 48 rocks, leaving out the road's own cell.
  for (int x = 32; x <= 38; ++x) {
    for (int y = 27; y <= 33; ++y) {
      if (Vector2i(x, y) != Vector2i(35, 30)) Place(rock, {x, y});
    }
  }
  EXPECT_EQ(Search(house, {30, 30}), ready) << "rocks can be cleared, a road would have to be laid";
}

TEST_F(PlaceFinderTest, RoadsLieBesideTheirKind) {
  Place(101, {35, 30});
  EXPECT_EQ(Search(101, {33, 30}), Vector2i(34, 30)) << "although the start is free";
  EXPECT_EQ(Search(101, {35, 31}), Vector2i(35, 31)) << "which is as good, beside one";
  Place(102, {21, 31});
  // Counted from 21 the free places are 23, 25 and so on, and 23 is the one beside the road.
  EXPECT_EQ(Search(102, {25, 31}), Vector2i(23, 31)) << "wide ones lie on every second cell";
}

TEST_F(PlaceFinderTest, ARowGoesOnAsItLies) {
  Place(103, {30, 30});
  // The last two positions differ by (0, 2), and the search repeats that step from its start: 30 +
  // 2 gives y = 32.
  finder.SetPos({5, 7});
  finder.SetPos({5, 9});
  EXPECT_EQ(Search(101, {30, 30}), Vector2i(30, 32));
}

TEST_F(PlaceFinderTest, ARoadComesToTheBuildingThatLacksIt) {
  constexpr int house = 1, path = 101, avenue = 102;
  auto at = [&](int road, const Entity& building) { return finder.AtBuilding(*Make(road, {}), building); };
  Place(avenue, {21, 31});
  EXPECT_EQ(Search(avenue, {27, 31}), Vector2i(23, 31)) << "beside the other one, as anywhere";
  EXPECT_EQ(at(avenue, Place(house, {27, 31})), Vector2i(25, 31)) << "on its way there";
  auto& between = Place(house, {24, 32});
  EXPECT_EQ(at(avenue, between), std::nullopt) << "it lies on every second cell";
  EXPECT_EQ(at(path, between), Vector2i(22, 32)) << "a path fits in between";
}
