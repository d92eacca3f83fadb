/*
 * Plays the whole first-start tutorial the way a careless newcomer would, from a new game to its
 * end. Each round lets some frames pass, presses the back key and taps where the hole points or,
 * without a hole, a button in the open window. The requests the game sends meanwhile are gathered
 * and boiled down to a row of step numbers, which is compared with the expected one. At the end
 * the controls must be free and the town hall must stand in its place.
 */
#include <gmock/gmock.h>

#include <regex>

#include "engine/input/Input.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/steps/TapSteps.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/start/support/PlayedGame.h"

namespace {

SceneObject& UI() { return UIController::Instance()->UI().Object(); }
using Player::City;

// A child who taps where the hand points, reads nothing, tries the back key all the time and closes every window by its one button.
class FirstStartTest : public PlayedGame {
 protected:
  static void SetUpTestSuite() { Begin("newcomer", true); }

  static void Tap(Vector2 point) {
    Input::TouchDown(0, point);
    for (int i = 0; i < 3; ++i) Step();
    Input::TouchUp(0, point);
    for (int i = 0; i < 3; ++i) Step();
  }
  // False means that no hole is showing, and tells the caller to try the window instead.
  static bool TapWhereItPoints() {
    auto* hole = UI().FindInChildren<Hole>();
    if (!hole || !hole->Object().IsActive()) return false;
    Tap(UIController::Instance()->MakeScreenPositionFromTransform(hole->Pointed()));
    return true;
  }
  static void TapInWindow() {
    auto* window = UIController::Instance()->WindowManager().CurrentWindow();
    // A window that is still opening or closing is left for a later round.
    if (!window || window->State() != WindowState::Opened) return;
    // Tries the buttons in this order and taps the first one that is there and active, then stops.
    for (auto* way : {"Content/Build", "Content/Ok", "Content/Pig"}) {
      SceneObject* button = window->Object().Child(way);
      if (!button || !button->IsActive()) continue;
      auto& frame = RectTransform::Of(*button);
      return Tap(frame.ToScreen(frame.LocalRect().Center()));
    }
  }
  static void TapHouses() {
    for (int id : {902, 923, 942, 957}) {
      Entity* house = City().Entities.TryGetEntityBySceneId(id);
      // Collects from one house per call and goes straight to its input handler, without a touch
      // on the screen.
      if (house->HasState(EntityStateType::Loot)) return house->EntityBehaviour->InputHandler()->OnClick();
    }
  }
  // Keeps the order of the requests: one that reports step 49 adds "49 ", one that carries award
  // 673 adds "gift ", and the others add nothing.
  static std::string Codes(const std::vector<std::string>& requests) {
    std::string codes;
    std::smatch found;
    for (auto& line : requests) {
      if (std::regex_search(line, found, std::regex(R"re(UpdateTutorialStep \{"step":(\d+))re"))) codes += found[1].str() + " ";
      if (line.find("\"award_id\":673") != std::string::npos) codes += "gift ";
    }
    return codes;
  }
};

TEST_F(FirstStartTest, AChildGetsFromTheWelcomeToTheGift) {
  ASSERT_TRUE(RunUntil(IsLoaded));
  ASSERT_TRUE(RunUntil([] { return TutorialController::Instance()->IsActive(); }));
  std::vector<std::string> requests;
  // The limit of 400 rounds ends the test even if the tutorial gets stuck; the comparison of the
  // codes then shows how far it came.
  for (int second = 0; second < 400 && TutorialController::Instance()->IsActive(); ++second) {
    for (int frame = 0; frame < 30; ++frame) Step();
    Input::Press(Key::Back);
    if (!TapWhereItPoints()) TapInWindow();
    auto* step = TutorialController::Instance()->CurrentStep();
    // This step may have nothing to point at, so the houses are tried in addition to the taps
    // above.
    if (step && step->ToString() == "StepToClickAnyEntity") TapHouses();
    auto heard = game->TakeRequests();
    requests.insert(requests.end(), heard.begin(), heard.end());
  }
  // The last requests may go out after the tutorial is over, so they get 200 more frames before
  // the final look.
  for (int frame = 0; frame < 200; ++frame) Step();
  auto heard = game->TakeRequests();
  requests.insert(requests.end(), heard.begin(), heard.end());

  // Order and repetition both count: 52 is expected twice, the numbers have gaps, as from 53 to
  // 62, and the gift comes between 111 and 112.
  EXPECT_EQ(Codes(requests),
            "49 50 51 52 52 53 62 63 64 65 66 67 68 69 70 71 72 73 74 75 76 77 78 79 80 81 85 86 87 88 89 90 91 92 94 95 96 97 98 99 100 "
            "101 102 103 104 105 106 107 108 109 110 111 gift 112 113 999 ");
  EXPECT_TRUE(TutorialController::Instance()->IsStartTutorFinished());
  EXPECT_FALSE(MainController::Instance()->InputManager->BlockInput());
  EXPECT_TRUE(MapController::Instance()->CameraBehaviour->canDrag);

  Entity* townHall = City().GetEntityByEntityId(13, false);
  ASSERT_TRUE(townHall);
  EXPECT_EQ(townHall->IsometricData->Position(), Vector2i(49, 94));
  EXPECT_EQ(townHall->Direction(), Direction::sw);
  EXPECT_TRUE(townHall->IsometricData->Enabled);
  // Asks where another building would go. The spot the tutorial used for the town hall must not be
  // offered again.
  auto& places = *MapController::Instance()->Map->EntityPlaceManager;
  EXPECT_NE(places.GetPositionForEntity(*City().Entities.TryGetEntityBySceneId(930)), Vector2i(49, 94))
      << "the next purchase looks for a place of its own";
}

}  // namespace
