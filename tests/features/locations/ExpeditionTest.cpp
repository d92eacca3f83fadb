/*
 * Checks how an explorer opens up a cave: which cells he reaches, which obstacles he can clear,
 * what unlocks a zone and how he walks and works. Explore turns a text picture into a grid,
 * obstacles and two zones, then starts the ZoneManager. A test clears obstacles and draws the
 * result again with Seen, or asks the path finder for a route. Events about opened zones and ways
 * are collected in told, in the order they arrive.
 */
#include <gmock/gmock.h>

#include "game/city/entities/ObstacleEntity.h"
#include "game/config/ConfigDbHandler.h"
#include "game/features/locations/ExpeditionCharacter.h"
#include "game/features/locations/ZoneManager.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::IsEmpty;

// A small map, drawn as text: @ is the explorer, letters are obstacles, # stands there for good, a figure is the zone that the obstacle b
// locks, and large letters stand in it. Whatever lies around the picture is never reached.
class ExpeditionTest : public Town {
 protected:
  using Picture = std::vector<std::string>;
  using Tiles = std::vector<Vector2i>;
  static constexpr int stone = 9060, rock = 9061, elsewhere = 99;

  void Explore(const Picture& drawn) {
    picture = drawn;
    auto& map = *MapController::Instance()->Map;
    map.CurrentLocation = &DataBaseController::Instance().GetLocationData("cave1");
    ExpeditionData data{.width = 2, .height = 2, .mapSize = 24, .indent = 6};
    // The grid has to be ready before the loop below puts obstacles on it.
    map.Grid.Init(*map.CurrentLocation, data.mapSize, data.indent);
    ExpeditionZoneData zone{.id = 1, .AlwaysClouded = false, .lockedBy = {'b'}}, around{.id = elsewhere};
    // From the indent of -6 this covers all 24 cells of the map in each direction, not just the
    // picture.
    for (int y = -6; y < 18; ++y) {
      for (int x = -6; x < 18; ++x) {
        char sign = SignAt({x, y});
        // Cells outside the picture go to a zone of their own.
        if (sign == 0) around.tiles.push_back({x, y});
        // A large letter gives a tile of the zone and, further down, an obstacle as well.
        if (sign == '1' || std::isupper(sign)) zone.tiles.push_back({x, y});
        if (sign == '@') data.spawnX = x, data.spawnY = y;
        if (sign == '#') Put(rock, {x, y}, sign);
        if (std::isalpha(sign)) Put(stone, {x, y}, sign);
      }
    }
    data.zones = {around, zone};
    map.expeditionData = data;
    // The listeners come before Init, because the first ways are already reported while it runs.
    profile->eventManager->OnExpeditionZoneOpened.On(this, [this](int id) { told.push_back(fmt::format("zone {}", id)); });
    profile->eventManager->OnExpeditionObstaclePathAwailable.On(this,
                                                                [this](int id) { told.push_back(fmt::format("way to {}", char(id))); });
    zones = std::make_unique<ZoneManager>(data);
    zones->Init();
  }

  char SignAt(Vector2i cell) const {
    Vector2i place = cell - corner;
    bool isDrawn = place.y >= 0 && place.y < int(picture.size()) && place.x >= 0 && place.x < int(picture[place.y].size());
    return isDrawn ? picture[place.y][place.x] : 0;
  }
  void Put(int entityId, Vector2i cell, char name) {
    Json::Object info;
    // The sign itself serves as the editor id, a as 97 for example, and is turned back into a
    // letter when events are recorded. All # share one id, so Named would find just one of them.
    info["editorId"] = int(name);
    Entity::Place place{.location = "cave1", .position = cell, .direction = Direction::se, .sceneId = profile->sceneIDGenerator->GetNew()};
    Entity& entity = *Registry().AddEntity(Entity::CreateEntity(place, entityId, &info));
    Grid().SetOnMap(entity, cell);
  }
  Entity& Named(char name) {
    for (Entity* entity : Registry().EntitiesIn("cave1")) {
      if (entity->EditorId == int(name)) return *entity;
    }
    throw std::logic_error("it is gone");
  }
  void Clear(char name) {
    Entity& entity = Named(name);
    // The grid needs the entity to know which cells to free, so it is destroyed last. The
    // ZoneManager is not told here and has to notice the change by itself.
    Grid().RemoveFromMap(entity);
    Registry().DestroyEntity(entity);
  }

  // What the explorer has reached is a dot, what he can clear a large letter, and all else lies under clouds.
  Picture Seen() {
    Picture seen = picture;
    auto& paths = zones->PathMap();
    for (int y = 0; y < int(picture.size()); ++y) {
      for (int x = 0; x < int(picture[y].size()); ++x) {
        Vector2i cell = corner + Vector2i(x, y);
        Entity* entity = Grid().GetEntity(cell);
        char& sign = seen[y][x];
        // A # has no large form, so it looks the same whether it is locked or not.
        if (entity) sign = zones->IsLocked(*entity) ? char(*entity->EditorId) : char(std::toupper(*entity->EditorId));
        else sign = paths.IsReached(paths.PlaceOf(cell)) ? '.' : '*';
      }
    }
    return seen;
  }

  // The picture's first sign lies on this cell of the grid.
  static constexpr Vector2i corner{3, 5};
  Picture picture;
  std::unique_ptr<ZoneManager> zones;
  std::vector<std::string> told;
};

