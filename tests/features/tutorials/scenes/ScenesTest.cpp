/*
 * Puts small cut scenes of its own into the running game and checks when they play, when they
 * count as spent and what follows them. Arm swaps the table of scenes between the two signals of a
 * journey, LetItHappen raises the event the scenes wait for, and Plays and IsSpent read the
 * outcome from the windows and the player's variables. A scene has to be armed before the event is
 * raised.
 */
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scenes/CutSceneManager.h"
#include "game/features/tutorials/scenes/GeneralCutSceneWindow.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/start/support/PlayedGame.h"

namespace {

constexpr int noShop = 77777;

struct Scenes : CutSceneDB {
  explicit Scenes(std::vector<DbScene> scenes) {
    db.scenes = std::move(scenes);
    // Has to follow the assignment, so that it works on the scenes given here.
    DbInitialized();
  }
};

// Scenes of its own. Each begins when a shop that doesn't exist is filled: nothing else follows from that.
class ScenesTest : public PlayedGame {
 protected:
  ScenesTest() {
    EXPECT_TRUE(RunUntil(IsLoaded));
    TutorialController::SetLessonsOff(false);
    Quiet();
  }
  ~ScenesTest() override {
    Quiet();
    Arm({});
  }

  // Makes one dialogue of two phrases for each entry in firstWords, the mayor's and then the
  // builder's. With a value of 1, a single FillShop event is enough to set the scene off.
  static DbScene Scene(int id, std::vector<std::string> firstWords = {"#CASH"}) {
    DbScene scene{
        .id = id, .exercise = DbQuest::DbExercise{.type = ExerciseType::FillShop, .value = 1, .itemId = noShop}, .location = "def"};
    for (auto& words : firstWords) scene.dialog.push_back({{{"mayor", "left", words}, {"builder", "right", "#CASH"}}});
    return scene;
  }
  // The assignment destroys the old table, so it stands between leaving and arriving: the signal
  // of arrival is the first to meet the new scenes.
  static void Arm(std::vector<DbScene> scenes) {
    auto& map = *MapController::Instance()->Map;
    map.OnLocationStartLoad.Raise("def", false);
    DataBaseController::Instance().cutSceneDB = std::make_unique<Scenes>(std::move(scenes));
    map.OnLocationLoaded.Raise("def", false);
  }
  static void LetItHappen() { Player::Events().FillShop(noShop); }
  static void Quiet() {
    Windows().CloseAllWindows();
    Pass(1.5);
  }
  static void Pass(double seconds) {
    for (int i = 0; i < int(seconds * 60); ++i) Step();
  }
  // The mark is kept with the player under the scene's id, not in the table, so arming the same
  // scene again doesn't clear it.
  static bool IsSpent(int id) { return Player::Vars().GetVar("CutScene_" + std::to_string(id), false); }
  static bool Plays() { return Windows().IsWindowInQueueOrOpen(GeneralCutSceneWindow::TEMPLATE_PATH); }
};

}  // namespace

TEST_F(ScenesTest, OneAtATimeAndOnlyOnce) {
  // Both wait for the same event. One window opens, yet both are marked, and closing it must not
  // bring up the second scene.
  Arm({Scene(901), Scene(902)});
  LetItHappen();
  EXPECT_TRUE(Plays());
  EXPECT_TRUE(IsSpent(901));
  EXPECT_TRUE(IsSpent(902)) << "it has had its chance";
  Quiet();
  EXPECT_FALSE(Plays());
  Arm({Scene(901), Scene(902)});
  LetItHappen();
  EXPECT_FALSE(Plays());
}

TEST_F(ScenesTest, ItWaitsForAFreeScreen) {
  Arm({Scene(903)});
  Windows().OpenWindowOnTop("Prefabs/UI/Windows/SettingsWindow/SettingsWindow");
  Pass(1);
  LetItHappen();
  EXPECT_FALSE(Plays());
  auto& map = *MapController::Instance()->Map;
  // Unlike Arm, this keeps the table. The scene that was set off behind the window must outlast
  // the journey, unmarked until it really plays.
  map.OnLocationStartLoad.Raise("def", false);  // the player travels, and comes back
  map.OnLocationLoaded.Raise("def", false);
  EXPECT_FALSE(IsSpent(903));
  Quiet();
  EXPECT_TRUE(Plays());
  EXPECT_TRUE(IsSpent(903));
}

TEST_F(ScenesTest, ARepeatedOneGoesOnWithTheNextDialogue) {
  // Two dialogues for three rounds, so the last round goes past the end of the list and must still
  // play and pay: 3, 6 and then 9 more than at the start.
  auto scene = Scene(904, {"#CASH", "#OK"});
  scene.repitable = true;
  scene.awardResources = {{.type = AwardType::cash, .count = 3}};
  Arm({scene});
  int cash = Player::Currencies().GetCurrencyCount(AwardType::cash);
  for (size_t times = 1; times <= 3; ++times) {
    LetItHappen();
    ASSERT_TRUE(Plays()) << times;
    Pass(1);
    Quiet();  // skipped, and paid all the same
    Pass(4);
    EXPECT_EQ(Player::Currencies().GetCurrencyCount(AwardType::cash), cash + 3 * int(times));
  }
}

TEST_F(ScenesTest, TheWayOnGoesWithTheWords) {
  Arm({Scene(905)});
  LetItHappen();
  Pass(2);
  auto* next = Windows().CurrentWindow()->Object().Child("NextButton");
  ASSERT_TRUE(next && next->IsActive());
  // Leads from the mayor's phrase to the builder's within the same dialogue, so the window stays
  // and the button has to come back.
  next->Find<Button>()->OnClick.Raise();
  Pass(0.1);
  EXPECT_FALSE(next->IsActive()) << "no button hangs in the air between two bubbles";
  Pass(2);
  EXPECT_TRUE(next->IsActive());
}

TEST_F(ScenesTest, AfterOneOfThemThePlayerIsAskedForHisOpinion) {
  for (int id : {111, 112}) {
    Arm({Scene(id)});
    LetItHappen();
    ASSERT_TRUE(Plays());
    Pass(1);
    // Closes just the scene's window. Quiet would close the question about the rating along with
    // it.
    Windows().CurrentWindow()->Close();
    Pass(1);
    EXPECT_EQ(Windows().IsWindowInQueueOrOpen(MessageWindow::RATE_APP_PATH_TEMPLATE), id == 112) << id;
  }
}

TEST_F(ScenesTest, ChanceRefusesSome) {
  auto never = Scene(905), always = Scene(906);
  // Both may repeat, so a round that has played doesn't stand in the way of the next one.
  never.repitable = always.repitable = true;
  never.probability = 1;
  always.probability = 100;
  int played = 0;
  for (int i = 0; i < 10; ++i) {
    Arm({never});
    LetItHappen();
    played += Plays();
    Quiet();
  }
  // A chance of 1 may still come up now and then. Taken as per cent, ten rounds give 0.1 plays on
  // average, so a limit below four leaves ample room for luck.
  EXPECT_LT(played, 4);
  Arm({always});
  LetItHappen();
  EXPECT_TRUE(Plays());
}
