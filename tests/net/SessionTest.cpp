/*
 * Plays whole sessions against a steered server: how calls are gathered into batches, when a batch
 * leaves, and what ends a session. Text commands make the server answer, delay, fail or stop; the
 * tests then let time run and look at the names that arrived or the statuses that were reported. A
 * batch arrives as "batch" followed by its calls, so the sums in the tests are batches plus calls.
 * Once a session has ended, new calls are no longer sent, though batches already queued still go.
 */
#include <gmock/gmock.h>

#include "engine/files/Preferences.h"
#include "game/net/Network.h"
#include "tests/net/support/NetPlay.h"

using testing::ElementsAre;

class SessionTest : public NetPlay {};

TEST_F(SessionTest, OpensWithTheWholeProfile) {
  auto session = net->InitSession("a device");
  Run(0.2);
  ASSERT_TRUE(session.Done());
  EXPECT_TRUE(session.Result()->Find("entities"));
  EXPECT_TRUE(net->SessionId());
  EXPECT_TRUE(net->PlayerId());
}

TEST_F(SessionTest, ANumberedSessionOpensAlsoWithoutAWayForPushes) {
  net->Init();
  net->OnStatusChange().On(this, [](NetStatus, const std::string& why) { FAIL() << why; });
  // The sid comes as a number and must still be kept as the text "7"; the dispatcher names only a
  // platform.
  server.Control(R"(answer {"response": {"sid": 7, "player": {"player_id": 3}, "dispatcher": {"platform": 1}}})");
  Open();
  EXPECT_EQ(net->SessionId(), "7");
}

TEST_F(SessionTest, TenQuickCallsTravelAsNineAndOne) {
  Open();
  std::vector<int> answered;
  for (int i = 0; i < 10; ++i) net->Request().Ping({this, [&answered, i] { answered.push_back(i); }});
  net->SendCurrentBatch();
  Run(0.2);
  auto calls = TakeCalls();
  ASSERT_EQ(calls.size(), 2 + 10u) << "the player may be waiting for the tenth";
  // Index 0 is the first batch and 1 to 9 are its calls, so the second batch stands at 10 and
  // holds the tenth call.
  EXPECT_EQ(calls[1 + 9], "batch");
  EXPECT_THAT(answered, ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9));
}

TEST_F(SessionTest, ABatchLeavesWhenTheCallsPauseOrTheOldestHasWaitedLong) {
  Open();
  net->Request().Ping();
  Run(1.4);
  net->Request().Ping();
  Run(1.4);
  EXPECT_TRUE(TakeCalls().empty());
  // Nothing has left 2.8 s after the first call, because the second one began the pause anew. Now,
  // 1.6 s after the second, both go together.
  Run(0.2);
  EXPECT_EQ(TakeCalls().size(), 1 + 2u);

  // Calls a second apart leave no pause long enough, so here the age of the oldest decides: it is
  // about 6 s old when all seven go in one batch.
  for (int second = 0; second < 7; ++second) {
    net->Request().Ping();
    if (second < 6) Run(1);
  }
  Run(0.1);
  EXPECT_EQ(TakeCalls().size(), 1 + 7u);
}

TEST_F(SessionTest, ACallAloneGoesRightBehindTheWaitingBatch) {
  Open();
  for (int i = 0; i < 3; ++i) net->Request().Ping();
  // Sent on its own, this call has no "batch" before it, yet it must not overtake the three that
  // wait: they leave first, without waiting for a pause.
  net->SendRequest(std::make_unique<Request>(NetworkRequetsSimple::Ping), false, false);
  Run(0.2);
  EXPECT_THAT(TakeCalls(), ElementsAre("batch", "Ping", "Ping", "Ping", "Ping"));
}

TEST_F(SessionTest, EverythingArrivesWhileTheGameSleeps) {
  Open();
  for (int i = 0; i < 20; ++i) net->Request().Ping();
  net->OnApplicationPause(true);
  auto patienceEnds = Clock::Real() + std::chrono::seconds(5);
  while (!net->IsIdle() && Clock::Real() < patienceEnds) Workers::DeliverResults();  // no frame runs
  // Twenty calls make batches of 9, 9 and 2.
  EXPECT_EQ(TakeCalls().size(), 3 + 20u);
}

