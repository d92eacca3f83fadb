#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "app/parts/Game.h"
#include "engine/base/Workers.h"
#include "engine/web/HttpClient.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/profile/ProfileController.h"

// The whole game, with the city of a profile loaded and the clock in the test's hand.
class LoadedCity : public testing::Test, public Living {
 protected:
  static void Load(const std::string& profile) {
    disk = std::filesystem::temp_directory_path() / fmt::format("brimstead-{}-{}", profile, getpid());
    Clock::Hold(Clock::Now());
    game = std::make_unique<Game>(Game::Options{.window = {.width = 800, .height = 450, .offScreen = true},
                                                .profile = profile,
                                                .hasFirstTutorial = false,
                                                .hasLessons = false,
                                                .disk = disk});
    ASSERT_TRUE(RunUntil([] { return MainController::Instance() && MainController::Instance()->IsGameLoaded(); }));
  }
  static void TearDownTestSuite() {
    if (!game) return;
    game.reset();
    Clock::Release();
    std::filesystem::remove_all(disk);
  }

  // Time stands still while an answer or an asset is on its way.
  static void Step() {
    while (HttpClient::CountUnderway() > 0 || Workers::CountUnderway() > 0) std::this_thread::sleep_for(std::chrono::microseconds(100));
    Clock::Move(std::chrono::microseconds(16667));
    game->Step(1 / 60.0);
  }
  static void Run(double seconds) {
    for (int frame = 0; frame < std::lround(seconds * 60); ++frame) Step();
  }
  template <class Condition>
  static bool RunUntil(Condition condition) {
    for (int frame = 0; frame < 3000; ++frame) {
      if (condition()) return true;
      Step();
    }
    return false;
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

  static inline std::filesystem::path disk;
  static inline std::unique_ptr<Game> game;
};
