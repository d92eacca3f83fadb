/*
 * Gives test suites one running game with a loaded city: Load starts it, the tests step its frames
 * and reach the map through global controllers, and the end of the suite stops it. Load has to
 * come first, since the other helpers read the map and profile of the running game.
 */
#pragma once
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/profile/ProfileController.h"
#include "tests/support/RunningGame.h"

// The whole game, with the city of a profile loaded.
class LoadedCity : public RunningGame {
 protected:
  static void Load(const std::string& profile) {
    StartGame({.window = {.width = 800, .height = 450}, .profile = profile, .hasFirstTutorial = false});
    // A failed ASSERT leaves only Load itself, so the suite that called it goes on running.
    ASSERT_TRUE(RunUntil(IsLoaded));
  }
  static void TearDownTestSuite() { EndGame(); }

  static void Run(double seconds) {
    // Sixty frames make a second, rounded to whole frames: 0.5 gives 30 steps, 0.005 gives none.
    for (int frame = 0; frame < std::lround(seconds * 60); ++frame) Step();
  }

  static EntityPlaceManager& Places() { return *MapController::Instance()->Map->EntityPlaceManager; }
  static std::unique_ptr<Entity> Make(int entityId, Vector2i cell = {50, 94}) {
    int sceneId = ProfileController::Instance()->sceneIDGenerator->GetNew();
    return Entity::CreateEntity({.position = cell, .direction = Direction::se, .sceneId = sceneId}, entityId);
  }

  // Land of the player where nothing stands, with room for something small.
  static Vector2i FreeCell() {
    auto& grid = MapController::Instance()->Map->Grid;
    auto isFree = [&](Vector2i cell) { return grid.IsLandOpen(cell) && !grid.GetEntity(cell); };
    for (Vector2i cell{44, 60}; cell.y < 110; cell.x < 70 ? ++cell.x : (cell.x = 44, ++cell.y)) {
      if (IntRect{cell.x - 2, cell.y - 2, cell.x + 2, cell.y + 2}.ForEachCell(isFree)) return cell;
    }
    throw std::logic_error("the city is full");
  }
};