TEST_F(SessionTest, TheLastActionsArriveBeforeTheProgramEnds) {
  Open();
  for (int i = 0; i < 11; ++i) net->Request().Ping();
  net->Request().Ping(Callback<>::OfValues([this] { net->Request().Ping(); }));
  bool isAllToldBefore = false;
  net->OnLeaving.On(this, [&] { isAllToldBefore = net->IsIdle(); });
  net->OnApplicationQuit();
  EXPECT_TRUE(isAllToldBefore);
  // Twelve calls are made before the end and travel as 9 and 3; the answer to the twelfth asks for
  // a thirteenth, which takes a batch of its own.
  EXPECT_EQ(TakeCalls().size(), 3 + 13u);
}

TEST_F(SessionTest, AnIdlePingKeepsTheSessionAlive) {
  Open();
  Run(39);
  Clock::Move(std::chrono::hours(1));  // a player may set the clock
  Run(0.1);
  EXPECT_TRUE(TakeCalls().empty());
  // The ping has to arrive between 39.1 s and 42.1 s of played time; the hour added to the clock
  // must not bring it forward.
  Run(3);
  EXPECT_THAT(TakeCalls(), ElementsAre("batch", "Ping"));
}

TEST_F(SessionTest, EveryBrokenAnswerGivesItsStatus) {
  struct Case {
    const char* command;
    NetStatus status;
  };
  const Case cases[] = {
      {"fail", NetStatus::UnknownError},
      {"drop", NetStatus::UnknownError},
      {"badsign", NetStatus::OtherServerError},
      {"answer no JSON", NetStatus::OtherServerError},
      {"answer null", NetStatus::OtherServerError},
      {"answer {}", NetStatus::OtherServerError},
      {R"(answer {"response": {"batchResponse": []}})", NetStatus::OtherServerError},
      {R"(answer {"response": {}, "exception": {}})", NetStatus::OtherServerError},
      {"code 1", NetStatus::MSGINDX},
      {"code 5", NetStatus::MSGINDX},
      {"code 22", NetStatus::MSGINDX},
      {"code 3", NetStatus::Banned},
      {"code 4", NetStatus::OtherServerError},
  };
  for (auto& [command, status] : cases) {
    SCOPED_TRACE(command);
    net->Object().Add<NetworkController>();
    net = NetworkController::Instance();
    Open();
    std::vector<NetStatus> statuses;
    net->OnStatusChange().On(this, [&](NetStatus status, const std::string&) { statuses.push_back(status); });
    server.Control(command);
    net->Request().Ping({this, [] { FAIL() << "a broken answer reached its caller"; }});
    net->SendCurrentBatch();
    Run(0.2);
    // Empties the list, so that whatever is found below was sent after the end. The 2 s that
    // follow the next Ping are longer than the pause after which a batch would leave.
    TakeCalls();
    net->Request().Ping();
    Run(2);
    EXPECT_THAT(statuses, ElementsAre(status));
    EXPECT_TRUE(TakeCalls().empty()) << "something was sent after the end";
  }
}

// Else a building would wait for ever, and so would the start.
TEST_F(SessionTest, WhoeverWaitsForACallThatIsPassedOverGoesOn) {
  Open();
  net->OnStatusChange().On(this, [](NetStatus, const std::string& why) { FAIL() << why; });
  std::vector<std::string> heard;
  auto hear = [&](const char* what) { return [&heard, what](auto&&...) { heard.push_back(what); }; };
  // Answers belong to the calls by position, so the two exceptions go to ClickBuilding and
  // GoToLocation. Code 12 for a single call passes over that call without a change of status.
  server.Control(R"(answer {"response": {"batchResponse": [{"exception": {"code": 12}}, {"exception": {"code": 12}}, {}]}})");
  net->Request().ClickBuilding(7, {}, Callback<std::vector<Resource>>(this, hear("no rent")));
  net->ObserveRequest(std::make_unique<JsonRequest<>>(NetworkRequestLocation::GoToLocation)).On(this, hear("no journey"));
  net->Request().Ping(Callback<>(this, hear("pong")));
  net->SendCurrentBatch();
  Run(0.2);
  EXPECT_THAT(heard, ElementsAre("no rent", "no journey", "pong"));
}

