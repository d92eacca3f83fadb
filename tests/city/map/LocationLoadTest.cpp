/*
 * Plays journeys between locations in a running game and checks what the load tells, what the map
 * holds afterwards and what the server has heard. Events and loading tags go into one list, story.
 * Play runs the game until the newest entry begins with a given text, then hands the list over and
 * leaves an empty one, so a test can stop a load at a chosen step and read only what follows. The
 * game is begun once for the whole suite.
 */
#include <SDL_video.h>
#include <gmock/gmock.h>

#include "engine/scene/Frame.h"
#include "game/assets/AssetLoads.h"
#include "game/base/DebugController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/Background.h"
#include "game/city/map/ExpansionTile.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/map/SnowfallController.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/net/NetworkController.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/start/ErrorScreen.h"
#include "game/start/StartController.h"
#include "tests/start/support/PlayedGame.h"

using testing::AnyOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

// Writes down what a load tells, in one list: its events and its tags.
class LocationLoadTest : public PlayedGame {
 protected:
  using Story = std::vector<std::string>;

  static void SetUpTestSuite() { Begin("level12"); }
  void SetUp() override {
    // Listening is possible only once the map exists. It has to begin before the first load does,
    // as the first test wants its story from "start def" on.
    ASSERT_TRUE(RunUntil([] { return MapController::Instance() && MapController::Instance()->Map; }));
    auto& map = TheMap();
    // Keeps only the pointer, which is enough because the callers pass string literals.
    auto tell = [this](const char* what) {
      return [this, what](const std::string& id, bool isFriend) { story.push_back(what + id + (isFriend ? " of a friend" : "")); };
    };
    map.OnLocationStartLoad.On(this, tell("start "));
    map.OnMapCleared.On(this, [this] { story.push_back("cleared"); });
    map.OnLocationLoaded.On(this, tell("loaded "));
    // What an answer has brought on may be over by the end of its frame.
    Frame::At(Frame::Phase::MapInput).On(this, &LocationLoadTest::NoteTag);
  }

  static Map& TheMap() { return *MapController::Instance()->Map; }
  static void Travel(const std::string& id) { MainController::Instance()->LoaderManager().LoadLocationAsync(id, false); }

  void NoteTag() {
    // A tag stays for many frames but is written down once. lastTag isn't cleared with story, so
    // the tag at which one Play stopped is not repeated at the start of the next.
    std::string tag = MainController::CurrentLoadingTag();
    if (tag.starts_with("mp") && tag != lastTag) story.push_back(lastTag = tag);
  }

  // Until a location has loaded, or the load has reached a tag.
  Story Play(const std::string& until = "loaded ") {
    // Compares only the newest entry, and only its beginning, so the default "loaded " fits any
    // location, a friend's too.
    EXPECT_TRUE(RunUntil([&] {
      NoteTag();
      return !story.empty() && story.back().starts_with(until);
    }));
    return std::exchange(story, {});
  }
  // What the server has heard of journeys.
  static Story Journeys() {
    // Sends what still waits in the batch and lets the answers come in, so that no journey is
    // missing from the requests taken below.
    NetworkController::Instance()->SendCurrentBatch();
    RunUntil([] { return NetworkController::Instance()->IsIdle(); });
    Story all = game->TakeRequests();
    // The capital letter matters: OpenLocation and GoToLocation stay, while a request with
    // "location" only among its arguments is dropped.
    std::erase_if(all, [](auto& line) { return line.find("Location") == line.npos; });
    return all;
  }
  static Story NamesOfChildren(const SceneObject& object) {
    Story names;
    for (SceneObject* child : object.ChildList()) names.push_back(child->name);
    return names;
  }
  static size_t CountEntitiesIn(const std::string& location) { return Player::City().EntitiesIn(location).size(); }

  Story story;
  std::string lastTag;
};

TEST_F(LocationLoadTest, GoesThroughItsStepsInOrder) {
  // The order is not that of the numbers: the tags from mp7.1 to mp7.e come between mp12 and mp13.
  // The map is cleared only after mp5, so the old location stays up through the first steps.
  EXPECT_THAT(Play(), ElementsAre("start def", "mp1", "mp2", "mp3", "mp4", "mp5", "cleared", "mp6", "mp7", "mp8", "mp9", "mp10", "mp11",
                                  "mp12", "mp7.1", "mp7.2", "mp7.e", "mp13", "mp14", "mp15", "mp16", "loaded def"));
  EXPECT_THAT(Journeys(), ElementsAre(R"(  GoToLocation {"location":"def"})"));
}

