/*
 * Plays scripts through the tutorial runner inside a running game and checks what comes out. Test
 * scripts and their steps write starts, skips and ends into one string, story, and the fixture
 * adds the runner's own signals, so a whole order of events can be compared as a single text.
 * Other tests send touches to the HUD, the assistant's buttons and the continue step, or compute
 * the geometry of the opening and its arrow. Runner and windows have to come to rest between
 * scripts, since leftovers would write into the next story.
 */
#include "engine/input/EventSystem.h"
#include "game/city/hud/DefHud.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/TutorialAssistElement.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/TutorialInfoWindow.h"
#include "game/features/tutorials/steps/InterfaceSteps.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/ui/JourneyScreen.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/start/support/PlayedGame.h"

namespace {

TutorialController& Runner() { return *TutorialController::Instance(); }
SceneObject& Hud(const char* way) { return *UIController::Instance()->Hud()->Object().Child(way); }

// Holds the story that the signals, scripts and steps share. A script A with one step that
// finishes reads: begin A1( )A1 endA over quiet.
class RunnerTest : public PlayedGame {
 protected:
  // The first start is marked as finished and the runner quietened before the signals are
  // connected, so nothing that ends here gets into the story.
  RunnerTest() {
    EXPECT_TRUE(RunUntil(IsLoaded));
    Runner().SetFirstStartTutorialFinished(true);
    Quieten();
    auto note = [this](const char* what) { return [this, what] { story += what + std::string(" "); }; };
    Runner().OnStartTutorial.On(this, note("begin"));
    Runner().OnTutorialFinished.On(this, note("over"));
    Runner().OnInactive.On(this, note("quiet"));
  }
  // Runs while story still exists, because the last script writes into it as it ends.
  ~RunnerTest() override { Quieten(); }

  // The queue goes first, since ending the current script lets a queued one begin. Windows need
  // some frames to close, hence the wait until none is open or queued.
  static void Quieten() {
    Runner().ClearQueue();
    Runner().EndCurrentTutorial();
    Windows().CloseAllWindows();
    EXPECT_TRUE(RunUntil([] { return !Windows().IsAnyWindowInQueueOrOpen(); }));
  }
  static void Pass(int frames) {
    for (int i = 0; i < frames; ++i) Step();
  }
  // The finger stays down for two frames and three more pass after it lifts, so a tap takes five
  // frames and its effect can be checked right after the call.
  static void Tap(Vector2 point) {
    Input::TouchDown(0, point);
    Pass(2);
    Input::TouchUp(0, point);
    Pass(3);
  }
  // Uses the centre of the element's rectangle rather than its position, so the tap lands inside
  // wherever the pivot lies.
  static Vector2 OnScreen(SceneObject& element) {
    auto& frame = RectTransform::Of(element);
    return frame.ToScreen(frame.LocalRect().Center());
  }
  static void OpenWindow() { Windows().OpenWindowOnTop(TutorialInfoWindow::PATH_TEMPLATE, TutorialInfoWindowData{"#OK", "#OK"}); }

  // A step that tells when it starts and ends, and may do something while it starts.
  struct Note : TutorialStep {
    std::string name;
    std::string& story;
    // Gets the step itself, so it can finish the step or end the whole script before OnStartStep
    // has returned.
    std::function<void(Note&)> onStart;

    Note(std::string name, std::string& story, std::function<void(Note&)> onStart = {})
        : name(std::move(name)), story(story), onStart(std::move(onStart)) {}
    void OnStartStep() override {
      // Written before onStart runs, so whatever that sets off stands after the opening bracket.
      story += name + "( ";
      if (onStart) onStart(*this);
    }
    void OnEndStep() override { story += ")" + name + " "; }
  };
  // Tells of its skip and its end but not of its start: the word begin comes from the runner's
  // signal.
  struct Script : BaseTutorial {
    std::string name;
    std::string& story;
    std::function<void()> onStart, onEnd;

