/*
 * Checks how a saucer passes between flying, looking with its beam and being held, and that its
 * sign goes when it does. SecondsUntil updates the saucer alone, while Step is used where touches
 * or the sign must be handled too. The fixed seed makes random choices repeatable.
 */
#include "engine/base/Chance.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/map/Background.h"
#include "game/features/events/Saucer.h"
#include "game/features/events/SaucerSign.h"
#include "game/ui/UIController.h"
#include "tests/city/placement/support/StatesCity.h"

namespace {

class SaucerTest : public StatesCity {
 protected:
  SaucerTest() {
    Chance::Seed(5);
    LookAt(WaitingFactory);
    saucer = ResourcesManager::Instance()->InstantiateTemplate<Saucer>(Saucer::TEMPLATE_PATH, &Maps().Map->Object());
    saucer->Object().transform.SetLocalPosition(Maps().CameraBehaviour->LocalPosition());
    saucer->ChooseTask();
  }
  ~SaucerTest() override { saucer->Object().DestroyNow(); }

  Vector2 Place() const { return Vector2(saucer->Object().transform.Position()); }
  // For the saucer alone; the city stands still.
  double SecondsUntil(Saucer::State state, double atMost) const {
    int frames = 0;
    for (; saucer->Doing() != state && frames < atMost * 60; ++frames) saucer->OnUpdate();
    return frames / 60.0;
  }

  Saucer* saucer;
};

TEST_F(SaucerTest, ItHopsAndLooksAtABuildingNowAndThen) {
  EXPECT_GE(SecondsUntil(Saucer::State::beam, 120), Saucer::SCAN_COOLDOWN);
  EXPECT_EQ(saucer->Doing(), Saucer::State::beam);
  double looks = SecondsUntil(Saucer::State::flying, 20);
  EXPECT_GE(looks, 4.9);
  EXPECT_LE(looks, 7.1);
  // The cooldown may already run while it looks, so that time comes off the least wait.
  EXPECT_GE(SecondsUntil(Saucer::State::beam, 120), Saucer::SCAN_COOLDOWN - looks);
}

TEST_F(SaucerTest, WhoeverHoldsItIsLeftInPeaceAndCanThrowIt) {
  SecondsUntil(Saucer::State::beam, 120);
  Vector2 point = OnScreen(Place());
  Input::TouchDown(0, point);
  Step();
  // 600 frames are 10 seconds, longer than the 7.1 a look may last, so a look that simply went on
  // would be over.
  for (int frame = 0; frame < 600; ++frame) saucer->OnUpdate();
  EXPECT_EQ(saucer->Doing(), Saucer::State::controllingByUser);
  Vector2 before = Place();
  for (int frame = 0; frame < 30; ++frame) Input::TouchMove(0, point += Vector2(12, 0)), Step();
  Input::TouchUp(0, point);
  Step();
  Vector2 released = Place();
  EXPECT_GT(released.x, before.x + 20);
  EXPECT_LT(SecondsUntil(Saucer::State::flying, 30), 30);
  EXPECT_GT(Place().x, released.x);
  EXPECT_TRUE(Maps().Map->Background().Rect.Contains(Place()));
}

TEST_F(SaucerTest, ItsSignDoesntOutstayIt) {
  // Looked up anew at each call, since a kept pointer would dangle once the sign is destroyed.
  auto sign = [] { return UIController::Instance()->ActionTooltips().Object().FindInChildren<SaucerSign>(); };
  SaucerSign::Open(*saucer);
  ASSERT_TRUE(sign());
  saucer->FlyAway();
  for (int frame = 0; sign() && frame < 90; ++frame) Step();
  EXPECT_FALSE(sign());
}

}  // namespace
