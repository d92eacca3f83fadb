/*
 * Tests coroutines that a RoutineHost owns and that FrameWaits resumes frame by frame. The
 * routines and the destructors of their Scope objects write to one shared story, so comparing it
 * shows both what ran and the order in which the routines were unwound. The fixture empties the
 * story before each test. The cases cover nesting, stopping, exceptions, results that are passed
 * between routines, and large numbers of routines.
 */
#include <gtest/gtest.h>

#include "engine/base/Waits.h"

namespace {

std::vector<std::string> story;

// Placed as a local in a routine, it reports when the routine's frame goes away, whether the
// routine finished or was stopped halfway.
struct Scope {
  std::string name;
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
    // The first Grow ends in frame 1 and the second starts and waits within that same frame, so
    // two frames are enough for both.
    co_await Grow(1);
    co_await Grow(1);
    story.push_back("grown");
  }
  Routine EndItself() {
    Scope scope{"self"};
    co_await NextFrame();
    // Stopping the host from inside doesn't cut the running code short. The routine goes on to its
    // next co_await and is unwound there, so "never" is not reached.
    host.StopAll();
    story.push_back("still here");
    co_await NextFrame();
    story.push_back("never");
  }
};

// The text is taken by value because it has to outlive the wait: a reference could dangle by the
// time the routine resumes.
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
  // This one stands outside the try, so its exception leaves the outermost routine and goes to
  // Run::onEscaped.
  co_await Throw("no energy");
}

class RoutineTest : public testing::Test {
 protected:
  RoutineTest() { story.clear(); }
  void Frames(int count) {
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
  // Frames after the house is gone show that the waits of its routines don't resume them any more.
  Frames(2);
}

TEST_F(RoutineTest, ARoutineMayCauseItsOwnEnd) {
  House house;
  house.host.Start(house.EndItself());
  Frames(3);
  EXPECT_EQ(story, (Story{"still here", "~self"}));
}

TEST_F(RoutineTest, ExceptionsReachTheOuterRoutineThenTheLog) {
  // The handler is shared by the whole program, so the old one is kept and put back at the end.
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

Routine Await(Running other) {
  Scope scope{"waiting"};
  co_await other;
  story.push_back("went on");
}

TEST_F(RoutineTest, StoppingTheWaitingOneLeavesTheOther) {
  House house;
  RoutineHost host;
  auto growing = house.host.Start(house.Grow(2));
  host.Start(Await(growing));
  // Only the waiting routine is on this host. The growing one belongs to the house and goes on to
  // level 3.
  host.StopAll();
  Frames(3);
  EXPECT_EQ(house.level, 3);
  EXPECT_EQ(story, (Story{"~waiting", "~grow"}));

  growing = house.host.Start(house.Grow(2));
  host.Start(Await(growing));
  growing.Stop();
  // Clearing after Stop removes its "~grow" and also shows that the waiting routine goes on in the
  // next frame, not inside Stop.
  story.clear();
  Frames(1);
  EXPECT_EQ(story, (Story{"went on", "~waiting"}));
}

TEST_F(RoutineTest, AMemberRoutineEndsWithItsObjectOnAnyHost) {
  RoutineHost host;
  auto house = std::make_unique<House>();
  auto growing = host.Start(house->Grow(5));
  // The routine runs on a foreign host but uses the members of the house, so it has to end with
  // the house or it would write to a freed level.
  house.reset();
  Frames(1);
  EXPECT_TRUE(growing.IsOver());
}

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
  // No frame is needed: Give resumes Reply at once, which gives the length 4 to the answer, which
  // calls the handler.
  question.Give("four");
  EXPECT_EQ(house.level, 4);
  // The answer is already there, so this handler runs during Then.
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
  // Each link waits for the one before, and the end of the single Grow must set off all 100000
  // within one frame.
  for (int i = 0; i < 100000; ++i) last = house.host.Start(Link(last));
  Frames(1);
  EXPECT_EQ(linked, 100000);

  for (int i = 0; i < 10000; ++i) house.host.Start(house.Grow(1));
  // Stopped before their first frame, these must leave nothing behind that the next frame would
  // resume.
  house.host.StopAll();
  Frames(1);
}

// Without a wait for a frame, all 100001 levels begin and end within Start. Were each level
// resumed by a nested call, the depth would use up the stack.
Routine Deep(int depth) {
  if (depth > 0) co_await Deep(depth - 1);
}
Routine Loop(int times) {
  // Each inner routine is over as soon as it starts, so a loop of a million must return to the
  // same stack depth each time.
  for (int i = 0; i < times; ++i) co_await Deep(0);
  ++linked;
}

TEST_F(RoutineTest, DepthAndLoopsDoNotEatTheStack) {
  RoutineHost host;
  linked = 0;
  host.Start(Deep(100000));
  host.Start(Loop(1000000));
  EXPECT_EQ(linked, 1);
}

}  // namespace
