/*
 * Follows log lines to the server: those the logger sends itself, and a record that stays in the
 * preferences until it can be delivered. Both arrive in the same list of received lines, which the
 * tests compare.
 */
#include <gmock/gmock.h>

#include "engine/files/Preferences.h"
#include "game/net/DelayedLogSender.h"
#include "game/net/KibanaLogger.h"
#include "tests/net/support/NetPlay.h"

using testing::ElementsAre;
using testing::HasSubstr;

class RemoteLogTest : public NetPlay {
 protected:
  RemoteLogTest() {
    // Preferences outlive the fixture, so a record left by an earlier test would be sent in this
    // one.
    Preferences::Delete("ForceReloadMessage");
    logger = &main->Object().Add<KibanaLogger>();
  }
  KibanaLogger* logger;
};

TEST_F(RemoteLogTest, ErrorsTravelOnceAndWarningsEachTime) {
  for (int i = 0; i < 2; ++i) {
    KibanaLogger::Log("lost", "here", LogLevel::error);
    KibanaLogger::Log("odd", LogLevel::warning);
  }
  Run(0.2);
  EXPECT_THAT(lines, testing::UnorderedElementsAre(HasSubstr("lost"), HasSubstr("odd"), HasSubstr("odd")));
}

TEST_F(RemoteLogTest, ARecordOfTheEndGoesOutAtTheNextStart) {
  DelayedLogSender::Instance().AddLog("ForceReload", LogLevel::warning);
  // Only one record is held and the first one wins: a single line with "ForceReload" is expected
  // at the end.
  DelayedLogSender::Instance().AddLog("the second is too late");
  server.Control("fail");
  DelayedLogSender::Instance().TrySendLogs();
  Run(0.2);
  // A failed sending must leave the record stored; it may go only after one that succeeds.
  EXPECT_TRUE(Preferences::Has("ForceReloadMessage"));

  logger->DestroyNow();
  main->Object().Add<KibanaLogger>();
  Run(60);
  DelayedLogSender::Instance().TrySendLogs();
  Run(0.2);
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_THAT(lines[0], testing::AllOf(HasSubstr(R"("message":"ForceReload")"), HasSubstr(R"("log_level":"warning")"),
                                       HasSubstr(R"("timestamp":1717200000)")));
  EXPECT_FALSE(Preferences::Has("ForceReloadMessage"));
}

TEST_F(RemoteLogTest, StoredTextsOfAnyFormAreSent) {
  // Bare text and JSON without a logLevel both count as an error, and "WARNING" is sent in small
  // letters.
  const std::pair<const char*, const char*> cases[] = {
      {"plain", R"("message":"plain","log_level":"error")"},
      {R"({"message": "m", "logLevel": "WARNING"})", R"("message":"m","log_level":"warning")"},
      {R"({"message": "m", "meta": {"playerId": 5}})", R"("message":"m","log_level":"error")"},
  };
  for (auto& [stored, sent] : cases) {
    lines.clear();
    Preferences::Set("ForceReloadMessage", stored);
    DelayedLogSender::Instance().TrySendLogs();
    Run(0.2);
    EXPECT_THAT(lines, ElementsAre(HasSubstr(sent)));
  }
}
