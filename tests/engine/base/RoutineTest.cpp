/*
 * Tests routines with the waits and results that surround them: stopping, exceptions, answers,
 * waiting for all or any of several things, game and real time, and routines stepped by their
 * owner. Hosted routines run on Start until their first unfinished wait and are then resumed by
 * FrameWaits or by the result they await. SteppedRoutine has no host: its owner calls Next and
 * keeps the stack of inner routines itself. Everything reports to one shared story, which the
 * fixture clears, so the order of entries is what most tests check.
 */
#include <gtest/gtest.h>

#include "engine/base/SteppedRoutine.h"
#include "engine/base/Waits.h"

namespace {

std::vector<std::string> story;

struct Scope {
  std::string name;
  // Runs when the routine holding it finishes or is destroyed while suspended, so the story also
  // records routines that never reached their end.
  ~Scope() { story.push_back("~" + name); }
};

struct House : Living {
  RoutineHost host;
  int level = 1;

  Routine Grow(int levels) {
    Scope scope{"grow"};
    for (int i = 0; i < levels; ++i) {
      co_await NextFrame();
      ++level;
    }
  }
  Routine GrowTwice() {
    Scope scope{"twice"};
    co_await Grow(1);
    co_await Grow(1);
    story.push_back("grown");
  }
  Routine EndItself() {
    Scope scope{"self"};
    co_await NextFrame();
    // The running routine is on this very host. It may finish its current stretch, so "still here"
    // is told, but its next wait is its last.
    host.StopAll();
    story.push_back("still here");
    co_await NextFrame();
    story.push_back("never");
  }
};

Routine Throw(std::string what) {
  co_await NextFrame();
  throw std::runtime_error(what);
}
Routine Catch() {
  try {
    co_await Throw("no coins");
  } catch (std::exception& error) {
    story.push_back(error.what());
  }
  co_await Throw("no energy");
}

class RoutineTest : public testing::Test {
 protected:
  RoutineTest() { story.clear(); }
  void Frames(int count) {
    // Advance moves the time on and resumes what is due. EndFrame then closes the frame, so a test
    // must go through both to pass a whole one.
    for (int i = 0; i < count; ++i) FrameWaits::Advance(1), FrameWaits::EndFrame();
  }
  using Story = std::vector<std::string>;
};

TEST_F(RoutineTest, InnerRoutinesRunAtOnceAndContinueInTheSameFrame) {
  House house;
  auto running = house.host.Start(house.GrowTwice());
  Frames(2);
  EXPECT_EQ(house.level, 3);
  EXPECT_TRUE(running.IsOver());
  EXPECT_EQ(story, (Story{"~grow", "~grow", "grown", "~twice"}));
}

TEST_F(RoutineTest, StoppingUnwindsFromTheInside) {
  auto house = std::make_unique<House>();
  house->host.Start(house->GrowTwice());
  house.reset();
  EXPECT_EQ(story, (Story{"~grow", "~twice"}));
  Frames(2);
}

TEST_F(RoutineTest, ARoutineMayCauseItsOwnEnd) {
  House house;
  house.host.Start(house.EndItself());
  Frames(3);
  EXPECT_EQ(story, (Story{"still here", "~self"}));
}

TEST_F(RoutineTest, ExceptionsReachTheOuterRoutineThenTheLog) {
  // The first exception is caught within Catch in frame 1, the second escapes in frame 2. Only the
  // second may get to this handler, which is put back at the end because it is global.
  auto before = std::exchange(Run::onEscaped, [](std::exception_ptr error) {
    try {
      std::rethrow_exception(error);
    } catch (std::exception& e) {
      story.push_back(std::string("log: ") + e.what());
    }
  });
  RoutineHost host;
  host.Start(Catch());
  Frames(3);
  EXPECT_EQ(story, (Story{"no coins", "log: no energy"}));
  Run::onEscaped = before;
}

// Pending takes a running routine as well as a result, so the same routine can wait for either.
Routine Await(Pending other) {
  Scope scope{"waiting"};
  co_await other;
  story.push_back("went on");
}

TEST_F(RoutineTest, StoppingTheWaitingOneLeavesTheOther) {
  House house;
  RoutineHost host;
  auto growing = house.host.Start(house.Grow(2));
  host.Start(Await(growing));
  host.StopAll();
  Frames(3);
  EXPECT_EQ(house.level, 3);
  EXPECT_EQ(story, (Story{"~waiting", "~grow"}));

  // Nobody ever gives this result, so stopping is the only way it can end. Whoever waits for it
  // must be released all the same.
  auto forever = house.host.Start(Await(Result<int>()));
  host.Start(Await(forever));
  forever.Stop();
  story.clear();
  Frames(1);
  EXPECT_EQ(story, (Story{"went on", "~waiting"}));
}

TEST_F(RoutineTest, AMemberRoutineEndsWithItsObjectOnAnyHost) {
  RoutineHost host;
  auto house = std::make_unique<House>();
  auto growing = host.Start(house->Grow(5));
  // Grow would go on for five frames and write to the level of the house, so the death of the
  // house must end it on the other host.
  house.reset();
  Frames(1);
  EXPECT_TRUE(growing.IsOver());
}

// Both results are copies that share their state with those of the caller, which is why giving the
// question outside is noticed here.
Routine Reply(Result<std::string> question, Result<int> answer) { answer.Give(int((co_await question).size())); }
int linked = 0;
Routine Link(Running before) {
  co_await before;
  ++linked;
}

TEST_F(RoutineTest, ResultsAreSharedAndMayBeEarlyOrLate) {
  RoutineHost host;
  House house;
  Result<std::string> question;
  Result<int> answer;
  host.Start(Reply(question, answer));
  answer.Then(&house, [&](int length) { house.level = length; });
  question.Give("four");
  EXPECT_EQ(house.level, 4);
  answer.Then(&house, [&](int) { house.level = 9; });
  EXPECT_EQ(house.level, 9);
}

TEST_F(RoutineTest, TenThousandAtOnceAndInAChain) {
  House house;
  for (int i = 0; i < 10000; ++i) house.host.Start(house.Grow(1));
  Frames(1);
  EXPECT_EQ(house.level, 10001);

  linked = 0;
  auto last = house.host.Start(house.Grow(1));
  // Replacing last drops the handle to the link before, but not the link itself, which its host
  // keeps.
  for (int i = 0; i < 100000; ++i) last = house.host.Start(Link(last));
  Frames(1);
  EXPECT_EQ(linked, 100000);

  for (int i = 0; i < 10000; ++i) house.host.Start(house.Grow(1));
  house.host.StopAll();
  Frames(1);
}

Routine Deep(int depth) {
  if (depth > 0) co_await Deep(depth - 1);
}
Routine Loop(int times) {
  for (int i = 0; i < times; ++i) co_await Deep(0);
  ++linked;
}

TEST_F(RoutineTest, DepthAndLoopsDoNotEatTheStack) {
  RoutineHost host;
  linked = 0;
  // Neither of these waits for a frame, so both are complete when Start returns. That is why
  // linked is checked without Frames.
  host.Start(Deep(100000));
  host.Start(Loop(1000000));
  EXPECT_EQ(linked, 1);
}

// The answer goes to whoever awaits the routine, and an exception is thrown on at that same
// co_await.
RoutineOf<std::string> AskName(int id) {
  co_await NextFrame();
  if (id < 0) throw std::runtime_error("nobody");
  co_return "house " + std::to_string(id);
}
Routine TellNames() {
  story.push_back(co_await AskName(7));
  try {
    co_await AskName(-1);
  } catch (std::exception& error) {
    story.push_back(error.what());
  }
}

TEST_F(RoutineTest, ARoutineMayAnswer) {
  RoutineHost host;
  host.Start(TellNames());
  host.Start(AskName(1));  // nobody needs to hear it
  // House 7 answers in frame 1, and the second question starts in that frame and fails in frame 2.
  Frames(2);
  EXPECT_EQ(story, (Story{"house 7", "nobody"}));
}

Routine Tell(Pending wait, std::string what) {
  co_await wait;
  story.push_back(what);
}
Routine TellAny(Running first, Result<int> second) {
  co_await AnyOf(first, second);
  story.push_back("any");
}
Routine TellAll(Running first, Result<int> second) {
  co_await AllOf(first, second);
  story.push_back("all");
}
Routine Sleep(double game, double real) {
  co_await Seconds(game);
  co_await RealSeconds(real);
}

TEST_F(RoutineTest, WaitsForAllAndAny) {
  House house;
  RoutineHost host;
  Result<int> number;
  auto growing = house.host.Start(house.Grow(2));
  host.Start(TellAll(growing, number));
  host.Start(TellAny(growing, number));
  Frames(1);
  // A failure counts as an end too. It releases AnyOf at once, without a frame, and isn't thrown
  // into the waiting routine. AllOf still waits for Grow, which needs its second frame.
  number.Fail(std::make_exception_ptr(1));
  EXPECT_EQ(story, Story{"any"});
  Frames(1);
  EXPECT_EQ(story, (Story{"any", "~grow", "all"}));
}

TEST_F(RoutineTest, RealTimePassesInAPausedGame) {
  RoutineHost host;
  // The inner Start gives something to wait for, so Tell speaks when that sleep is over.
  host.Start(Tell(host.Start(Sleep(1, 0)), "game"));
  host.Start(Tell(host.Start(Sleep(0, 2)), "real"));
  // No game time and five real seconds pass, enough for the two real seconds but not for the one
  // of the game. The next call adds that game second, and the real wait of 0 after it holds
  // nothing up.
  FrameWaits::Advance(0, 5);
  EXPECT_EQ(story, Story{"real"});
  FrameWaits::Advance(1, 1);
  EXPECT_EQ(story, (Story{"real", "game"}));
}

SteppedRoutine Step(int cells) {
  Scope scope{"step"};
  // Gives control back to the owner once per cell, while yielding another routine, as Walk does,
  // asks the owner to run that one first.
  for (int i = 0; i < cells; ++i) co_yield nextStep;
}
SteppedRoutine Walk() {
  Scope scope{"walk"};
  co_yield Step(1);
  co_yield Step(100);
}

TEST_F(RoutineTest, AnOwnerStepsARoutineItself) {
  std::vector<SteppedRoutine> stack;
  stack.push_back(Walk());
  // Steps the innermost routine until one has to wait. A finished one is dropped and the one below
  // goes on in the same update, so moving from one inner routine to the next costs no extra
  // update.
  auto update = [&] {
    while (!stack.empty()) {
      auto step = stack.back().Next();
      if (step == SteppedRoutine::Step::Waiting) return;
      if (step == SteppedRoutine::Step::Finished) stack.pop_back();
      else stack.push_back(stack.back().TakeInner());
    }
  };
  update();
  EXPECT_EQ(stack.size(), 2u);
  EXPECT_EQ(story, Story{});
  // Step(1) finishes, Walk resumes and Step(100) runs to its first wait, all in this one update.
  update();
  EXPECT_EQ(story, Story{"~step"});
  while (!stack.empty()) stack.pop_back();
  // Popping from the back destroys the unfinished inner step before the walk that started it.
  EXPECT_EQ(story, (Story{"~step", "~step", "~walk"}));
}

}  // namespace
