/*
 * Checks the streams built by ObservableHelper, and the singleton that outlives scenes, by sending
 * the events an application would get. Focus and pause are told to the world, touches go in
 * through Input, and the clock is held, so it moves only when a test moves it.
 */
#include "game/base/ObservableHelper.h"

#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "engine/scene/Frame.h"
#include "engine/scene/World.h"
#include "game/base/DontDestroyOnLoadSingleton.h"
#include "game/base/TimerManager.h"

using namespace std::chrono_literals;

namespace {

class ObservableHelperTest : public testing::Test, public Living {
 protected:
  ObservableHelperTest() { Clock::Hold(Moment(1000h)); }
  ~ObservableHelperTest() override {
    object.DestroyNow();
    Clock::Release();
  }

  SceneObject& object = World::Add("Object");
};

TEST_F(ObservableHelperTest, OneTripToTheBackgroundIsOneReturn) {
  int returns = 0;
  ObservableHelper::OnResume(object).On(this, [&] { ++returns; });
  auto look = [](bool has) { World::Tell(&Component::OnApplicationFocus, has); };
  auto pause = [](bool is) { World::Tell(&Component::OnApplicationPause, is); };
  look(true);
  EXPECT_EQ(returns, 0);
  // Leaving sends two messages and coming back two more, yet this counts as one return. Losing the
  // focus without a pause counts as well.
  look(false), pause(true), pause(false), look(true);
  EXPECT_EQ(returns, 1);
  look(false), look(true);
  EXPECT_EQ(returns, 2);
}

TEST_F(ObservableHelperTest, EveryClickIsHeardUntilTheObjectGoesDark) {
  Input::Start();
  int clicks = 0;
  ObservableHelper::EveryClick().TakeUntil(StreamOf(&object, &SceneObject::OnDisabled)).On(this, [&] { ++clicks; });
  auto click = [] {
    Input::TouchDown(0, {1, 1});
    Input::TouchUp(0, {1, 1});
    for (int i = 0; i < 4; ++i) Frame::Step(0.01);
  };
  click();
  EXPECT_EQ(clicks, 1);
  // Going dark ends the subscription for good; waking the object doesn't bring it back.
  object.SetActive(false);
  object.SetActive(true);
  click();
  EXPECT_EQ(clicks, 1);
}

TEST_F(ObservableHelperTest, TimeLeftIsToldEachSecondUntilTheTimerIsOver) {
  TimerManager timers;
  TimerPtr timer = timers.MakeTimer(3s);
  std::vector<Duration> heard;
  int ends = 0;
  auto listen = [&] {
    ObservableHelper::ObserveTimeLeft(timer).On(
        this, [&](Duration left) { heard.push_back(left); }, [&] { ++ends; });
  };
  listen();
  Clock::Move(1s);
  // The clock decides how much is left, while frame time makes the stream tell again, so both must
  // move. The first value, 3s, came at the subscription.
  Frame::Step(1.01);
  EXPECT_EQ(heard, (std::vector<Duration>{3s, 2s}));
  timer->Stop();
  Frame::Step(1.01);
  EXPECT_EQ(ends, 1);
  // Listening to a stopped timer ends at once and tells no value.
  listen();
  EXPECT_EQ(ends, 2);
  EXPECT_EQ(heard.size(), 2u);
}

// A type of its own, since after the test its Instance() stays null and no other test could use
// it.
class Notifier : public DontDestroyOnLoadSingleton<Notifier> {};

TEST_F(ObservableHelperTest, AServiceIsMadeOnceAndNeverAgainAfterTheEnd) {
  std::vector<std::string> errors;
  Log::OnLine().On(this, [&](const LogLine& line) {
    if (line.kind == LogKind::Error) errors.push_back(line.text);
  });
  Notifier* made = Notifier::Instance();
  EXPECT_EQ(made->Object().GetScene(), &Scene::Kept());
  EXPECT_EQ(Notifier::Instance(), made);
  EXPECT_TRUE(errors.empty());
  made->Object().DestroyNow();
  // After its object is destroyed the service isn't made again: the caller gets null and one error
  // is logged.
  EXPECT_EQ(Notifier::Instance(), nullptr);
  EXPECT_EQ(errors.size(), 1u);
}

}  // namespace
