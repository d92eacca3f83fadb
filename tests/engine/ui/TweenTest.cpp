/*
 * Checks tweens, easing curves and damping by stepping the frame clock by hand and looking at what
 * they write. Most tests drive the fixture's value through Go, sample it with Course and gather
 * callbacks as words in story through Tell. Tweens live on beyond the handle that started them, so
 * a test that leaves one running kills it or its object.
 */
#include "engine/animate/Damping.h"
#include "engine/animate/Tween.h"
#include "engine/base/Clock.h"
#include "engine/scene/Frame.h"
#include "engine/scene/World.h"
#include "tests/engine/ui/support/Stage.h"

namespace {

struct TweenTest : Stage {
  float value = 0;
  std::string story;

  // Linear, so that the expected values are plain fractions of the time. The getter is read when
  // the tween begins to run, not when it is made, which matters for later members of a sequence.
  Tween Go(float to, float seconds) {
    return Tween::To<float>([this] { return value; }, [this](float now) { value = now; }, to, seconds).SetEase(Ease::Linear);
  }
  std::function<void()> Tell(const std::string& what) {
    return [this, what] { story += what + " "; };
  }
  // The value at each tenth of a second.
  std::string Course(int tenths) {
    std::string course;
    for (int i = 0; i < tenths; ++i) {
      // Steps first and samples after, so the first entry is the value at 0.1 s, not the starting
      // one.
      Frame::Step(0.1);
      course += fmt::format("{:.3g} ", value);
    }
    return course;
  }
};

TEST_F(TweenTest, RunsOnTheFrameClock) {
  // One run lasts 0.4 s, so each tenth adds 0.25. At the seam between two loops the value already
  // belongs to the next one: the restarting case shows 0 at 0.4 s, while the last loop stops at 1.
  // Kill(true) jumps to the end at once, plain Kill leaves the value alone, and binding to no
  // object ends the tween before it has moved anything.
  struct {
    std::function<void(Tween)> change;
    std::string expected;
  } cases[] = {
      {[](Tween) {}, "0.25 0.5 0.75 1 1 1 1 1 1 1 "},
      {[](Tween tween) { tween.SetDelay(0.2f); }, "0 0 0.25 0.5 0.75 1 1 1 1 1 "},
      {[](Tween tween) { tween.SetEase(Ease::InQuad); }, "0.0625 0.25 0.562 1 1 1 1 1 1 1 "},
      {[](Tween tween) { tween.SetLoops(2); }, "0.25 0.5 0.75 0 0.25 0.5 0.75 1 1 1 "},
      {[](Tween tween) { tween.SetLoops(Tween::endless, Tween::Loop::Yoyo); }, "0.25 0.5 0.75 1 0.75 0.5 0.25 0 0.25 0.5 "},
      {[](Tween tween) { tween.Pause(); }, "0 0 0 0 0 0 0 0 0 0 "},
      {[](Tween tween) { tween.Kill(true); }, "1 1 1 1 1 1 1 1 1 1 "},
      {[](Tween tween) { tween.Kill(); }, "0 0 0 0 0 0 0 0 0 0 "},
      {[](Tween tween) { tween.BindTo(nullptr); }, "0 0 0 0 0 0 0 0 0 0 "},
  };
  for (size_t i = 0; i < std::size(cases); ++i) {
    value = 0;
    Tween tween = Go(1, 0.4f);
    cases[i].change(tween);
    EXPECT_EQ(Course(10), cases[i].expected) << "case " << i;
    // The endless and the paused case would otherwise live on into the next one, and the endless
    // one would write to the same value.
    tween.Kill();
  }
}

TEST_F(TweenTest, StandsStillInAPausedGameUnlessItIsUnscaled) {
  FrameTime::scale = 0;
  Tween game = Go(1, 0.2f);
  EXPECT_EQ(Course(2), "0 0 ");
  Go(1, 0.2f).SetUnscaled();
  EXPECT_EQ(Course(2), "0.5 1 ");
  // The scale is shared by the whole process, so later tests would stand still without this.
  FrameTime::scale = 1;
  game.Kill();
}

TEST_F(TweenTest, SequencesPlayTheirMembersInOrderAndAgain) {
  float other = 0;
  // One round takes 0.6 s: 0.4 for the longer of the two joined tweens, 0.1 of waiting and 0.1
  // down. So "both" comes at 0.4 s although the value is up at 0.2 s, and "over" is told once,
  // after the second round at 1.2 s.
  Tween sequence = Tween::Sequence()
                       .Append(Go(1, 0.2f).OnComplete(Tell("up")))
                       .Join(Tween::Value<float>(0, 10, 0.4f, [&](float now) { other = now; }))
                       .AppendCallback(Tell("both"))
                       .AppendInterval(0.1f)
                       .Append(Go(0, 0.1f).OnComplete(Tell("down")))
                       .SetLoops(2)
                       .OnComplete(Tell("over"));
  EXPECT_EQ(Course(13), "0.5 1 1 1 1 0 0.5 1 1 1 1 0 0 ");
  EXPECT_EQ(story, "up both down up both down over ");
  EXPECT_FALSE(sequence.IsActive());
  EXPECT_EQ(other, 10);

  value = 0;
  // An endless member would block what follows, so within a sequence it plays once. The second one
  // starts from the 1 it finds, hence 2 halfway to 3.
  Tween::Sequence().Append(Go(1, 0.2f).SetLoops(Tween::endless)).Append(Go(3, 0.2f));
  EXPECT_EQ(Course(4), "0.5 1 2 3 ");
}

TEST_F(TweenTest, TellsOfItsEndOnce) {
  // A second OnComplete replaces the first, so "wrong" is never told.
  Tween one = Go(1, 0.2f).OnComplete(Tell("wrong")).OnComplete(Tell("complete")).OnKill(Tell("end"));
  Course(3);
  // The tween ended at 0.2 s, and completing it again must tell nothing more.
  one.Complete();
  EXPECT_EQ(story, "complete end ");
  story.clear();

  Tween killed = Go(0, 1).OnComplete(Tell("complete")).OnKill(Tell("end"));
  killed.Kill();
  // Too late to complete: the plain Kill before has already ended it, without "complete".
  killed.Kill(true);
  EXPECT_EQ(story, "end ");

  // From within its own step.
  int steps = 0;
  // Declared before it is assigned, since the callback captures the handle by reference and kills
  // the tween through it during the second step.
  Tween tired;
  tired = Go(1, 1).OnStep([&] {
    if (++steps == 2) tired.Kill();
  });
  Course(4);
  EXPECT_EQ(steps, 2);
}

TEST_F(TweenTest, EndsWithItsObject) {
  SceneObject& object = World::Add("Thing");
  Tween move = Tween::Move(object, {100, 0}, 1).SetEase(Ease::Linear).OnComplete(Tell("complete"));
  object.SetActive(false);  // goes on
  Frame::Step(0.5);
  EXPECT_FLOAT_EQ(object.transform.LocalPosition().x, 50);
  // Unlike switching it off, destroying the object ends the tween, and without telling of
  // completion.
  object.DestroyNow();
  EXPECT_FALSE(move.IsActive());
  Frame::Step(1);
  EXPECT_EQ(story, "");

  SceneObject& brief = World::Add("Brief");
  // This single frame goes past the end, so the object vanishes in the same step that would have
  // completed the tween. Completion must still not be told.
  Go(1, 0.1f).BindTo(&brief).OnStep([&] { brief.DestroyNow(); }).OnComplete(Tell("complete"));
  Frame::Step(1);
  EXPECT_EQ(story, "");
}

TEST_F(TweenTest, KillsAllOfOneOwner) {
  SceneObject& one = World::Add("One");
  SceneObject& other = World::Add("Other");
  Tween scale = Tween::Scale(one, 2, 1), turn = Tween::Rotate(one, 720, 1), stays = Tween::Scale(other, 2, 1);
  Tween::KillAllOf(&one, true);
  EXPECT_FALSE(scale.IsActive() || turn.IsActive());
  EXPECT_TRUE(stays.IsActive());
  // Completed by the true above. The angle stays at two full turns and isn't wrapped to 0.
  EXPECT_EQ(one.transform.LocalAngles().z, 720);
  Tween::KillAll();
  EXPECT_FALSE(stays.IsActive());
  // No frame has run, and KillAll without completion leaves the scale where it began.
  EXPECT_EQ(other.transform.LocalScale().x, 1);
  one.DestroyNow();
  other.DestroyNow();
}

TEST_F(TweenTest, WalksAPathThroughItsPointsAtAnEvenSpeed) {
  SceneObject& bird = World::Add("Bird");
  // The way starts at the bird's own place: 100 to the first point and 300 to the second, so 400
  // in 4 s. Spending equal time on each stretch would give other places.
  Tween::Path(bird, {{100, 0}, {100, 300}}, 4, Tween::PathKind::Straight).SetEase(Ease::Linear);
  std::string places;
  for (int i = 0; i < 4; ++i) {
    Frame::Step(1);
    places += fmt::format("{:g},{:g} ", bird.transform.Position().x, bird.transform.Position().y);
  }
  EXPECT_EQ(places, "100,0 100,100 100,200 100,300 ");

  Tween::Path(bird, {{200, 200}, {300, 300}}, 2).SetEase(Ease::Linear);
  Vector2 last = Vector2(bird.transform.Position());
  float shortest = 1000, longest = 0;
  for (int i = 0; i < 20; ++i) {
    Frame::Step(0.1);
    float step = glm::distance(last, Vector2(bird.transform.Position()));
    shortest = std::min(shortest, step);
    longest = std::max(longest, step);
    last = Vector2(bird.transform.Position());
  }
  EXPECT_EQ(last, Vector2(300, 300));
  // The steps may differ by a tenth at most, which a walk at uneven speed along the curve would
  // exceed.
  EXPECT_LT(longest, shortest * 1.1f);
  bird.DestroyNow();
}

TEST_F(TweenTest, ShakesAndPunchesComeBack) {
  SceneObject& box = World::Add("Box");
  box.transform.SetLocalPosition(Vector2(10, 20));
  Tween::Shake(box, {8, 8}, 0.5f);
  Tween::PunchScale(box, {0.2f, 0.2f}, 0.5f, 5);
  Tween::ShakeAngle(box, 10, 0.5f);
  Frame::Step(0.07);
  EXPECT_NE(Vector2(box.transform.LocalPosition()), Vector2(10, 20));
  EXPECT_NE(box.transform.LocalScale().x, 1);
  Frame::Step(1);
  // Compared exactly: the end has to restore the starting values, not just come near them, or
  // repeated shakes would let the box drift.
  EXPECT_EQ(Vector2(box.transform.LocalPosition()), Vector2(10, 20));
  EXPECT_EQ(box.transform.LocalScale().x, 1);
  EXPECT_EQ(box.transform.LocalAngles().z, 0);
  box.DestroyNow();
}

// At a quarter, the middle and three quarters of the time.
TEST_F(TweenTest, EasesRunAsTheirNamesSay) {
  // The Back and Elastic curves leave the range from 0 to 1 on purpose. An Out curve is its In
  // curve turned around: OutBack at a quarter is 1 minus InBack at three quarters, 1 - 0.1826 =
  // 0.8174.
  struct {
    Ease ease;
    float quarter, middle, threeQuarters;
  } cases[] = {
      {Ease::Linear, 0.25f, 0.5f, 0.75f},
      {Ease::InQuad, 0.0625f, 0.25f, 0.5625f},
      {Ease::OutQuad, 0.4375f, 0.75f, 0.9375f},
      {Ease::InOutQuad, 0.125f, 0.5f, 0.875f},
      {Ease::InCubic, 0.0156f, 0.125f, 0.4219f},
      {Ease::OutCubic, 0.5781f, 0.875f, 0.9844f},
      {Ease::InOutCubic, 0.0625f, 0.5f, 0.9375f},
      {Ease::InBack, -0.0641f, -0.0877f, 0.1826f},
      {Ease::OutBack, 0.8174f, 1.0877f, 1.0641f},
      {Ease::OutBounce, 0.4727f, 0.7656f, 0.9727f},
      {Ease::InBounce, 0.0273f, 0.2344f, 0.5273f},
      {Ease::InOutBounce, 0.1172f, 0.5f, 0.8828f},
      {Ease::InElastic, -0.0055f, -0.0156f, 0.0884f},
      {Ease::OutElastic, 0.9116f, 1.0156f, 1.0055f},
  };
  for (auto& [ease, quarter, middle, threeQuarters] : cases) {
    EXPECT_NEAR(Eased(ease, 0.25f), quarter, 1e-3f) << NameOf(ease);
    EXPECT_NEAR(Eased(ease, 0.5f), middle, 1e-3f) << NameOf(ease);
    EXPECT_NEAR(Eased(ease, 0.75f), threeQuarters, 1e-3f) << NameOf(ease);
    // Checked without tolerance, since a tween has to start and end exactly on its values: 0 + 1.
    EXPECT_EQ(Eased(ease, 0) + Eased(ease, 1), 1) << NameOf(ease);
  }
}

TEST_F(TweenTest, DampingArrivesWithoutSwingingBeyond) {
  float place = 0, speed = 0;
  // One second in all, five times the smoothing time. No frame may step back or pass the target.
  for (int i = 0; i < 60; ++i) {
    float before = place;
    place = SmoothDamp(place, 100.f, speed, 0.2f, 1.f / 60);
    EXPECT_GE(place, before);
    EXPECT_LE(place, 100);
  }
  EXPECT_NEAR(place, 100, 0.5f);
}

TEST_F(TweenTest, RoutinesWaitForIt) {
  struct Waiter : Component {
    int seen = 0;
    Routine Watch(Tween tween) {
      co_await tween;
      seen = 1;
    }
  };
  auto& waiter = World::Add("Waiter").Add<Waiter>();
  Tween tween = Go(1, 0.2f);
  waiter.Start(waiter.Watch(tween));
  Course(1);
  EXPECT_EQ(waiter.seen, 0);
  // Reaches 0.3 s, a tenth beyond the end of the tween, which leaves the routine a frame to resume
  // in.
  Course(2);
  EXPECT_EQ(waiter.seen, 1);
  waiter.Object().DestroyNow();
}

}  // namespace
