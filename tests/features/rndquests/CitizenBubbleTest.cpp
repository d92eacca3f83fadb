/*
 * Checks the bubble over a citizen who has a quest to offer. The quest is made up: a test sets its
 * fields, raises its events by hand and then looks at which parts of the bubble are visible. The
 * city is loaded once for the whole suite and the bubbles belong to a single controller, so each
 * test removes its own citizen. Bubbles are found by the id 9001, which the tests share.
 */
#include "engine/scene/Template.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/units/UnitBehaviourBase.h"
#include "game/features/quests/exercises/Exercise.h"
#include "game/features/rndquests/CivilianTooltip.h"
#include "tests/city/views/support/LoadedCity.h"

namespace {

struct Task : Exercise {
  explicit Task(int wanted)
      : Exercise(std::make_shared<ExerciseDescription>(ExerciseDescription{.value = wanted, .itemId = 106, .remove = true}), {}) {}
  // Nothing is tracked, so the count moves only through Collect().
  void StartTracking() override {}
  void Collect(int count) { SetCount(count); }
};

struct MadeUpQuest : ICitizenQuest {
  bool IsOnCooldown() const override { return isOnCooldown; }
  bool IsActivating() const override { return false; }
  bool HasQuest() const override { return hasQuest; }
  std::vector<Exercise*> OpenExercises() const override { return open; }
  float TooltipPivot() const override { return 60; }
  // A tap gives the citizen his quest, which is how the bubble passes from Unknown to Quest.
  void OnClick() override { hasQuest = true; }

  std::vector<Exercise*> open;
  bool isOnCooldown = false, hasQuest = false;
};

// One who stays where he is.
class Statue : public UnitBehaviourBase {
 public:
  void OnCreate() override {}
  void OnUpdate() override {}

 protected:
  // Without an AI nothing moves the citizen, and the bubble stays over one place.
  std::unique_ptr<PathMapAI> CreateAI(std::shared_ptr<PathMap>) override { return nullptr; }
  void Show(float) override {}
};

class CitizenBubbleTest : public LoadedCity {
 protected:
  static void SetUpTestSuite() {
    ComponentClass::Register<Statue>("Statue");
    Load("newcomer");
  }
  // The citizen hangs on the map that the next test uses again, so he has to go at once.
  ~CitizenBubbleTest() override { citizen.Object().DestroyNow(); }

  static CivilianTooltipController& Bubbles() { return CivilianTooltipController::Instance(); }
  void Meet() { Bubbles().CreateTooltip(CivilianTooltipType::RandomQuest, 9001, citizen, quest); }
  // The bubble must exist, or a null pointer is followed.
  bool Shows(const char* part) { return Bubbles().GetTooltip(9001)->Object().Child(part)->IsActiveInTree(); }

  bool TakesTurns() {
    return RunUntil([] { return Bubbles().GetTooltip(9001)->Object().Child("Quest")->Find<AnimationStates>()->IsInState("Turn"); });
  }

  MadeUpQuest quest;
  Statue& citizen = MapController::Instance()->Map->Object().AddChild("Citizen").Add<Statue>();
};

TEST_F(CitizenBubbleTest, TellsOfTheOpenTasksUntilTheQuestIsOver) {
  Meet();
  ASSERT_TRUE(RunUntil([] { return Bubbles().GetTooltip(9001)->Opened(); }));
  EXPECT_TRUE(Shows("Unknown"));
  Bubbles().GetTooltip(9001)->Object().Find<Button>()->OnClick.Raise();
  EXPECT_TRUE(Shows("Quest")) << "the tap has asked for one";

  Task logs(2), planks(1);
  quest.open = {&logs, &planks};
  // Changing the fields tells nobody, so the bubble learns of it through the event.
  quest.OnChanged.Raise();
  EXPECT_FALSE(Shows("Quest/Completed"));
  EXPECT_TRUE(TakesTurns());
  // Planks wants one and is done, while logs still has 0 of 2. Completed shows as soon as one of
  // the open tasks is done.
  planks.Collect(1);
  quest.OnChanged.Raise();
  EXPECT_TRUE(Shows("Quest/Completed"));

  // Hiding must not end the turns: they have to go on when the bubble comes back.
  MainController::Instance()->InputManager->OnBuildingModeOn();
  EXPECT_FALSE(Shows("Quest"));
  MainController::Instance()->InputManager->OnBuildingModeOff();
  EXPECT_TRUE(Shows("Quest"));
  EXPECT_TRUE(TakesTurns());
  auto tree = Make(1022);
  Places().ShowEntity(*tree, true);
  tree->IsometricData->StartMoving();
  EXPECT_FALSE(Shows("Quest")) << "it would lie over what the player holds";
  MapController::Instance()->EntityActionManager->CancelCurrentAction();
  // The bubble doesn't have to return at once after the tree is let go, so the test waits for it.
  EXPECT_TRUE(RunUntil([&] { return Shows("Quest"); }));
  tree->DestroyView();

  // The bubble may take its time to close, but in the end the controller must have forgotten it.
  quest.OnOver.Raise();
  EXPECT_TRUE(RunUntil([] { return !Bubbles().GetTooltip(9001); }));
}

TEST_F(CitizenBubbleTest, ComesLaterToWhoHasToRest) {
  quest.isOnCooldown = true;
  Meet();
  EXPECT_FALSE(Bubbles().GetTooltip(9001));
  quest.isOnCooldown = false;
  // The end of the rest alone brings no bubble. It takes another meeting.
  Meet();
  EXPECT_TRUE(Bubbles().GetTooltip(9001));
}

}  // namespace
