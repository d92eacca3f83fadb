/*
 * Follows gifts and requests between neighbours from the server into the game's mail and out
 * again. A deed is done on the server alone with Happens, AskAgain makes the managers fetch it,
 * and the message managers then hold it until it is received, runs out or loses its sender. The
 * tests compare the messages, the calls sent and the count of one item in the inventory.
 */
#include <gmock/gmock.h>

#include "game/features/social/Mail.h"
#include "game/features/social/RequestsManager.h"
#include "game/features/social/SimpleGiftManager.h"
#include "game/features/social/SocialController.h"
#include "game/features/social/WakeUpData.h"
#include "tests/city/support/Town.h"

using testing::Contains;
using testing::ElementsAre;

namespace {

constexpr int thing = 10, marlow = 2001, tilda = 2002;

std::string TownWithFriends() {
  auto folder = TownTables::Pack();
  for (auto* name : {"marlow", "tilda"}) Files::Write(folder / "profiles" / (std::string(name) + ".json"), R"({"player": {"level": 9}})");
  return "tests/city/profile.json";
}

class MailTest : public Town {
 protected:
  MailTest() : Town(TownWithFriends()) { TellAll(); }

  // What neighbours do, in the server's words. Nobody tells the game about it.
  void Happens(const std::string& deed) { server.Control("neighbour " + deed); }
  // The push channel was down for a while.
  void AskAgain() {
    // These three ask for gifts, requests and wake-ups, the sources of the messages below; TellAll
    // then brings the answers.
    SimpleGiftManager::Current()->Update(false);
    RequestsManager::Current()->UpdateData();
    WakeUpData::Current()->UpdateData();
    TellAll();
  }
  static auto Gifts() { return GiftMessagesManager::Current()->Messages(); }
  static std::vector<MailMessageType> Types() {
    std::vector<MailMessageType> types;
    for (auto& gift : Gifts()) types.push_back(gift->MessageType());
    return types;
  }
  int Things() { return profile->inventory->GetItemCount(thing); }
};

TEST_F(MailTest, EachKindOfGiftIsTakenOnceAndOnlyIfTheServerAgrees) {
  struct {
    // An empty asked means that the gift comes unprompted. The others need a request or a wake-up
    // call first, since the neighbour's deed is a reply to it.
    const char *asked, *deed;
    MailMessageType type;
    std::string call;
  } kinds[] = {
      {"", "marlow give 10", MailMessageType::CommunityGift, R"(Encouragement\ResolveEncouragements {"granted":[1]})"},
      {"marlow", "marlow answer", MailMessageType::Gift,
       R"(Request\ResolveRequest {"accepted":[],"declined":null,"expired":[],"granted":[1]})"},
      {"tilda", "tilda return", MailMessageType::WakeUpGift, R"(Request\GetWakeUpAward {"recipients":[2002]})"},
  };
  for (auto& [asked, deed, type, call] : kinds) {
    SCOPED_TRACE(deed);
    if (std::string(asked) == "marlow") RequestsManager::Current()->SendRequests({marlow}, thing, true);
    if (std::string(asked) == "tilda") WakeUpData::Current()->WakeUp(tilda);
    // The player's own call has to reach the server before the neighbour can reply to it.
    TellAll();
    Happens(deed);
    AskAgain();
    ASSERT_THAT(Types(), ElementsAre(type));
    AskAgain();
    ASSERT_EQ(Gifts().size(), 1u) << "known ones don't come twice";

    auto gift = Gifts().front();
    int before = Things();
    std::vector<GiftMessageState> states;
    gift->OnStateChanged.On(this, [&](GiftMessageState state) { states.push_back(state); });
    gift->Receive();
    // The second call must do nothing. The list of states below would otherwise hold
    // WaitingForResponse twice, and more than one item could arrive.
    gift->Receive();
    // A gift that waits for its answer no longer counts as one to receive, though it is still
    // unanswered here.
    EXPECT_EQ(GiftMessagesManager::Current()->CountToReceive(), 0);
    TellAll();
    Run(3);
    EXPECT_THAT(states, ElementsAre(GiftMessageState::WaitingForResponse, GiftMessageState::Received));
    EXPECT_THAT(lines, Contains(call));
    EXPECT_EQ(Things(), before + 1);
    EXPECT_TRUE(Gifts().empty());
    // The server must have forgotten the gift too, or it would come back with this fetch.
    AskAgain();
    EXPECT_TRUE(Gifts().empty());
  }
}

TEST_F(MailTest, WhatTheServerRefusesLeavesWithoutAnAward) {
  Leave();
  Clock::Move(std::chrono::days(8));  // neighbours have something for who comes back
  Enter();
  TellAll();
  ASSERT_THAT(Types(), ElementsAre(MailMessageType::CommunityGift, MailMessageType::WakeUpGift));
  int before = Things();
  for (auto& gift : Gifts()) gift->Receive();
  // One entry for each gift received above, in the same order: an empty list of grants for the
  // first and an empty object for the second. Neither grants anything, so the messages go and the
  // inventory stays as it was.
  server.Control(R"(answer {"response": {"batchResponse": [{"granted": []}, {}]}})");
  TellAll();
  Run(3);
  EXPECT_TRUE(Gifts().empty());
  EXPECT_EQ(Things(), before);
}

TEST_F(MailTest, ItComesInItsOrderAndLeavesInTime) {
  RequestsManager::Current()->SendRequests({marlow}, thing, true);
  WakeUpData::Current()->WakeUp(tilda);
  TellAll();
  // They happen in the reverse of the order expected below, so the list can't simply be in order
  // of arrival.
  for (auto* deed : {"marlow answer", "tilda return", "marlow give"}) Happens(deed);
  AskAgain();
  using enum MailMessageType;
  EXPECT_THAT(Types(), ElementsAre(CommunityGift, WakeUpGift, Gift));
  // A gift that answers a request is gone once four days and a second have passed. The wake-up
  // gift still stands then and is gone a day later, while the community gift outlasts both.
  Clock::Move(std::chrono::days(4) + std::chrono::seconds(1));
  Run(0.1);
  EXPECT_THAT(Types(), ElementsAre(CommunityGift, WakeUpGift));
  Clock::Move(std::chrono::days(1));
  Run(0.1);
  EXPECT_THAT(Types(), ElementsAre(CommunityGift));
}

TEST_F(MailTest, AFriendGetsWhatHeAsksForAndTheWishesOfOneWhoHasLeftGo) {
  Happens("marlow ask 10");
  Happens("marlow ask 8");
  AskAgain();
  auto& all = *RequestMessagesManager::Current();
  ASSERT_EQ(all.MessagesCount(), 2);
  all.Messages().front()->Accept();
  // The accepted request leaves the list before the server has answered.
  EXPECT_EQ(all.MessagesCount(), 1);
  TellAll();
  EXPECT_THAT(lines, Contains(R"(Request\ResolveRequest {"accepted":[1],"declined":null,"expired":[],"granted":[]})"));
  // The second request is still open, and it has to go with the friend who made it.
  SocialController::Current()->GetFriendById(marlow)->Remove();
  TellAll();
  EXPECT_EQ(all.MessagesCount(), 0);
}

}  // namespace