TEST_F(LocationLoadTest, OpensALocationWhenThePlayerFirstComes) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  // The result is dropped. The call only takes away the journeys made so far, so that the check at
  // the end counts from here.
  Journeys();
  Travel("valley");
  // Stops as soon as the journey has begun, so that the player can turn back before it gets
  // anywhere.
  Play("start ");
  Travel("def");  // the player turns back while the answer is on its way
  Play("mp3");
  Travel("valley");
  Play();
  EXPECT_GT(CountEntitiesIn("valley"), 0);
  EXPECT_EQ(TheMap().Entities().size(), CountEntitiesIn("valley"));
  // The valley is opened by the first journey even though the player turned back, so the second
  // one is an ordinary GoToLocation.
  EXPECT_THAT(Journeys(), ElementsAre(R"(  OpenLocation {"location":"valley"})", R"(  GoToLocation {"location":"def"})",
                                      R"(  GoToLocation {"location":"valley"})"));
}

TEST_F(LocationLoadTest, GroundSaysWhatItIs) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  Travel("def");
  Play();
  auto& scenery = TheMap().Background();
  Vector2i home(Vector2(MapUtils::MakePixelsFromIsometric({51, 88}))), corner(scenery.Rect.Min());
  EXPECT_THAT(scenery.GetSurfaceTypeAtPoint(home), AnyOf(SurfaceType::grass, SurfaceType::snow));
  // The corners of the picture and points beyond it must answer water too, so coordinates outside
  // the ground have to be handled and not looked up.
  for (Vector2i sea : {corner, corner - Vector2i(900, 900), Vector2i(scenery.Rect.Max()), Vector2i(scenery.Rect.Max()) + Vector2i(1, 1)}) {
    EXPECT_EQ(scenery.GetSurfaceTypeAtPoint(sea), SurfaceType::water);
  }
  EXPECT_EQ(Background().GetSurfaceTypeAtPoint(home), SurfaceType::whatever) << "without a map of the ground";

  // Nor does land change hands when no host has its picture.
  auto& land = *TheMap().Expansions;
  // A fresh grid, so that what is open in it can only come from MarkLand below and not from the
  // load before.
  Grid grid;
  grid.Init(*TheMap().CurrentLocation);
  // No host is given here, and still {51, 88} must come out open and {78, 85} closed.
  land.Start(land.Reuse("def", nullptr));
  land.MarkLand(grid);
  EXPECT_TRUE(grid.IsLandOpen({51, 88}));
  EXPECT_FALSE(grid.IsLandOpen({78, 85}));
}

// Early, with the scenery on its way, while entities are placed, and when the location shows already.
TEST_F(LocationLoadTest, OnlyTheLastLoadFinishes) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  // Each tag stops the journey to def at another step before the valley takes over. From then on
  // only the valley may report, and nothing of def may be left on the map.
  for (std::string tag : {"mp3", "mp4", "mp7.1", "mp7.2", "mp15"}) {
    Travel("def");
    Play(tag);
    // A load keeps the screen awake. The load that is cut off never reaches its end, so the one
    // that replaces it has to leave the screen saver and the loading priority as they were.
    EXPECT_FALSE(SDL_IsScreenSaverEnabled());
    Travel("valley");
    Story rest = Play();
    // Play emptied the story at the tag, so the first entry is the start of the new journey.
    EXPECT_EQ(rest.front(), "start valley") << tag;
    EXPECT_EQ(rest.back(), "loaded valley") << tag;
    EXPECT_EQ(std::ranges::count(rest, "loaded def"), 0) << tag;
    EXPECT_EQ(TheMap().Entities().size(), CountEntitiesIn("valley")) << tag;
    // ElementsAre allows no other children, so scenery of def that arrived late would fail here.
    EXPECT_THAT(NamesOfChildren(TheMap().Background().Object()), ElementsAre("valley_pref", "valley")) << tag;
    EXPECT_THAT(NamesOfChildren(TheMap().Object()), Contains("valley_background")) << tag;
    EXPECT_THAT(NamesOfChildren(TheMap().Object()), Not(Contains("def_background"))) << tag;
    EXPECT_TRUE(SDL_IsScreenSaverEnabled());
    EXPECT_EQ(AssetLoads::backgroundLoadingPriority, Priority::Normal);
  }
  Travel("def");
  Play("mp7.2");
  // No other load follows this time, so StopLoading itself has to put both settings back.
  TheMap().StopLoading();
  EXPECT_TRUE(SDL_IsScreenSaverEnabled());
  EXPECT_EQ(AssetLoads::backgroundLoadingPriority, Priority::Normal);
}

