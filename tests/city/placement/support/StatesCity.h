/*
 * Gives tests short names for the buildings of one saved city and turns map positions into
 * touches. A tap on a scene id first brings the entity to the camera, then projects its centre to
 * the screen and sends the touch frame by frame. The city is loaded by the first suite that needs
 * it and kept until all tests are over.
 */
#pragma once
#include "engine/input/Input.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "tests/city/views/support/LoadedCity.h"

// A city with one building in each state, and a finger to touch them.
class StatesCity : public LoadedCity {
 protected:
  // These are the scene ids that Find looks up in the loaded city. They count on from 101 to 111
  // and from 121 to 124, so a name put in between would shift those after it.
  enum SceneId {
    ReadyHouse = 101,
    EarningHouse,
    WaitingShop,
    ClickSite,
    PriceSite,
    TimeSite,
    QuestSite,
    CoolingSite,
    WaitingFactory,
    WaitingWorkshop,
    HouseWithoutRoad,
    CitySign = 121,
    Tree,
    Flowerbed,
    Beacon
  };

  // A process plays one game: all suites share it.
  static void SetUpTestSuite() {
    if (!game) Load("states");
  }
  // Hides the teardown of LoadedCity, which would otherwise end the game after each suite. End
  // runs it once, when all tests are done.
  static void TearDownTestSuite() {}
  struct End : testing::Environment {
    void TearDown() override { LoadedCity::TearDownTestSuite(); }
  };
  // Initialised before main, so the environment is known before any test runs. GoogleTest takes
  // ownership of it.
  static inline auto* end = testing::AddGlobalTestEnvironment(new End);

  static MapController& Maps() { return *MapController::Instance(); }
  static EntityActionManager& Actions() { return *Maps().EntityActionManager; }
  static InputManagerMiddleMan& MapInput() { return *MainController::Instance()->InputManager; }
  // The id must exist in the city and its entity must have a view, since nothing is checked on the
  // way.
  static EntityBehaviour& Find(int sceneId) {
    return *ProfileController::Instance()->entityController->Entities.TryGetEntityBySceneId(sceneId)->EntityBehaviour;
  }

  static Vector2 OnScreen(Vector2 map) { return Maps().CameraBehaviour->Camera().WorldToScreen(map); }
  static void LookAt(int sceneId) {
    // Ends a scroll that may still be running, so it can't carry the camera off the target.
    Maps().CameraBehaviour->Stop();
    Maps().CameraBehaviour->ScrollCameraTo(Find(sceneId).Entity->IsometricData->Position(), 0);
    Step();
  }

  // A finger comes down, goes this many pixels further each frame, and leaves.
  static void Press(Vector2 point, double seconds, Vector2 step = Vector2(0)) {
    Input::TouchDown(0, point);
    Step();
    // At 60 frames a second, 0.1 seconds make 6 frames: one after the touch and five in the loop.
    // Even a press of zero seconds lasts one frame.
    int frames = int(std::lround(seconds * 60));
    for (int frame = 1; frame < frames; ++frame) {
      // The point itself moves along, so the finger also leaves where it last was. Without a step
      // no move is sent at all.
      if (step != Vector2(0)) Input::TouchMove(0, point += step);
      Step();
    }
    Input::TouchUp(0, point);
    Step();
    Step();
  }
  static void Tap(Vector2 point) { Press(point, 0.1); }
  static void Tap(int sceneId) {
    LookAt(sceneId);
    Tap(OnScreen(Find(sceneId).Entity->IsometricData->GetBounds().Center()));
  }
};
