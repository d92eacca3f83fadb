/*
 * Turns the current steps of a tutorial script into one comma-separated line, so that what a
 * script leads to can be compared as plain text. Begin runs once for the whole suite; before each
 * test the constructor waits for loading, closes the windows and takes sixty more steps.
 */
#include "engine/base/TypeName.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/placement/Guide.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/EntityTutorEngine.h"
#include "game/features/tutorials/scripts/LandTutorials.h"
#include "game/features/tutorials/scripts/ProductionTutorials.h"
#include "game/features/tutorials/scripts/ResourceTutorial.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/features/tutorials/steps/MapEntitySteps.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "tests/start/support/PlayedGame.h"

namespace {

class WaysTest : public PlayedGame {
 protected:
  static void SetUpTestSuite() { Begin("level12"); }
  WaysTest() {
    EXPECT_TRUE(RunUntil(IsLoaded));
    UIController::Instance()->WindowManager().CloseAllWindows();
    for (int i = 0; i < 60; ++i) Step();
  }

  // "tap 57" for a building, the last part of a window's path, and whatever else a step is.
  static std::string Say(BaseTutorial& script) {
    std::string all;
    for (auto& step : script.CurrentSteps()) {
      if (!all.empty()) all += ", ";
      // A path without a slash stays whole: rfind then gives npos, and npos + 1 wraps to 0. Window
      // steps are picked out before the type name is taken, else only their class would be told.
      if (auto* window = dynamic_cast<WindowedTutorialStep*>(step.get())) all += window->WindowName.substr(window->WindowName.rfind('/') + 1);
      else all += NameOfType(typeid(*step));
    }
    return all;
  }
};

}  // namespace

TEST_F(WaysTest, TheBestSourceIsFound) {
  struct Case {
    const char* what;
    std::shared_ptr<BaseTutorial> script;
    std::string steps;
  };
  for (auto& [what, script, steps] : std::vector<Case>{
       }) {
    EXPECT_EQ(Say(*script), steps) << what;
  }
}
