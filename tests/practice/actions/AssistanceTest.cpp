/*
 * Checks help between friends both ways: what the player gives with AssistFriend, and what he gets
 * when UseAssistance redeems a key that a friend has offered. With gives the record kept for one
 * friend, through which the tests set the relation and the offered keys directly. Buildings and
 * productions are set by hand as well, so that their end lies just where a case needs it.
 */
#include "practice/Neighbours.h"
#include "tests/practice/support/Bookkeeping.h"

using AssistanceTest = Bookkeeping;

TEST_F(AssistanceTest, AFriendIsVisitedAndHelpedFiveTimes) {
  auto friends = Ask("Friend\\GetFriends", "{}");
  int id = 0;
  friends.Find("friends")->As<Json::Array>()->front().As<Json::Object>()->Find("player_id")->Get(id);
  auto help = [id](int sceneId) {
    return fmt::format(R"({{"sceneId": {}, "awardId": 1, "game_friend_id": {}, "entity_id": 1}})", sceneId, id);
  };
  EXPECT_TRUE(Ask("Friend\\GetFriendInfo", fmt::format(R"({{"game_friend_id": {}}})", id)).Find("entities"));
  for (int building = 1; building <= 5; ++building) Ask("Assistance\\AssistFriend", help(building));
  // Five buildings were helped, so the sixth is refused, and making friends anew must not bring
  // more help that day.
  EXPECT_NE(Refused("Assistance\\AssistFriend", help(6)), "");
  auto& friendship = With(player, id);
  friendship.relation = Relation::Asks;  // the two have parted, and make friends again
  auto answer = Ask("Friend\\SendFriendRequest", fmt::format(R"({{"game_friend_id": {}, "by_link": false}})", id));
  // The 5 is what Member gives if "left" is missing, so a missing number can't pass for 0.
  EXPECT_EQ(Member<int>(*ObjectIn(answer, "assistance"), "left", 5), 0);

  Wait(24 * 3600);
  // He parted from the friend 25 seconds ago, so the late call is still accepted, but it brings no
  // awards.
  friendship.relation = Relation::Stranger, friendship.partedOn = UnixTime() - 25;  // the player's call had to wait for another
  EXPECT_TRUE(Ask("Assistance\\AssistFriend", help(1)).Find("awards")->As<Json::Array>()->empty());
}

// A friend's help finds the goods ready by the player's clock, a moment before they are so by the server's.
TEST_F(AssistanceTest, AWorkThatAFriendEndsIsPaidBeforeTheNextOneBegins) {
  constexpr int flowerShop = 57, bouquet = 104;
  player.entities.push_back({.sceneId = 7, .entityId = flowerShop, .x = 50, .y = 94});
  player.readyBuildings[7] = {};
  std::string start = fmt::format(R"({{"productionId": 1, "entityId": {}, "buildingSceneId": 7}})", flowerShop);
  Ask("Building\\StartProduction", start);
  EXPECT_NE(Refused("Building\\StartProduction", start), "");
  Wait(59);
  // An offer is a key together with the scene id of the building it is for.
  With(player, 2001).offered = {{"a key", 7}};
  std::string help = fmt::format(R"({{"sceneId": 7, "entity_id": {}, "type": "production", "assistKey": "a key"}})", flowerShop);
  Ask("Assistance\\UseAssistance", help);
  EXPECT_NE(Refused("Assistance\\UseAssistance", help), "") << "it counts once";
  // The same start was refused while the work went on. Now it goes through, and the finished
  // bouquet must be in the inventory already.
  Ask("Building\\StartProduction", start);
  EXPECT_EQ(player.inventory[bouquet], 1);
}

// The books know an end for every finished building, but only a house has earned something by then.
TEST_F(AssistanceTest, AFriendsHelpCollectsWhatIsReadyAndElseNothing) {
  constexpr int house = 1, flowerShop = 57;
  struct {
    int building, secondsOver;
    bool isAtWork, brings;
  } cases[] = {{house, 100, false, true},
               {house, 5, false, false},
               {house, -100, false, false},
               {flowerShop, 100, false, false},
               {flowerShop, 100, true, true}};
  for (auto& [building, secondsOver, isAtWork, brings] : cases) {
    // A negative secondsOver puts the end ahead: -100 means that it comes in 100 seconds.
    int64_t end = UnixTime() - secondsOver;
    player.entities = {{.sceneId = 7, .entityId = building}};
    player.readyBuildings[7] = {.sceneId = 7, .timeleft = end};
    // What the case before had at work must not count for this one.
    player.productions.clear();
    // The flower shop's two cases differ in this entry alone: 100 seconds past its end, the
    // building brings nothing without a production and awards with one.
    if (isAtWork) player.productions[7] = {1, end};
    With(player, 2001).offered = {{"a key", 7}};
    std::string type = building == house ? "building" : "production";
    auto answer = Ask("Assistance\\UseAssistance",
                      fmt::format(R"({{"sceneId": 7, "entity_id": {}, "type": "{}", "assistKey": "a key"}})", building, type));
    EXPECT_EQ(answer.Find("awards") != nullptr, brings) << building << " " << secondsOver;
  }
}

TEST_F(AssistanceTest, AFriendsHelpComesToNothingWhereNothingIsMade) {
  constexpr int sawmill = 600;
  auto& marlow = Neighbour::All().front();
  player.entities = {{.sceneId = 7, .entityId = sawmill}};
  player.readyBuildings[7] = {.sceneId = 7, .timeleft = 0};  // finished long ago
  With(player, marlow.id).offered = {{"a", 7}};
  // The call isn't refused though the sawmill has nothing at work, and it uses up the offer.
  EXPECT_EQ(Refused("Assistance\\UseAssistance", R"({"sceneId": 7, "entity_id": 600, "type": "production", "assistKey": "a"})"), "");
  EXPECT_TRUE(With(player, marlow.id).offered.empty());
}