    Script(std::string name, std::string& story) : name(std::move(name)), story(story) {}
    void OnStart() override {
      if (onStart) onStart();
    }
    void Skip() override { story += "skip" + name + " "; }
    void End() override {
      story += "end" + name + " ";
      BaseTutorial::End();
      // Comes after the base has ended, so a failure in onEnd meets a script that is already
      // closed.
      if (onEnd) onEnd();
    }
  };
  // Names the steps by their place, counted from one: two entries for "A" give A1 and A2. An empty
  // list gives a script without steps.
  std::shared_ptr<Script> Make(const std::string& name, std::vector<std::function<void(Note&)>> steps) {
    auto script = std::make_shared<Script>(name, story);
    for (size_t i = 0; i < steps.size(); ++i) script->Step(std::make_shared<Note>(name + std::to_string(i + 1), story, steps[i]));
    return script;
  }

  std::string story;
};

// Where an expected text stops at an open bracket, as in "B1( ", the script is still waiting in
// that step when play returns. Quieten then ends it, and the runner must report itself idle before
// the next case.
TEST_F(RunnerTest, ScriptsPlayOneByOneInAFixedOrder) {
  auto finish = [](Note& step) { step.Finish(); };
  auto end = [](Note&) { Runner().EndCurrentTutorial(); };
  auto wait = [](Note&) {};
  struct Case {
    const char* name;
    std::function<void()> play;
    const char* story;
  };
  for (auto& [name, play, expected] : std::vector<Case>{
           {"every step finishes while it starts",
            [&] {
              // Both steps finish inside their own start, so the runner has to get through the
              // whole script within this call; no frame passes.
              Runner().StartTutorial(Make("A", {finish, finish}));
            },
            "begin A1( )A1 A2( )A2 endA over quiet "},
           {"a step ends the script while it starts",
            [&] {
              // A1 still gets its closing bracket although it ends the script from inside its
              // start, and A2 doesn't begin.
              Runner().StartTutorial(Make("A", {end, finish}));
            },
            "begin A1( )A1 endA over quiet "},
           {"a skip",
            [&] {
              Runner().StartTutorial(Make("A", {wait}));
              Runner().EndCurrentTutorial(true);
              // Finds no script any more and must add nothing, neither a second skip nor a second
              // end.
              Runner().EndCurrentTutorial(true);
            },
            "begin A1( )A1 skipA endA over quiet "},
           {"one waits, one is dropped, an empty one is passed over",
            [&] {
              Runner().StartTutorial(Make("A", {wait}));
              // Comes while A is running and without the flag, so B is dropped. D passes true
              // below and is kept until A is over.
              Runner().StartTutorial(Make("B", {finish}));
              // Without steps C leaves no word of its own, not even begin. The text expects quiet
              // twice at the end.
              Runner().QueueTutorial(Make("C", {}));
              Runner().StartTutorial(Make("D", {finish}), true);
              Runner().FinishCurrentStep();
            },
            "begin A1( )A1 endA over begin D1( )D1 endD over quiet quiet "},
           {"a finished step adds another",
            [&] {
              auto script = Make("A", {wait});
              // The listener adds A2 while A1 is finishing, so the runner may look for a next step
              // only after the listeners have run. It captures a bare pointer, because a shared
              // one would make the script own itself through its step.
              script->CurrentSteps().front()->OnFinished.On(
                  script.get(), [&, script = script.get()] { script->Step(std::make_shared<Note>("A2", story, finish)); });
              Runner().StartTutorial(script);
              Runner().FinishCurrentStep();
            },
            "begin A1( )A1 A2( )A2 endA over quiet "},
           {"a finished step ends the script, and the next one keeps its first step",
            [&] {
              auto script = Make("A", {wait, finish});
              // Ending A here lets B begin in the middle of the FinishCurrentStep call meant for
              // A1. The rest of that call must not finish B1 as well.
              script->CurrentSteps().front()->OnFinished.On(script.get(), [] { Runner().EndCurrentTutorial(); });
              Runner().StartTutorial(script);
              Runner().QueueTutorial(Make("B", {wait, finish}));
              Runner().FinishCurrentStep();
            },
            "begin A1( )A1 endA over begin B1( "},
           {"somebody ends the script when it begins",
            [&] {
              // Queueing doesn't start B on the spot, so A goes ahead of it although it comes
              // later.
              Runner().QueueTutorial(Make("B", {wait}));
              bool isFirst = true;
              auto heard = Runner().OnStartTutorial.On(this, [&] {
                // The exchange gives true once, so the listener ends A and leaves B alone when B
                // begins.
                if (std::exchange(isFirst, false)) Runner().EndCurrentTutorial();
              });
              Runner().StartTutorial(Make("A", {wait}));
              // The listener refers to the local isFirst, so it has to go before this function
              // returns.
              heard.End();
            },
            "begin endA over begin B1( "},
           {"somebody fails who hears that a step has finished",
            [&] {
              auto script = Make("A", {wait, finish});
              // The failure must not leave the runner: A2 is not started, but the script ends with
              // the usual signals.
              script->CurrentSteps().front()->OnFinished.On(script.get(), [] { throw std::runtime_error("at the end"); });
              Runner().StartTutorial(script);
              Runner().FinishCurrentStep();
            },
            "begin A1( )A1 endA over quiet "},
           {"a script fails when it begins",
            [&] {
              auto script = Make("A", {wait});
              // The begin signal is already out when this fails, and the end follows without A1
              // having started.
              script->onStart = [] { throw std::runtime_error("at the beginning"); };
              Runner().StartTutorial(script);
            },
            "begin endA over quiet "},
           {"a script fails when it ends",
            [&] {
              auto script = Make("A", {finish});
              script->onEnd = [] { throw std::runtime_error("at the end"); };
              Runner().StartTutorial(script);
            },
            "begin A1( )A1 endA over quiet "},
           {"the player travels",
            [&] {
              Runner().StartTutorial(Make("A", {wait}));
              // Leaving a location ends a script that has no step waiting for it.
              MapController::Instance()->Map->OnLocationStartLoad.Raise("def", false);
            },
            "begin A1( )A1 endA over quiet "},
           {"the player travels as he shall",
            [&] {
              auto script = Make("A", {wait});
              // It is enough that this step stands somewhere ahead in the script: A1 is still the
              // current one when the player leaves, and it stays open.
              script->Step(std::make_shared<WaitLocationLoadStep>());
              Runner().StartTutorial(script);
              MapController::Instance()->Map->OnLocationStartLoad.Raise("def", false);
            },
            "begin A1( "},
       }) {
    // Quieten has just written the end of the previous script into the story, so it is emptied
    // before each case.
    story.clear();
    play();
    EXPECT_EQ(story, expected) << name;
    Quieten();
    EXPECT_TRUE(Runner().NoTutorialInQueueOrOpenRxProperty().Value()) << name;
  }
}

// StartTutorial closes the windows in its way and begins when they are gone. QueueTutorial leaves
// them alone and waits until somebody else has closed them.
TEST_F(RunnerTest, AScriptWaitsForWindowsToClose) {
  OpenWindow();
  Runner().StartTutorial(Make("A", {[](Note&) {}}));
  EXPECT_EQ(story, "") << "they are closing";
  // A is ended before it could begin, so the story gets endA, over and quiet without a begin or a
  // step.
  Runner().EndCurrentTutorial();
  Runner().StartTutorial(Make("B", {[](Note&) {}}), true);
  EXPECT_TRUE(RunUntil([] { return !Windows().IsAnyWindowOpen(); }));
  // Gives a second start of B1 time to show, should the wait that A began still be alive beside
  // the one for B.
  Pass(30);
  EXPECT_EQ(story, "endA over quiet begin B1( ") << "the first step of the second one starts once";
  Quieten();

  story.clear();
  OpenWindow();
  Runner().QueueTutorial(Make("C", {[](Note&) {}}));
  Pass(30);
  EXPECT_EQ(story, "");
  // With the journey screen up, C has to stay in the queue even after the last window has closed.
  JourneyScreen::IsUp = true;
  Windows().CurrentWindow()->Close();
  Pass(60);
  EXPECT_EQ(story, "") << "the journey would cut it short";
  JourneyScreen::IsUp = false;
  EXPECT_TRUE(RunUntil([&] { return !story.empty(); }));
  EXPECT_EQ(story, "begin C1( ");
}

TEST_F(RunnerTest, OnlyTheTargetReacts) {
  SceneObject &settings = Hud(HudBehaviour::SETTINGS_BUTTON_WAY), &shop = Hud(HudBehaviour::SHOP_BUTTON_WAY);
  int taps = 0;
  for (auto* element : {&settings, &shop}) element->Find<Button>()->OnClick.On(this, [&] { ++taps; });
  auto& camera = *MapController::Instance()->CameraBehaviour;

  auto script = std::make_shared<BaseTutorial>();
  // With CanPass off, a tap beside the target doesn't end the lesson, and neither the shop nor the
  // middle of the screen may react.
  script->Step(std::make_shared<HudTutorialStep>(HudBehaviour::SETTINGS_BUTTON_WAY)).CanPass = false;
  Runner().StartTutorial(script);
  Pass(30);
  EXPECT_TRUE(MainController::Instance()->InputManager->BlockInput());
  Tap(OnScreen(shop));
  Tap(Screen::Size() / 2.f);
  EXPECT_EQ(taps, 0);
  EXPECT_TRUE(Runner().IsActive());
  // The target's own listener hears the tap once, and the same tap finishes the step and with it
  // the script.
  Tap(OnScreen(settings));
  EXPECT_EQ(taps, 1);
  EXPECT_FALSE(Runner().IsActive());

  // Whatever the step took away must be back: input to the city, dragging, and the shop button,
  // which now counts the second tap. The hole must be hidden.
  Quieten();
  Pass(30);
  EXPECT_FALSE(MainController::Instance()->InputManager->BlockInput());
  EXPECT_TRUE(camera.canDrag);
  EXPECT_FALSE(UIController::Instance()->UI().Object().FindInChildren<Hole>()->Object().IsActive());
  Tap(OnScreen(shop));
  EXPECT_EQ(taps, 2);
}

// CanPass keeps its default here, so a tap beside the target can end the lesson, but not at first:
// the one after 30 frames comes too early, the last one, well over a hundred frames in, counts.
TEST_F(RunnerTest, OnlyWhoHasSeenALessonSkipsIt) {
  auto script = std::make_shared<BaseTutorial>();
  script->Step(std::make_shared<HudTutorialStep>(HudBehaviour::SETTINGS_BUTTON_WAY));
  Runner().StartTutorial(script);
  Pass(30);
  Tap(Screen::Size() / 2.f);
  EXPECT_TRUE(Runner().IsActive()) << "that tap was meant for the city";
  Pass(90);
  // The finger moves 15 to the right in each of ten frames, 150 in all. Such a touch is a drag and
  // must not pass for a tap, though by now a tap would end the lesson.
  Vector2 finger = Screen::Size() / 2.f;
  Input::TouchDown(0, finger);
  for (int i = 0; i < 10; ++i) {
    Pass(1);
    Input::TouchMove(0, finger += Vector2(15, 0));
  }
  Input::TouchUp(0, finger);
  Pass(3);
  EXPECT_TRUE(Runner().IsActive()) << "he was moving the map";
  Tap(Screen::Size() / 2.f);
  EXPECT_FALSE(Runner().IsActive());
}

// They stand below what the step locks.
TEST_F(RunnerTest, TheAssistantsButtonsSkip) {
  // Locks the interface as it starts, so the assistant's buttons have to work while that lock
  // holds.
  struct Locked : Note {
    using Note::Note;
    void OnStartStep() override {
      LockUI(true);
      Note::OnStartStep();
    }
  };
  // The three buttons leave in different ways: the first calls Skip on the script, the second goes
  // on to A2, and the one on the shutter ends the script without calling Skip.
  struct Case {
    const char* button;
    TutorialAssistData data;
    const char* story;
  };
  auto text = TutorialAssistData::TextOf("#OK");
  for (auto& [button, data, expected] :
       std::vector<Case>{{"Popup/Skips/Tutorial",
                          {.DescFunc = text, .SkipTutorialEnabled = true, .ShowPopup = true},
                          "begin A1( )A1 skipA endA over quiet "},
                         {"Popup/Skips/Step", {.DescFunc = text, .SkipStepEnabled = true, .ShowPopup = true}, "begin A1( )A1 A2( "},
                         {"TopShutter/Skip", {.ShowShutters = true, .ShowShuttersSkipTutorial = true}, "begin A1( )A1 endA over quiet "}}) {
    story.clear();
    // Made without steps, because the first one needs its assistant data handed over along with
    // it.
    auto script = Make("A", {});
    script->Step(std::make_shared<Locked>("A1", story), std::make_shared<TutorialAssistData>(data));
    script->Step(std::make_shared<Note>("A2", story));
    Runner().StartTutorial(script);
    Pass(40);
    auto& assistant = *UIController::Instance()->UI().Object().FindInChildren<TutorialAssistElement>();
    // Some buttons may not hang beneath the assistant; when this finds nothing, the tap below
    // looks beneath the parent of the UI object instead.
    SceneObject* found = assistant.Object().Child(button);
    EXPECT_TRUE(UIController::Instance()->ActionTooltips().Object().IsActiveInTree()) << "what flies out of the city must arrive";
    Tap(OnScreen(found ? *found : *UIController::Instance()->UI().Object().Parent()->Child(button)));
    EXPECT_EQ(story, expected) << button;
    Quieten();
    Pass(30);
    EXPECT_TRUE(UIController::Instance()->Hud()->Object().IsActive());
  }
}

// No frame passes between start and check: a step without its target has to give up inside
// StartTutorial and leave the input free.
TEST_F(RunnerTest, AMissingTargetFreesThePlayer) {
  for (auto& [name, step] : std::vector<std::pair<const char*, std::shared_ptr<TutorialStep>>>{
           {"a window", std::make_shared<CloseWindowStep>("Prefabs/UI/Windows/Nowhere")},
           {"a button", std::make_shared<HudTutorialStep>("BottomPanel/Nowhere")},
           {"a quest", std::make_shared<WaitUseAvailableStep>(9000, 0)}}) {
    auto script = std::make_shared<BaseTutorial>();
    script->Step(step);
    Runner().StartTutorial(script);
    EXPECT_FALSE(Runner().IsActive()) << name;
    EXPECT_FALSE(MainController::Instance()->InputManager->BlockInput()) << name;
  }
}

TEST_F(RunnerTest, ATapGoesOnButNotTheOneThatHasLedThere) {
  auto continues = [&](bool isAutomatic, bool canSkip, auto act) {
    auto script = std::make_shared<BaseTutorial>();
    script->Step(std::make_shared<ClickToContinueStep>(isAutomatic, canSkip));
    Runner().StartTutorial(script);
    act();
    // Read before Quieten, which would end the script in any case.
    bool isOver = !Runner().IsActive();
    Quieten();
    return isOver;
  };
  auto tap = [] { Tap({100, 60}); };
  // After 30 frames a tap goes on, while one that comes a single frame after the start still
  // belongs to the tap that led here.
  EXPECT_TRUE(continues(false, true, [&] { Pass(30), tap(); }));
  EXPECT_FALSE(continues(false, true, [&] { Pass(1), tap(); })) << "the second tap of two";
  EXPECT_FALSE(continues(false, true, [] { Pass(400); })) << "nobody taps";
  // The automatic step with canSkip off ignores the tap and is still there after some 35 frames.
  // At 60 frames a second, the 160 below make about 2.7 seconds, just past its wait.
  EXPECT_FALSE(continues(true, false, [&] { Pass(30), tap(); }));
  EXPECT_TRUE(continues(true, false, [] { Pass(160); })) << "two and a half seconds";
}

TEST_F(RunnerTest, TheOverlayLeavesOneOpening) {
  struct Case {
    const char* name;
    Rect opening;
    std::array<float, 4> widths, heights;  // left, right, below, above
  };
  for (auto& [name, opening, widths, heights] :
       std::vector<Case>{{"in the middle", {-100, -40, 200, 80}, {900, 900, 2000, 2000}, {80, 80, 460, 460}},
                         {"in a corner", {-1000, 400, 300, 100}, {0, 1700, 2000, 2000}, {100, 100, 900, 0}},
                         {"beyond an edge", {900, -600, 400, 200}, {1900, 0, 2000, 2000}, {200, 200, 0, 900}},
                         {"far away", {9000, 0, 10, 10}, {5000, 0, 2000, 2000}, {10, 10, 500, 490}}}) {
    // The origin lies in the middle, so x runs from -1000 to 1000 and y from -500 to 500. The
    // first opening spans x -100 to 100 and y -40 to 40: left and right are 1000 - 100 = 900 wide
    // and as high as the opening, below and above are 500 - 40 = 460 high and take the full width.
    auto sides = Hole::SidesOf({2000, 1000}, opening);
    // No side may become negative: an opening from x 900 to 1300 would leave 1000 - 1300 = -300 on
    // the right, and 0 is expected. Far away the left side stops at 5000, although 9000 + 1000 =
    // 10000 lie before the opening.
    for (size_t i = 0; i < sides.size(); ++i) {
      EXPECT_FLOAT_EQ(sides[i].width, widths[i]) << name << " " << i;
      EXPECT_FLOAT_EQ(sides[i].height, heights[i]) << name << " " << i;
    }
  }
}

TEST_F(RunnerTest, TheOpeningIsTwiceAsLargeAsItsTarget) {
  auto& target = UIController::Instance()->UI().Object().AddChild("Target");
  auto& frame = target.Add<RectTransform>();
  frame.SetSize({100, 40});
  frame.SetAnchoredPosition({300, -120});
  // A target of 100 by 40 gets an opening of 200 by 80 around the same centre.
  Rect opening = Hole::OpeningOver(frame);
  EXPECT_EQ(opening.Size(), Vector2(200, 80));
  EXPECT_EQ(opening.Center(), Vector2(300, -120));

  // The arrow's tip lies at the edge of the target.
  auto& hole = *UIController::Instance()->UI().Object().FindInChildren<Hole>();
  hole.SetHoleType(HoleType::Arrow);
  // Angles start at the top and turn to the left: 0 gives the upper edge at -120 + 20 = -100, and
  // 90 the left one at 300 - 50 = 250. At -45 the line from the centre runs up and right and meets
  // the upper edge after 20 in both directions, at (320, -100).
  for (auto& [angle, tip] :
       std::vector<std::pair<float, Vector2>>{{0, {300, -100}}, {90, {250, -120}}, {180, {300, -140}}, {-45, {320, -100}}}) {
    hole.SetTo(target, {.side = angle});
    EXPECT_NEAR(glm::distance(Vector2(hole.Object().Child("HoleView")->transform.Position()), tip), 0, 0.1f) << angle;
  }
  // The hole goes off first, since the target it was set to is destroyed next.
  hole.Deactivate();
  target.DestroyNow();
}

TEST_F(RunnerTest, TheArrowStaysOnTheScreen) {
  auto& hole = *UIController::Instance()->UI().Object().FindInChildren<Hole>();
  Vector2 half = RectTransform::Of(hole.Object()).Size() / 2.f;
  struct Case {
    const char* name;
    Vector2 place;
    float angle, shown;
  };
  // A place 20 from the edge leaves no room for the arrow on that side, so it turns by 180 to the
  // opposite one: 0 becomes 180, and 90 becomes 270.
  for (auto& [name, place, angle, shown] : std::vector<Case>{{"from above", {0, 0}, 0, 0},
                                                             {"from the left", {0, 0}, 90, 90},
                                                             {"at the upper edge from below", {0, half.y - 20}, 0, 180},
                                                             {"at the left edge from the right", {20 - half.x, 0}, 90, 270}}) {
    hole.SetHoleType(HoleType::Arrow);
    hole.SetHoleTo(place, {100, 100}, angle, false);
    EXPECT_FLOAT_EQ(hole.Object().Child("HoleView")->transform.LocalAngles().z, shown) << name;
  }
  hole.Deactivate();
}

}  // namespace