TEST_F(ExpeditionTest, WhatIsClearedLetsTheExplorerGoFurther) {
  Explore({"@.a..b11", "..#..#11", "..#..#c1"});
  EXPECT_THAT(Seen(), ElementsAre("..A**b**", "..#**#**", "..#**#c*"));
  // Taking the list also empties it, so the next check sees only what came later. One # out of
  // reach is not reported.
  EXPECT_THAT(std::exchange(told, {}), ElementsAre("way to a", "way to #", "way to #"));
  EXPECT_FALSE(zones->CanClickOnMapObject(Named('b')));

  Clear('a');
  EXPECT_THAT(Seen(), ElementsAre(".....B**", "..#..#**", "..#..#c*"));
  EXPECT_TRUE(zones->CanClickOnMapObject(Named('b')));
  EXPECT_THAT(std::exchange(told, {}), testing::Contains("way to b"));

  Clear('b');
  EXPECT_THAT(Seen(), ElementsAre("........", "..#..#..", "..#..#C."));
  // The zone has to be announced before the ways to the obstacles in it.
  EXPECT_EQ(told.front(), "zone 1");
  // This cell is the left neighbour of the explorer's own, so nearness alone opens nothing.
  EXPECT_TRUE(zones->IsLocked(Vector2i(2, 5)));  // beyond the picture nothing ever opens
}

TEST_F(ExpeditionTest, HeWalksTheLastStepsToWhatHeClears) {
  Explore({"@.....a", ".######", ".......", "######b"});
  ExpeditionCharacterPathFinder finder(*zones);
  auto placeOf = [&](int x, int y) { return zones->PathMap().PlaceOf(corner + Vector2i(x, y)); };
  auto path = finder.GetPath(Named('a'), placeOf(0, 0));
  // Six free cells lead up to the obstacle, and the path keeps the last four. The obstacle's own
  // cell is the destination and not a tile to walk on.
  EXPECT_THAT(path.tiles, ElementsAre(placeOf(2, 0), placeOf(3, 0), placeOf(4, 0), placeOf(5, 0)));
  EXPECT_EQ(path.destinationPoint, placeOf(6, 0));
  EXPECT_EQ(finder.GetPath(Named('a'), placeOf(5, 0)).tiles.size(), 1u);  // he only turns round
  EXPECT_THAT(finder.GetPath(Named('b'), placeOf(0, 0)).tiles.back(), placeOf(6, 2));
}

TEST_F(ExpeditionTest, HeSaysGoodbyeFromBesideAndLooksAtThePlayer) {
  Explore({"....", "..a.", "..#.", "@#.."});
  ExpeditionCharacterPathFinder finder(*zones);
  auto placeOf = [&](int x, int y) { return zones->PathMap().PlaceOf(corner + Vector2i(x, y)); };
  auto path = finder.GetPathBeside(Named('a'), placeOf(0, 3));
  // He already stands in the right place, two cells to the left of the obstacle and two below it,
  // so the path is that one tile. From the top left corner he walks down to the same place.
  EXPECT_EQ(path.tiles, Tiles{placeOf(0, 3)});
  EXPECT_EQ(finder.GetDirectionByVector(path.destinationPoint - path.tiles.back()), Direction::se);
  path = finder.GetPathBeside(Named('a'), placeOf(0, 0));
  EXPECT_EQ(path.tiles, (Tiles{placeOf(0, 0), placeOf(0, 1), placeOf(0, 2), placeOf(0, 3)}));
}

TEST_F(ExpeditionTest, TheWayBeginsWithWhatOpensItAndNotWithWhatIsNearer) {
  Explore({"@..d#c.", "....#..", "....a..", "....#.."});
  // The d is only two cells from c, but clearing it opens nothing. The wall has its one gap at a,
  // which is therefore the first thing to clear.
  EXPECT_EQ(ExpeditionCharacterPathFinder(*zones).NextOnTheWayTo(Named('c')), &Named('a'));
}

TEST_F(ExpeditionTest, TheWayIntoAClosedZoneBeginsWithWhatOpensIt) {
  Explore({"@...a11", "b....1C"});
  // The a stands right at the edge of the zone, yet the zone is locked by b, at the other end of
  // the map.
  EXPECT_EQ(ExpeditionCharacterPathFinder(*zones).NextOnTheWayTo(Named('C')), &Named('b'));
}

TEST_F(ExpeditionTest, TalkingEndsHisWorkButNothingThatIsPaid) {
  Explore({"@..a..b"});
  auto& explorer = World::Add(std::make_unique<SceneObject>("Explorer")).Add<ExpeditionCharacter>();
  explorer.Object().Add<AnimationStates>();
  explorer.OnCreate();
  explorer.Init(corner, *zones, {.characterId = "alice"});
  std::vector<std::string> done;
  for (char name : {'a', 'b'}) {
    // Each work is handed a callback that it has to call when it is finished.
    explorer.AddObstacleInQueue(Named(name), IObstacleWorker::OnWork::OfValues([&done, name](const IObstacleWorker::Finish& finish) {
                                  done.push_back(std::string(1, name));
                                  finish();
                                }));
  }
  EXPECT_TRUE(explorer.IsObstacleInQueue(Named('b')));
  // Too short for him to get to work on the first obstacle.
  Run(0.2);
  EXPECT_THAT(done, IsEmpty());
  // Talking carries out all queued work at once and in order, before its own. Even b is done,
  // although a still stands in the only way to it.
  explorer.ShowTalkingAnimation("talk", IObstacleWorker::OnWork::OfValues([&](auto&) { done.push_back("talk"); }));
  EXPECT_THAT(done, ElementsAre("a", "b", "talk"));
  EXPECT_FALSE(explorer.IsObstacleInQueue(Named('a')));
  // He was given the zones and work that refers to done, so he has to go before they do.
  explorer.Object().DestroyNow();
}