TEST_F(LocationLoadTest, FriendsCityLeavesThePlayersOwnAlone) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  // Counted before the visits. A friend's entities live in a registry of their own, so this number
  // must be the same after coming home.
  size_t own = Player::City().Entities.Count();
  auto& friends = *FriendProfileController::Instance();
  // The second visit begins in the friend's city and not at home, so it also covers a friend's
  // city replacing another.
  for (int visit = 0; visit < 2; ++visit) {
    friends.LoadFriendCity(2001);
    EXPECT_EQ(Play().back(), "loaded def of a friend");
    EXPECT_EQ(TheMap().Registry(), friends.EntityController.get());
    EXPECT_FALSE(TheMap().Entities().empty());
  }
  friends.LeaveFriendCity();
  EXPECT_EQ(Play().back(), "loaded def");
  EXPECT_EQ(Player::City().Entities.Count(), own);
  // The friend's controller may outlast the journey home by some frames, so the test waits for it
  // to go.
  EXPECT_TRUE(RunUntil([&] { return !friends.EntityController; })) << "nothing goes on there after the visit";
}

TEST_F(LocationLoadTest, UnknownLocationIsNamedAndNothingElseHappens) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  // The error must come straight out of the call and name the place. FAIL ends the test if nothing
  // is thrown.
  try {
    Travel("moon");
    FAIL() << "there is no such place";
  } catch (const std::exception& error) {
    EXPECT_NE(std::string(error.what()).find("moon"), std::string::npos);
  }
  EXPECT_FALSE(MainController::Instance()->LoaderManager().IsLoading());
}

TEST_F(LocationLoadTest, SnowFallsAtHomeInWinterWhileThePlayerLikesIt) {
  using namespace std::chrono;
  // A window that covers the map, like the bonus of the day, lets the snow rest.
  auto snows = [] {
    auto all = World::FindAll<SnowfallController>(true);
    // A controller can exist and still be switched off, so both are asked.
    return !all.empty() && all.front()->Object().IsActive();
  };
  // January comes last, so the checks after the loop begin in a city where it snows.
  for (auto day : {2030y / July / 15, 2031y / January / 15}) {
    StartController::Instance()->LoadMainScene();
    // The clock is moved only when the old city has gone, so that the new load finds the new day.
    // Without this wait the IsLoaded below would hold at once, for the old city.
    ASSERT_TRUE(RunUntil([] { return !IsLoaded(); }));
    Clock::Hold(Moment(sys_days(day)));
    ASSERT_TRUE(RunUntil(IsLoaded));
    EXPECT_EQ(snows(), day.month() == January);
  }
  SnowfallController::ToggleSnowfall();
  EXPECT_FALSE(snows());
  // The second toggle shows that the snow returns, and it also leaves the setting as it was found.
  SnowfallController::ToggleSnowfall();
  EXPECT_TRUE(snows());
  Travel("valley");
  ASSERT_TRUE(RunUntil([] { return TheMap().CurrentLocationRxProperty().Value().location == "valley"; }));
  // Away from home there is no controller at all, not just one that rests.
  EXPECT_TRUE(World::FindAll<SnowfallController>(true).empty());
}

TEST_F(LocationLoadTest, GameStartsWhereverThePlayerHasGoneMeanwhile) {
  StartController::Instance()->LoadMainScene();
  // Breaks into the very first load while entities are being placed. The start must still come to
  // its end, though in another location than it set out for.
  ASSERT_TRUE(RunUntil([] { return MainController::CurrentLoadingTag() == "mp7.1"; }));
  Travel("valley");
  ASSERT_TRUE(RunUntil(IsLoaded));
  EXPECT_EQ(TheMap().CurrentLocationRxProperty().Value().location, "valley");
}

TEST_F(LocationLoadTest, JourneyThatBreaksOffEndsTheSession) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  // The listener throws from inside the load, after mp5, so the journey breaks in the middle and
  // not at its start.
  TheMap().OnMapCleared.On(this, [] { throw std::runtime_error("the road is gone"); });
  Travel("valley");
  EXPECT_TRUE(RunUntil([] { return !World::FindAll<ErrorScreen>(true).empty(); }));
  // A load that ends with an error must let the screen saver back on as well.
  EXPECT_TRUE(SDL_IsScreenSaverEnabled());
  World::FindAll<ErrorScreen>(true).at(0)->Reload();
  EXPECT_TRUE(RunUntil([] { return !IsLoaded(); }));  // first the old city takes its leave
  EXPECT_TRUE(RunUntil(IsLoaded));
  EXPECT_EQ(TheMap().CurrentLocationRxProperty().Value().location, "def");
}

