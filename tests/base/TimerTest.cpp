/*
 * Runs timers on a held clock, so that ends can be checked to the microsecond. Pass() moves the
 * clock and then updates the manager, which calls the handlers that are due; most handlers leave a
 * letter in a string whose order the tests compare. Log lines are collected too, to count reports.
 */
#include <gtest/gtest.h>

#include "game/base/TimeManager.h"
#include "game/base/TimerManager.h"

using namespace std::chrono_literals;

namespace {

constexpr Moment noon{std::chrono::sys_days{std::chrono::year{2024} / 3 / 5} + 12h};

class TimerTest : public testing::Test, public Living {
 protected:
  TimerTest() {
    Clock::Hold(noon);
    Log::OnLine().On(this, [this](const LogLine& line) { lines.push_back(line); });
  }
  ~TimerTest() override { Clock::Release(); }

  void Pass(Duration time) {
    // The clock moves first, because Update() judges the ends by the time it is now.
    Clock::Move(time);
    timers.Update();
  }
  Callback<> Note(std::string name) {
    // The name is copied into the handler, which runs long after this call has returned.
    return {this, [this, name] { fired += name; }};
  }

  TimerManager timers;
  std::string fired;
  std::vector<LogLine> lines;
};

TEST_F(TimerTest, FiresInTheOrderOfTheEndsOnceTheyArePast) {
  timers.MakeTimer(20s, Note("c"));
  timers.MakeTimer(10s, Note("a"));
  TimerPtr moved = timers.MakeTimer(5s, Note("x"));
  timers.MakeTimer(10s, Note("b"));
  // Its end moves from 5 to 10 seconds and it queues anew, behind "b", although it was made before
  // it.
  moved->Restart(10s);

  Pass(10s);
  EXPECT_EQ(fired, "") << "an end that is now is not past";
  Pass(1us);
  EXPECT_EQ(fired, "abx") << "equal ends go in the order in which they were started";
  Pass(10s);
  EXPECT_EQ(fired, "abxc");
}

TEST_F(TimerTest, LoopedTimerCatchesUpOncePerMissedPeriod) {
  // The first end lies 10.2 seconds back. The ends at 10.2, 9.2 and so on down to 0.2 seconds ago
  // make 11 calls, and the next one is 0.8 seconds ahead.
  TimerPtr timer = timers.MakeTimer(noon - 10200ms, 1s, true);
  int count = 0;
  timer->OnTimer.On(this, [&] {
    ++count;
    EXPECT_GT(timer->EndTime(), noon - 10200ms) << "it runs again already";
  });
  timers.Update();
  EXPECT_EQ(count, 11);
  EXPECT_GT(timer->TimeLeft(), 0s);
  EXPECT_LT(timer->TimeLeft(), 1s);

  Pass(std::chrono::years(50));  // a device whose clock has just been set
  // Catching up is limited: a jump of 50 years adds at most 61 calls, not one for each second
  // missed.
  EXPECT_LE(count, 11 + 61);
}

TEST_F(TimerTest, LoopedTimerWithoutAPeriodIsRefused) {
  // With a period of zero the next end would never pass the present, so the timer is made without
  // looping and the log gets one line.
  TimerPtr timer = timers.MakeTimer(0s, true);
  EXPECT_FALSE(timer->IsLoopped());
  EXPECT_EQ(lines.size(), 1);
  Pass(1s);
}

TEST_F(TimerTest, PausedTimerKeepsWhatIsLeft) {
  TimerPtr timer = timers.MakeTimer(30s, Note("a"));
  timer->Pause();
  timer->Pause();
  Pass(5min);
  EXPECT_EQ(timer->TimeLeft(), 30s);
  // While paused the end moves along with the clock, so the 30 seconds stay whole. The second
  // Pause() changes nothing.
  EXPECT_EQ(timer->EndTime(), noon + 5min + 30s);
  EXPECT_TRUE(timer->IsActive());
  timer->Resume();
  Pass(30s);
  EXPECT_EQ(fired, "");
  Pass(1s);
  EXPECT_EQ(fired, "a");

  timer->Restart(10s);
  timer->Pause();
  // A new start also lifts the pause.
  timer->Restart(20s);
  EXPECT_FALSE(timer->IsPaused());
  EXPECT_EQ(timer->TimeLeft(), 20s);
}

TEST_F(TimerTest, HandlersMayChangeEverything) {
  TimerPtr other = timers.MakeTimer(2s, Note("never"));
  TimerPtr again = timers.MakeTimer(1s);
  again->OnTimer.On(this, [&] {
    EXPECT_FALSE(again->IsActive());
    fired += "a";
    // This timer is due in the same update, but it is stopped before its turn and must stay quiet.
    other->Stop();
    // The size ends the chain: "a" and "aa" restart, "aaa" does not. Without this limit the update
    // would go on forever.
    if (fired.size() < 3) again->Restart(noon + 1s);  // past already: due in this very update
  });
  Pass(3s);
  EXPECT_EQ(fired, "aaa");
}

TEST_F(TimerTest, ThrowingHandlerIsReportedAndEndsItsTimer) {
  TimerPtr looped = timers.MakeTimer(1s, true);
  looped->OnTimer.On(this, [] { throw std::runtime_error("spilled"); });
  // Comes after the handler that throws, so it isn't reached. The loop ends as well, which is why
  // five seconds bring a single report.
  looped->OnTimer.On(this, [this] { fired += "never"; });
  timers.MakeTimer(1s, Note("next"));
  Pass(5s);
  EXPECT_EQ(fired, "next");
  EXPECT_FALSE(looped->IsActive());
  ASSERT_EQ(lines.size(), 1);
  EXPECT_NE(lines[0].text.find("spilled"), std::string::npos);
}

TEST_F(TimerTest, StopFiresOnlyWhenAsked) {
  TimerPtr timer = timers.MakeTimer(1s, Note("a"));
  timer->Stop(true);
  EXPECT_EQ(fired, "a");
  timer->Stop(true);
  EXPECT_EQ(fired, "aa") << "also when it is stopped already";
  timers.MakeTimer(1s, Note("never"));
  // StopAll() drops the timer without firing it.
  timers.StopAll();
  Pass(5s);
  EXPECT_EQ(fired, "aa");
}

TEST_F(TimerTest, RunsOnWithoutItsOwnerAndOutlivesItsManager) {
  auto manager = std::make_unique<TimerManager>();
  TimerPtr kept = manager->MakeTimer(1s, Note("never"));
  manager.reset();
  // The timer must cope with a manager that is gone, both when restarted and when stopped.
  kept->Restart(1s);
  kept->Stop();

  // Nobody keeps the returned pointer; the manager alone holds this timer until it has fired.
  timers.MakeTimer(1s, Note("a"));
  Pass(2s);
  EXPECT_EQ(fired, "a");
}

TEST_F(TimerTest, ServerTimesComeAtTheRightMoment) {
  int64_t server = TimeManager::DateTimeToTimestamp(noon) - 90;  // the device is 90 s ahead
  TimeManager time(noon + 700ms, server, false);
  // The 700 ms of the device are dropped: the difference is 90 seconds, not 90.7.
  EXPECT_EQ(time.ServerDiff(), 90s);
  EXPECT_EQ(time.ServerNowUtc(), noon - 90s);
  EXPECT_EQ(time.ServerTimestampToClientTime(server + 60), noon + 60s);
  EXPECT_EQ(time.ClientTimeToServerTimestampSec(noon + 60s), server + 60);
  EXPECT_TRUE(TimeManager::AreEqual(noon + 100ms, noon + 900ms));
  // Whole seconds are compared, so these differ though just 100 ms lie between them.
  EXPECT_FALSE(TimeManager::AreEqual(noon + 900ms, noon + 1s));
  EXPECT_TRUE(lines.empty());

  TimeManager absurd(noon, INT64_MAX, false);
  EXPECT_EQ(lines.size(), 1) << "a time that no clock shows is reported";
}

}  // namespace
