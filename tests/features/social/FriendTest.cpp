/*
 * Checks how friend contacts change status and how the social controller keeps its list of them,
 * against a running town and its test server. The fixture writes the neighbours' profiles, starts
 * the town and lets the first answers in with TellAll, so a test body finds the neighbours known.
 * Some tests work on contacts built from a scrap of JSON, whose starting status can be chosen
 * freely; others go through the controller. A request stays open until TellAll, so what holds
 * while it is pending is checked before that call and the outcome after it.
 */
#include <gmock/gmock.h>

#include "game/features/social/SocialController.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;

namespace {

using enum FriendStatus;

using State = SendFriendRequestRequest::State;

// A town whose only neighbours are Marlow, a friend, and Okoro and Juno, who may become friends.
std::string TownWithNeighbours() {
  auto folder = TownTables::Pack();
  for (auto* name : {"marlow", "okoro", "juno"})
    Files::Write(folder / "profiles" / (std::string(name) + ".json"), R"({"player": {"level": 9}})");
  return "tests/city/profile.json";
}

class FriendTest : public Town {
 protected:
  // The path comes from a function that writes the profiles first, so they are on disk before Town
  // is built.
  FriendTest() : Town(TownWithNeighbours()) { TellAll(); }

  static SocialController& Social() { return *SocialController::Current(); }
  // The doubled braces are the format's escape, so the default id gives {"player_id": 77}.
  static std::shared_ptr<::Friend> Stranger(FriendStatus status, int playerId = 77) {
    return std::make_shared<::Friend>(*Json::Parse(fmt::format(R"({{"player_id": {}}})", playerId)).As<Json::Object>(), status);
  }
};

TEST_F(FriendTest, ARefreshChangesOnlyWhatFollows) {
  struct {
    // Update(told) turns before into after. A mere recommendation leaves an open request alone,
    // but it turns a refusal on either side into Other.
    FriendStatus before, told, after;
  } cases[] = {
      {RequestedTo, FriendStatus::Friend, FriendStatus::Friend},
      {SendRequestPending, FriendStatus::Friend, FriendStatus::Friend},
      {RequestedTo, DeclinedFrom, Removed},
      {RequestedTo, Recommended, RequestedTo},
      {DeclinedTo, RequestedFrom, RequestedFrom},
      {DeclinedTo, Recommended, Other},
      {DeclinedFrom, Recommended, Other},
      {OutgoingRequestCancelled, Recommended, Other},
      {IncomingRequestCancelled, Recommended, IncomingRequestCancelled},
      {IncomingRequestCancelled, Other, Other},
      {Recommended, RequestedFrom, RequestedFrom},
      {FriendStatus::Friend, Recommended, FriendStatus::Friend},
  };
  for (auto& [before, told, after] : cases) {
    auto contact = Stranger(before);
    contact->Update(told);
    EXPECT_EQ(contact->Status(), after) << NameOf(before) << " hears " << NameOf(told);
    // Friendship on either side of the update means five helps; a request that ends as Removed
    // leaves 0.
    EXPECT_EQ(contact->HelpEnergyLeft, before == FriendStatus::Friend || after == FriendStatus::Friend ? 5 : 0);
  }
}

TEST_F(FriendTest, AFriendsCityMayBeANumber) {
  // The name comes as a number and has to be read as text. The assistance is an empty array
  // instead of an object, which must still leave a friend his five helps.
  auto told = Json::Parse(R"({"city_name": 7, "source": 0, "assistance": [], "network": [{"id": 0, "social_id": 3}]})");
  ::Friend contact(*told.As<Json::Object>(), FriendStatus::Friend);
  EXPECT_EQ(contact.CityName, "7");
  EXPECT_EQ(contact.HelpEnergyLeft, 5);
}

TEST_F(FriendTest, BothSidesMayAskAtTheSameTime) {
  struct {
    FriendStatus before;
    const char* answer;
    FriendStatus after;
    int helps = 5;  // left for a friend
  } cases[] = {
      {Recommended, R"({"state": "sent"})", RequestedTo},
      {Recommended, R"({"state": "accepted"})", FriendStatus::Friend},
      {Recommended, R"({"state": "declined"})", DeclinedFrom},
      {Recommended, R"({"state": "declined", "reason": "limitReached"})", Recommended},
      {Other, R"({"state": "declined", "reason": "limitReached"})", Other},
      {RequestedFrom, R"({"state": "accepted", "assistance": {"left": 2}})", FriendStatus::Friend, 2},
      {RequestedFrom, R"({"state": "sent"})", RequestedTo},
      {RequestedFrom, R"({"state": "declined"})", IncomingRequestCancelled},
      {RequestedFrom, R"({"state": "declined", "reason": "limitReached"})", RequestedFrom},
  };
  for (auto& [before, answer, after, helps] : cases) {
    auto contact = Stranger(before, 2003);  // the server has to know him
    // The answer has to be laid ready before TellAll delivers the request. Its batch has one
    // entry, for the one request made here.
    server.Control(std::string(R"(answer {"response": {"batchResponse": [)") + answer + "]}}");
    // Only who has asked the player can be accepted; the other rows send a request of their own.
    auto result = before == RequestedFrom ? contact->AcceptFriendRequest() : contact->SendFriendRequest();
    EXPECT_FALSE(result.Done());
    EXPECT_TRUE(contact->AcceptFriendRequest().Done()) << "one question at a time";
    TellAll();
    EXPECT_TRUE(result.Done());
    EXPECT_EQ(contact->Status(), after) << NameOf(before) << " hears " << answer;
    // The helps count only for rows that end in friendship: 2 where the answer says so, otherwise
    // the default of 5.
    EXPECT_TRUE(after != FriendStatus::Friend || contact->HelpEnergyLeft == helps) << answer;
  }
}

TEST_F(FriendTest, NeighboursAnswerAndStayFriends) {
  auto* okoro = Social().GetFriendById(2003);
  ASSERT_TRUE(okoro);
  okoro->SendFriendRequest();
  TellAll();
  EXPECT_EQ(okoro->Status(), RequestedTo);
  // Okoro's yes is found on the way back in after a day. The contact is looked up anew from here
  // on, because the old pointer belongs to the town that was left.
  Leave();
  Clock::Move(std::chrono::hours(24));
  Enter();
  EXPECT_EQ(Social().GetFriendById(2003)->Status(), FriendStatus::Friend);
  Social().GetFriendById(2003)->CancelFriendRequest();  // too late
  // Marlow is gone from the list at once, before an answer. ComeBack then shows that he stays away
  // after a reload too.
  Social().GetFriendById(2001)->Remove();
  EXPECT_FALSE(Social().GetFriendById(2001));
  ComeBack();
  EXPECT_THAT(Social().WithStatus(FriendStatus::Friend), ElementsAre(Social().GetFriendById(2003)));
}

TEST_F(FriendTest, WhoComesLateHearsWhoIsLoggedIn) {
  std::vector<Socials> heard;
  Social().OnLoggedIn.On(this, [&](Socials network, bool isIn) {
    EXPECT_TRUE(isIn);
    heard.push_back(network);
  });
  EXPECT_THAT(heard, ElementsAre(Socials::Default));
}

TEST_F(FriendTest, WhoHasLoggedInTwiceLeavesAtOnce) {
  // Two log-ins must not count as two: a single LogOut has to be enough.
  for (int i = 0; i < 2; ++i) {
    Social().LogIn(Socials::Facebook, false, false);
    TellAll();
  }
  ASSERT_TRUE(Social().IsLoggedIn(Socials::Facebook));
  Social().LogOut(Socials::Facebook);
  EXPECT_FALSE(Social().IsLoggedIn(Socials::Facebook));
}

TEST_F(FriendTest, EachNetworkTakesOnlyItsOwnFriendsAway) {
  Social().UpdateFriends(Socials::Facebook, {Stranger(FriendStatus::Friend)});
  EXPECT_TRUE(Social().GetFriendById(77));
  Social().UpdateFriends(Socials::Facebook, {});
  EXPECT_TRUE(Social().GetFriendById(77)) << "he comes from the game's own network";
  EXPECT_TRUE(Social().GetFriendById(2001));
  // This list names 77 and not Marlow, and it comes from the network Marlow belongs to, so he goes
  // and one friend is left.
  Social().UpdateFriends(Socials::Default, {Stranger(FriendStatus::Friend)});
  EXPECT_EQ(Social().Friends().size(), 1u);
}

TEST_F(FriendTest, WhomALinkHasIntroducedStaysThroughARefresh) {
  Social().AddFriendsOrUpdateExisting(Socials::Default, {Stranger(Other)});
  // The empty list takes Marlow away, so the one contact counted below is 77.
  Social().UpdateFriends(Socials::Default, {});
  ASSERT_EQ(Social().Friends().size(), 1u);
  EXPECT_EQ(Social().GetFriendById(77)->Status(), Other) << "the player may be looking at his card, or at his city";
}

}  // namespace