TEST_F(SessionTest, WithoutANetworkTheSessionIsDisconnected) {
  Open();
  NetStatus status{};
  net->OnStatusChange().On(this, [&](NetStatus now, const std::string&) { status = now; });
  server.Control("stop");
  Reachability::Pretend(false);
  net->SendRequest(std::make_unique<Request>(NetworkRequetsSimple::Ping), false, false);
  Run(0.2);
  EXPECT_EQ(status, NetStatus::Disconnect);
}

TEST_F(SessionTest, AHungAnswerIsSlowFirstAndThenEndsTheSession) {
  Open();
  std::vector<NetStatus> statuses;
  net->OnStatusChange().On(this, [&](NetStatus status, const std::string&) { statuses.push_back(status); });
  server.Control("delay 60");
  net->SendRequest(std::make_unique<Request>(NetworkRequetsSimple::Ping, Json::Object(),
                                             Callback<NetResponse>(this, [](const NetResponse&) { FAIL() << "it came too late"; })),
                   false, false);
  Run(6);
  EXPECT_THAT(statuses, ElementsAre(NetStatus::SlowPing));
  Run(25);
  EXPECT_THAT(statuses, ElementsAre(NetStatus::SlowPing, NetStatus::Disconnect));
  // Goes past the 60 s of the delay, so that an answer still being passed on would hit the FAIL
  // above.
  Run(40);
}

TEST_F(SessionTest, ASlowAnswerEndsTheWaiting) {
  Open();
  std::vector<NetStatus> statuses;
  net->OnStatusChange().On(this, [&](NetStatus status, const std::string&) { statuses.push_back(status); });
  server.Control("delay 8");
  net->SendRequest(std::make_unique<Request>(NetworkRequetsSimple::Ping), false, false);
  Run(9);
  EXPECT_THAT(statuses, ElementsAre(NetStatus::SlowPing, NetStatus::Normal));
}

TEST_F(SessionTest, AFaultOfOurOwnEndsTheSessionButNotWhatIsQueued) {
  Open();
  NetStatus status{};
  std::string text;
  bool isAnswered = false;
  net->OnStatusChange().On(this, [&](NetStatus now, const std::string& why) {
    status = now, text = why;
    net->SendRequest(std::make_unique<Request>(NetworkRequetsSimple::Ping), false, false);  // which is too late
  });
  net->Request().Ping({this, [] { throw std::out_of_range("no such window"); }});
  net->SendCurrentBatch();
  // This batch is queued before the first answer is handled and throws, so it must still be sent
  // and answered. The call made in the status handler is not among those that arrive.
  net->Request().Ping({this, [&] { isAnswered = true; }});
  net->SendCurrentBatch();
  Run(0.3);
  EXPECT_EQ(status, NetStatus::ClientException);
  EXPECT_THAT(text, testing::HasSubstr("out_of_range while waiting response for 'Ping'."));
  EXPECT_TRUE(isAnswered);
  EXPECT_THAT(TakeCalls(), ElementsAre("batch", "Ping", "batch", "Ping"));
}

TEST_F(SessionTest, WhatFailsAfterTheEndGivesThePlayerNoOtherReason) {
  Open();
  net->OnStatusChange().On(
      this, [this](NetStatus, const std::string&) { server.Control(R"(answer {"exception": {"data": {"text": "#DISK_ERROR_DESC"}}})"); });
  // The throw ends the session, and the status handler then changes the server's answer. The
  // second batch, already queued, thus fails with a text of its own, which must not become the
  // reason.
  net->Request().Ping({this, [] { throw std::out_of_range("no such window"); }});
  net->SendCurrentBatch();
  net->Request().Ping();
  net->SendCurrentBatch();
  Run(0.3);
  EXPECT_EQ(TakeCalls().size(), 2 + 2u);
  EXPECT_EQ(Network::ReasonForPlayer, "") << "the next session would end with it";
}

TEST(Signature, CoversTheBytesThatAreSent) {
  Network::Server = {.HostUrl = "http://localhost/", .ApplicationKey = "abcdefghij0123456789"};
  Json::Object envelope;
  envelope["action"] = "execute";
  auto request = Network::CreateGameRequest(envelope);
  EXPECT_EQ(request.body, R"({"action":"execute"})");
  // The signature depends on the bytes of the body: another order of keys or an added space in the
  // JSON would need another value here.
  EXPECT_THAT(request.headers, ElementsAre(testing::Pair("BRM-Body-Signature", "075c53d2bb1e0af35df7b409b82c95fe")));
}
