/*
 * Checks when one-time lessons start, wait, queue up and count as done, in a running game with its
 * windows and frames. The fixture switches the lessons on, closes what is open and lets a second's
 * worth of frames pass. Lessons are handed over as creators, and a counter shows how many were
 * really built. The tests then move the game on frame by frame and ask the runner whether a lesson
 * is active.
 */
#include "engine/input/Input.h"
#include "game/features/stickerbook/StickerbookWindow.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/start/support/PlayedGame.h"

namespace {

using InTime = InTimeTutorialController;
TutorialController& Runner() { return *TutorialController::Instance(); }

class LessonsTest : public PlayedGame {
 protected:
  LessonsTest() {
    // An ASSERT can't stand in a constructor, because it returns from the function with a value;
    // so a failed load is noted and the rest goes on.
    EXPECT_TRUE(RunUntil(IsLoaded));
    TutorialController::SetLessonsOff(false);
    UIController::Instance()->WindowManager().CloseAllWindows();
    for (int i = 0; i < 60; ++i) Step();
  }

  int made = 0;
  // The counter goes up when the creator is called, not when it is made, so made tells whether a
  // lesson was really wanted.
  InTime::Creator Lesson(size_t steps) {
    return [this, steps] {
      ++made;
      auto lesson = std::make_shared<BaseTutorial>();
      for (size_t i = 0; i < steps; ++i) lesson->Step(std::make_shared<ClickToContinueStep>());
      return lesson;
    };
  }
};

}  // namespace

TEST_F(LessonsTest, EachComesOnceHoweverOftenItsMomentDoes) {
  InTime::TryStartOneShotTutorial("NOTHING", Lesson(0));
  EXPECT_FALSE(InTime::IsCompleted("NOTHING")) << "it may have something to show later";

  InTime::TryStartOneShotTutorial("FIRST", Lesson(1));
  InTime::TryStartOneShotTutorial("FIRST", Lesson(1));
  InTime::TryStartOneShotTutorial("SECOND", Lesson(1));
  InTime::TryStartOneShotTutorial("SECOND", Lesson(1));
  // One for NOTHING, which turned out to have no steps, one for FIRST and one for SECOND. The
  // repeated calls built nothing, though neither lesson was completed yet.
  EXPECT_EQ(made, 3);
  EXPECT_FALSE(InTime::IsCompleted("FIRST"));
  Runner().EndCurrentTutorial(true);
  EXPECT_TRUE(InTime::IsCompleted("FIRST"));
  EXPECT_TRUE(Runner().IsActive()) << "the second one has waited for its turn";
  Runner().EndCurrentTutorial();
  EXPECT_FALSE(Runner().IsActive());
  InTime::TryStartOneShotTutorial("SECOND", Lesson(1));
  EXPECT_EQ(made, 3);
}

TEST_F(LessonsTest, WhatCanWaitComesInAQuietMoment) {
  // Sixty steps count as one second.
  auto pass = [](int seconds) {
    for (int i = 0; i < seconds * 60; ++i) Step();
  };
  auto& windows = UIController::Instance()->WindowManager();
  windows.OpenWindowOnTop("Prefabs/UI/Windows/SettingsWindow/SettingsWindow");
  InTime::TryStartOneShotTutorial("THIRD", Lesson(1), true);
  InTime::TryStartOneShotTutorial("FOURTH", Lesson(1), true);
  pass(4);
  // The creator has not even been called; it is kept until the lesson can be shown.
  EXPECT_EQ(made, 0) << "a window is open";
  windows.CurrentWindow()->Close();
  // Long enough for the first quiet moment after the window has closed. Between two lessons the
  // pause is longer than 10 seconds and over by 35.
  pass(34);
  EXPECT_TRUE(Runner().IsActive());
  Runner().EndCurrentTutorial();
  pass(10);
  EXPECT_FALSE(Runner().IsActive()) << "one lesson is enough for now";
  pass(25);
  EXPECT_TRUE(Runner().IsActive());
  Runner().EndCurrentTutorial();
  EXPECT_TRUE(InTime::IsCompleted("FOURTH"));
}

TEST_F(LessonsTest, EnterGoesOnWhereTheAlbumOnlyWantsToBeRead) {
  auto pass = [](int frames) {
    for (int i = 0; i < frames; ++i) Step();
  };
  UIController::Instance()->WindowManager().OpenWindowOnTop(StickerbookWindow::TEMPLATE_PATH);
  pass(120);
  auto* words = Runner().CurrentStep();
  ASSERT_TRUE(words);
  Input::Press(Key::Enter);
  pass(2);
  // The old pointer is compared and not followed, since its step may be gone by now.
  EXPECT_NE(Runner().CurrentStep(), words);
  Runner().EndCurrentTutorial();
}

TEST_F(LessonsTest, NoneCoversWhatThePlayerHasWon) {
  // The moment lasts as long as this object. A lesson started meanwhile is held back, and it
  // begins within a step after the object is gone.
  auto won = std::make_unique<GreatMoment>();
  Runner().StartTutorial(Lesson(1)(), true, true);
  Step();
  EXPECT_FALSE(Runner().IsActive());
  won = nullptr;
  Step();
  EXPECT_TRUE(Runner().IsActive());
  Runner().EndCurrentTutorial();
}

TEST_F(LessonsTest, ThreeKeysHaveNoPrefix) {
  // This key is stored under its bare name, while an ordinary one gets ONESHOT in front.
  EXPECT_EQ(InTime::MakePath(InTime::KEY_PRODUCTION_TUTOR), "KEY_PRODUCTION_TUTOR");
  EXPECT_EQ(InTime::MakePath(InTime::SHOW_NEW_SKIN), "ONESHOT.SHOW_NEW_SKIN");
}
