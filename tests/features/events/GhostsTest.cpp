/*
 * Tests the ghosts that appear in a cave and are photographed for a reward. The manager is set up
 * for a location, calls ghosts up to the limit of the current stage, and moves on when a quest
 * starts. Shots are paid for, then passed to the manager, and the tests look at the state both
 * before and after the server has answered.
 */
#include <gmock/gmock.h>

#include "engine/base/Chance.h"
#include "game/features/events/ExpeditionGhostsManager.h"
#include "game/features/events/PhotoShootWindow.h"
#include "game/features/quests/QuestManager.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;

class GhostsTest : public Town {
 protected:
  GhostsTest() : Town("tests/features/events/ghosts.json") {
    Chance::Seed(3);
    MapController::Instance()->Map->CurrentLocation = &DataBaseController::Instance().GetLocationData("cave1");
    // The manager was built before this body ran, but it is started only now that the map has its
    // current location.
    hunt.Init();
  }

  void Arrive() { MapController::Instance()->Map->OnLocationLoaded.Raise("cave1", false); }
  GhostEntity& Ghost(int sceneId) { return Find<GhostEntity>(sceneId); }
  // Includes those who are already there, since they keep their time; one who has been
  // photographed to the end loses it.
  int Called() {
    return int(std::ranges::count_if(hunt.Ghosts(), [](auto* ghost) { return ghost->RespawnTime.has_value(); }));
  }
  // Pays for the shot first, as OnShoot is given only the ghost.
  void Shoot(GhostEntity& ghost) {
    profile->currencyManager->TryToUseResources(ghost.Data->decorData->shotPrice);
    hunt.OnShoot(ghost);
  }

  ExpeditionGhostsManager hunt{*Json::Parse(R"({"PhotoShoot": [
      {"id": 1, "quest": 9000, "respawnCooldown": 60, "maxCount": 2, "editorIds": {"cave1": [11, 12]}},
      {"id": 2, "quest": 9001, "respawnCooldown": 60, "maxCount": 3, "editorIds": {"cave1": [13, 14]}}]})")
                                    .As<Json::Object>(),
                               {"cave1"}};
};

TEST_F(GhostsTest, WhoWasAwayFindsThoseWhoHaveComeMeanwhile) {
  EXPECT_EQ(hunt.ActiveCount(), 1);
  Arrive();
  EXPECT_EQ(hunt.ActiveCount(), 2);
  TellAll();
  EXPECT_TRUE(Ghost(2).WasSeen);
  EXPECT_GE(Ghost(2).ShootsDamage.size(), 2u);
  // Longer than the cooldown of 60 seconds, yet no third ghost is called, because the first stage
  // allows two.
  Run(100);
  EXPECT_EQ(Called(), 2);
}

// Each a minute after the one before, however long ago that was.
TEST_F(GhostsTest, ALongAbsenceFillsTheWholeStage) {
  ExpeditionGhostsManager big(*Json::Parse(R"({"PhotoShoot": [
      {"id": 1, "quest": 9000, "respawnCooldown": 60, "maxCount": 4, "editorIds": {"cave1": [11, 12, 13, 14]}}]})")
                                   .As<Json::Object>(),
                              {"cave1"});
  big.Init();
  // Four ghosts a minute apart need less than ten minutes.
  Clock::Move(std::chrono::minutes(10));
  Arrive();
  EXPECT_EQ(hunt.ActiveCount(), 4);
}

TEST_F(GhostsTest, OthersComeOneByOneWithTheNextStage) {
  std::vector<int> stages;
  hunt.StageChanged.On(this, [&](int stage) { stages.push_back(stage); });
  Arrive();
  // The stage changes once, to 2. Hearing of an old quest does not lead back, and hearing of the
  // same one again reports nothing.
  for (int quest : {9000, 9001, 9000, 9001}) QuestManager::Current()->OnQuestStarted.Raise(quest);
  EXPECT_THAT(stages, ElementsAre(2));
  EXPECT_EQ(Called(), 3);
  EXPECT_EQ(hunt.ActiveCount(), 2);
  TellAll();
  // The third ghost is called at once but comes only after its 60 seconds.
  Run(61);
  EXPECT_EQ(hunt.ActiveCount(), 3);
  EXPECT_EQ(Called(), 3);
}

TEST_F(GhostsTest, TheNextPhotographIsKnownHoweverLateTheAnswers) {
  auto& ghost = Ghost(1);
  Shoot(ghost);
  Shoot(ghost);
  EXPECT_EQ(ghost.NextDamage(), 1);
  TellAll();
  EXPECT_EQ(ghost.NextDamage(), 1);
  EXPECT_EQ(ghost.Health, 4);
  Shoot(ghost);
  // Read after the third shot, so the 50 come with the last one.
  int money = Money();
  Shoot(ghost);
  TellAll();
  EXPECT_FALSE(ghost.IsActive());
  EXPECT_FALSE(ghost.RespawnTime);
  EXPECT_EQ(ghost.Health, 9);
  EXPECT_EQ(Money(), money + 50);
}

TEST_F(GhostsTest, TheDrumStopsWhereTheDamageStandsOrBesideIt) {
  using Segments = std::pair<int, int>;
  // The result is the first and last index of neighbouring segments with that damage. In the third
  // case the other 10, at index 3, is cut off by the 20 and does not count. In the last there is
  // no 17, and the drum stops at 20, which is both the nearest and the next above.
  EXPECT_EQ(PhotoShootWindow::SegmentsFor({5, 10, 10, 20, 5}, 10), Segments(1, 2));
  EXPECT_EQ(PhotoShootWindow::SegmentsFor({5, 20, 5, 10, 10}, 10), Segments(3, 4));
  EXPECT_EQ(PhotoShootWindow::SegmentsFor({5, 10, 20, 10, 5}, 10), Segments(1, 1));
  EXPECT_EQ(PhotoShootWindow::SegmentsFor({5, 10, 20, 10, 5}, 17), Segments(2, 2));
}
