/*
 * Plays visits to other cities in a whole running game: helping a building there, becoming friends
 * during the visit, and turning back while the city still loads. Loading spreads over many frames,
 * so the tests wait with RunUntil on IsThere, IsHome or a HUD type before they go on. The suite
 * begins its level once and SetUp waits until it is loaded, so a test has to bring the player home
 * before it ends.
 */
#include <gmock/gmock.h>

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/hud/DefHud.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/MapController.h"
#include "game/city/tooltips/TooltipBase.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/social/FriendVisits.h"
#include "game/features/social/HudFriend.h"
#include "game/features/social/SocialController.h"
#include "game/net/NetworkController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"
#include "tests/start/support/PlayedGame.h"

namespace {

constexpr int marlow = 2001;

class VisitTest : public PlayedGame {
 protected:
  static void SetUpTestSuite() { Begin("level12"); }
  void SetUp() override { ASSERT_TRUE(RunUntil(IsLoaded)); }

  static FriendVisits& Visits() { return *FriendVisits::Current(); }
  static Friend& Marlow() { return *SocialController::Current()->GetFriendById(marlow); }
  // The flag on the map alone would not do, because the map and the game around it must both have
  // finished loading. IsHome differs only in that flag.
  static bool IsThere() { return MapController::Instance()->Map->IsFriend && MapController::Instance()->Map->IsLoaded && IsLoaded(); }
  static bool IsHome() { return !MapController::Instance()->Map->IsFriend && MapController::Instance()->Map->IsLoaded && IsLoaded(); }
};

TEST_F(VisitTest, ABuildingTakesHelpWithinTheLimits) {
  Visits().LoadFriendCity(Marlow());
  ASSERT_TRUE(RunUntil(IsThere));
  auto& city = *FriendProfileController::Instance()->EntityController;
  // Takes a house that can be helped as things stand, so a refusal in the table comes from what
  // the row tells.
  Entity* house = city.Entities.FirstOrDefault([](Entity& entity) { return Visits().CanHelpFriendBuilding(entity); });
  ASSERT_TRUE(house);
  // Raises an answer with this assistance as if the server had just told it, and gives back
  // whether the house can still be helped. {id} becomes the scene id of the house, and doubled
  // braces become single ones.
  auto told = [&](const std::string& assistance) {
    std::string json = fmt::format(fmt::runtime(assistance), fmt::arg("id", house->SceneId));
    auto answer = std::make_shared<Json::Object>();
    (*answer)["assistance"] = Json::Parse(json);
    FriendProfileController::Instance()->OnCityTold.Raise(answer);
    return Visits().CanHelpFriendBuilding(*house);
  };
  // The rows run in order on one shared state. Available and used are added up: 1 + 399 = 400
  // closes the house, while 4 + 3 = 7 doesn't. Available has a bound of its own as well, so 5 + 0
  // is refused.
  struct {
    const char* assistance;
    bool canHelp;
  } cases[] = {
      {R"({{}})", true},
      {R"({{"player": [{id}]}})", false},
      {R"({{"friend": {{"{id}": {{"available": 4, "used": 3}}}}}})", true},
      {R"({{"friend": {{"{id}": {{"available": 5, "used": 0}}}}}})", false},
      {R"({{"friend": {{"{id}": {{"available": 1, "used": 399}}}}}})", false},
      {R"({{"friend": {{"1": {{"available": 0, "used": 4000}}}}}})", false},
      {R"({{"friend": {{"1": {{"available": 0, "used": 4000}}, "2": {{"available": 0, "used": 1}}}}}})",
       true},  // the last one's sum stands
      {R"({{"friend": {{"1": {{"available": 2000, "used": 0}}}}}})", false},
      {R"({{"limit": {{"SCENE": 400, "SCENE_AVAILABLE": 2, "DAY": 9, "DAY_AVAILABLE": 9}}, "friend": {{"{id}": {{"available": 2, "used": 0}}}}}})",
       false},
      {R"({{"friend": {{"{id}": {{"available": 1, "used": 0}}}}}})", true},  // new limits stay until others come
  };
  // The last row has to leave the house open, because the help below is really given.
  for (auto& [assistance, canHelp] : cases) EXPECT_EQ(told(assistance), canHelp) << assistance;

  int helps = 0;
  Player::Events().OnHelpFriend.On(this, [&](int) { ++helps; });
  EXPECT_TRUE(Visits().TryToHelp(dynamic_cast<BuildingEntity&>(*house)));
  // The help costs one of five at once, before an answer; the second try on the same house is
  // refused.
  EXPECT_EQ(Marlow().HelpEnergyLeft, 4);
  EXPECT_FALSE(Visits().TryToHelp(dynamic_cast<BuildingEntity&>(*house)));
  EXPECT_TRUE(RunUntil([] { return dynamic_cast<HUDFriend*>(UIController::Instance()->Hud()); }));
  FriendProfileController::Instance()->LeaveFriendCity();
  EXPECT_TRUE(RunUntil(IsHome));
  // Sent after the player is home, so the answer finds the friend's city closed. The event must
  // still come, and only once.
  NetworkController::Instance()->SendCurrentBatch();  // the help is one of today's
  EXPECT_TRUE(RunUntil([] { return NetworkController::Instance()->IsIdle(); }));
  EXPECT_EQ(helps, 1) << "also for who leaves before the answer";
  Visits().OnOneShotTutorial.On(this, [](const std::string& lesson) { ADD_FAILURE() << lesson << ", and he is at home already"; });
  // Thanks that arrive late, when the visit is over, must not start a lesson.
  FriendProfileController::Instance()->OnLastHelpThanked.Raise();
  Clock::Move(std::chrono::hours(24));
  EXPECT_TRUE(RunUntil([] { return Marlow().HelpEnergyLeft == 5; })) << "the next day";
}

TEST_F(VisitTest, WhoBecomesAFriendDuringTheVisitCanBeHelpedAtOnce) {
  Friend& stranger = *SocialController::Current()->RecommendedFriends().at(0);
  Visits().LoadFriendCity(stranger);
  ASSERT_TRUE(RunUntil(IsThere));
  // True when something on the map shows a tooltip. Empty entries and entities without a behaviour
  // are passed over.
  auto hasSigns = [] {
    auto entities = MapController::Instance()->Map->Entities();
    return std::ranges::any_of(entities,
                               [](auto& entity) { return entity && entity->EntityBehaviour && entity->EntityBehaviour->Tooltip; });
  };
  EXPECT_FALSE(hasSigns());
  stranger.SendFriendRequest();
  // Waits for the request's answer first, so that it can't come after the update below and change
  // the status again.
  ASSERT_TRUE(RunUntil([&] { return stranger.Status() == FriendStatus::RequestedTo; }));
  stranger.Update(FriendStatus::Friend);
  EXPECT_TRUE(Visits().FriendCanAcceptHelp());
  EXPECT_TRUE(RunUntil(hasSigns));
  // Ending the friendship has to take the signs away during the same visit.
  stranger.OnRemoved();
  EXPECT_FALSE(Visits().FriendCanAcceptHelp());
  EXPECT_TRUE(RunUntil([&] { return !hasSigns(); }));
  FriendProfileController::Instance()->LeaveFriendCity();
  EXPECT_TRUE(RunUntil(IsHome));
}

TEST_F(VisitTest, TheWayHomeStopsAVisitThatStillLoads) {
  for (int frames : {0, 1, 5, 20}) {
    Visits().LoadFriendCity(Marlow());
    int passed = 0;
    // Counts checks instead of looking at the game: with 0 the first check is enough, with 5 it
    // takes the sixth. The way home so begins at different points of the loading.
    RunUntil([&] { return ++passed > frames; });
    FriendProfileController::Instance()->LeaveFriendCity();
    ASSERT_TRUE(RunUntil(IsHome)) << "after " << frames << " frames";
    EXPECT_FALSE(Visits().Visited());
    // The home HUD has to be back before the next round sets out again.
    EXPECT_TRUE(RunUntil([] { return dynamic_cast<DefHud*>(UIController::Instance()->Hud()); }));
  }
}

}  // namespace
