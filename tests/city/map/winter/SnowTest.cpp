/*
 * Counts the snowfall controllers in the world while the player toggles snow and then travels from
 * home to the valley.
 */
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/city/map/SnowfallController.h"
#include "tests/start/support/PlayedGame.h"

namespace {

using namespace std::chrono;

class SnowTest : public PlayedGame {
 protected:
  static void SetUpTestSuite() {
    // The clock is held before the game begins, so it is winter on whatever day the tests run.
    Clock::Hold(Moment(sys_days(2030y / January / 15)));
    Begin("newcomer");
  }
  static size_t Count(bool hidden = false) { return World::FindAll<SnowfallController>(hidden).size(); }
};

TEST_F(SnowTest, FallsAtHomeInWinterWhileThePlayerLikesIt) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  EXPECT_EQ(Count(), 1);
  SnowfallController::ToggleSnowfall();
  EXPECT_EQ(Count(), 0);
  SnowfallController::ToggleSnowfall();
  EXPECT_EQ(Count(), 1);
  MainController::Instance()->LoaderManager().LoadLocationAsync("valley", false);
  ASSERT_TRUE(RunUntil([] { return MapController::Instance()->Map->CurrentLocationRxProperty().Value().location == "valley"; }));
  // Hidden ones are counted too, so a controller that was merely switched off would fail here.
  EXPECT_EQ(Count(true), 0);
}

}  // namespace
