/*
 * Checks how pushed messages and lost connections reach the game, against a server that the tests
 * steer by text commands such as "push", "stop" and "start". Handlers write what they hear into
 * one list, and counters record connections, failures and calls for an update. Because noticing a
 * lost connection takes real time, the longer waits are for a condition, with real and played time
 * moving together.
 */
#include <gmock/gmock.h>

#include "game/net/PushMessenger.h"
#include "tests/net/support/NetPlay.h"

class PushTest : public NetPlay {
 protected:
  using Type = PushMessenger::MessageType;

  void Listen(Type type, const char* name) {
    PushMessenger::Instance()->Subscribe(type, {this, [this, name](const Json::Object& message) {
                                                  const Json* id = message.Find("friend_id");
                                                  heard.push_back(name + (id ? " " + id->Write() : ""));
                                                }});
  }
  // A broken connection takes real time until it is noticed.
  template <class Condition>
  bool RunUntil(Condition condition) {
    // Gives up after 5000 rounds, which is at least 10 s of real sleep and 1000 s of played time;
    // a wait of one played minute costs about 300 rounds. The condition is asked once more at the
    // end, so the last round counts too.
    for (int i = 0; i < 5000 && !condition(); ++i) {
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
      Run(0.2);
    }
    return condition();
  }

  std::vector<std::string> heard;
};

TEST_F(PushTest, MessagesWaitForTheLoginAndReachTheirHandlersInOrder) {
  bool isConnected = false;
  PushMessenger::DEBUG_OnConnected.On(this, [&] { isConnected = true; });
  Open();
  Listen(Type::wake_up, "woken by");
  Listen(Type::assist_key, "helped by");
  ASSERT_TRUE(RunUntil([&] { return isConnected; }));
  // The second message has the type wake_up as well, but it carries an assist_key and must reach
  // the other handler, as "helped by 2". Nobody here listens for the last two, so they leave no
  // trace.
  for (auto* message : {R"({"type": "wake_up", "friend_id": 1})", R"({"type": "wake_up", "assist_key": "k", "friend_id": 2})",
                        R"({"type": "gossip"})", R"({"type": "create"})"}) {
    server.Control(std::string("push ") + message);
  }
  Run(0.1);
  EXPECT_TRUE(heard.empty());
  PushMessenger::Instance()->OnLoggedIn(true);
  // No Run comes between the login and this check: the waiting messages must be handed out within
  // OnLoggedIn itself.
  EXPECT_THAT(heard, testing::ElementsAre("woken by 1", "helped by 2"));
  server.Control(R"(push {"type": "wake_up", "friend_id": 3})");
  Run(0.1);
  EXPECT_EQ(heard.size(), 3u) << "no frame comes before what has been pushed";
}

TEST_F(PushTest, WhoeverGetsThroughLateAsksForWhatWasMissed) {
  int updates = 0, failures = 0;
  PushMessenger::DEBUG_OnConnectionFail.On(this, [&] { ++failures; });
  auto session = net->InitSession("a device");
  while (!session.Done()) Run(0.05);
  PushMessenger::Instance()->OnUpdateData.On(this, [&] { ++updates; });
  while (HttpClient::CountUnderway() > 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  server.Control("stop");  // the game knows the way, but nobody is there any more
  ASSERT_TRUE(RunUntil([&] { return failures == 1; }));
  server.Control("start");
  EXPECT_TRUE(RunUntil([&] { return updates == 1; }));
}

TEST_F(PushTest, AConnectionThatBreaksComesBackAndAsksForWhatWasMissed) {
  int connected = 0, updates = 0, failures = 0;
  PushMessenger::DEBUG_OnConnected.On(this, [&] { ++connected; });
  PushMessenger::DEBUG_OnConnectionFail.On(this, [&] { ++failures; });
  Open();
  PushMessenger::Instance()->OnUpdateData.On(this, [&] { ++updates; });
  ASSERT_TRUE(RunUntil([&] { return connected == 1; }));
  server.Control("stop");
  ASSERT_TRUE(RunUntil([&] { return failures == 1; })) << "nobody is there";
  EXPECT_EQ(updates, 0) << "a call that fails would end the session";
  server.Control("start");
  EXPECT_TRUE(RunUntil([&] { return connected == 2; })) << "after a minute";
  EXPECT_TRUE(RunUntil([&] { return updates == 1; })) << "nobody listened in between";
}