TEST_F(LocationLoadTest, WhoWorksOnALocationLooksAtItWithoutTheServer) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  Journeys();
  // A reference, so setting it changes the game's own switch. It is turned off again below,
  // because the game goes on after this test.
  auto& isLocal = DebugController::Instance().LoadExpeditionLocal;
  isLocal = true;
  Travel("UFO03");
  Play();
  size_t count = CountEntitiesIn("UFO03");
  EXPECT_GT(count, 0);
  auto locksAZone = [](Entity& entity) { return entity.Location == "UFO03" && entity.EditorId; };
  EXPECT_TRUE(Player::City().Entities.HaveEntity(locksAZone));
  Travel("def");
  Play();
  Travel("UFO03");
  Play();
  isLocal = false;
  // The second visit finds the same number, so the entities were neither added twice nor lost on
  // the way.
  EXPECT_EQ(CountEntitiesIn("UFO03"), count);
  // Of the three journeys only the one back to def has reached the server.
  EXPECT_THAT(Journeys(), ElementsAre(R"(  GoToLocation {"location":"def"})"));
}

TEST_F(LocationLoadTest, ExpeditionHasARiverAndNoLandForSale) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  Travel("ruins");
  Play();
  // The order counts as well: the river comes after the ground, and the roads come last.
  EXPECT_THAT(NamesOfChildren(TheMap().Background().Object()), ElementsAre("ruins_pref", "ruins", "ruins_river", "ruins_roads_pref"));
  EXPECT_EQ(TheMap().Background().Rect.Min(), Vector2(-2880, -2304));  // a tile wider to each side than its land
  // Nothing is offered for sale and yet the land is open, so an expedition needs no purchase
  // before something can stand there.
  EXPECT_EQ(TheMap().Expansions->NextToBuy({24, 24}), std::nullopt);
  EXPECT_TRUE(TheMap().Grid.IsLandOpen({24, 24}));
}

// The valley is another size than the map on the screen, and only what is near is wild.
TEST_F(LocationLoadTest, LandOfAnotherLocationShowsItself) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  // Stays empty until the callback has come, which is what the wait below looks for.
  std::optional<MapExpansionsData> shown;
  Callback<MapExpansionsData> show(this, [&](const MapExpansionsData& land) { shown = land; });
  auto& preview = ExpansionsHelper::CreateExpansions("valley", {49, 8}, {0, 7000}, show);
  ASSERT_TRUE(RunUntil([&] { return shown.has_value(); }));
  EXPECT_EQ(shown->tilesById.size(), 9);
  EXPECT_EQ(shown->expansionsById.size(), 2);
  // Numbers above 30000 belong to the valley, so this is its piece 19. It has one child, while
  // piece 32 has none.
  EXPECT_EQ(NamesOfChildren(shown->tilesById.at(30019)->Object()).size(), 1);  // a rope towards the open middle
  EXPECT_TRUE(shown->tilesById.at(30032)->Object().ChildList().empty());
  Expansions::CloseLocationBuildingWindow(preview);
  // The background may take some frames to go after the window is closed, so its absence is waited
  // for.
  EXPECT_TRUE(RunUntil([&] { return !shown->background; }));

  // Without this the valley's data would still be there and the last check would pass by itself.
  shown.reset();
  // No frame runs between this call and the check, so the callback has to come during the call.
  Expansions::CloseLocationBuildingWindow(ExpansionsHelper::CreateExpansions("atlantis", {}, {}, show));
  EXPECT_TRUE(shown) << "without pictures nobody waits for them";
}

TEST_F(LocationLoadTest, ExpeditionWithoutItsLayoutEndsTheSession) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  // Unlike the moon above, the desert is entered in the tables, so Travel accepts it and the
  // failure comes later, during the load.
  DbLocation desert{.id = "desert", .isExpedition = true};
  DataBaseController::Instance().locationsDB->db.locations.push_back(desert);
  Travel("desert");
  EXPECT_TRUE(RunUntil([] { return !Scene::IsLoaded(StartController::MAIN_SCENE); }));
  EXPECT_EQ(World::FindAll<ErrorScreen>(true).size(), 1);
  // Play isn't used here, as it would wait for an ending that must not come. The listeners fill
  // story all the same.
  EXPECT_EQ(std::ranges::count(story, "loaded desert"), 0);
  World::FindAll<ErrorScreen>(true).at(0)->Reload();
  EXPECT_TRUE(RunUntil([] { return !IsLoaded(); }));  // first the old city takes its leave
  EXPECT_TRUE(RunUntil(IsLoaded));
}

}  // namespace
