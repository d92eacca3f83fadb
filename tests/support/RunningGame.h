#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "app/parts/Game.h"
#include "engine/base/Workers.h"
#include "engine/web/HttpClient.h"
#include "game/base/MainController.h"

// The whole program, without lessons and with the clock in the test's hand. A process runs one at a time.
class RunningGame : public testing::Test, public Living {
 protected:
  static void StartGame(Game::Options options) {
    disk = std::filesystem::temp_directory_path() / fmt::format("brimstead-{}", getpid());
    Clock::Hold(Clock::Now());
    options.window.offScreen = true;
    options.hasLessons = false;
    options.disk = disk;
    game = std::make_unique<Game>(options);
  }
  static void EndGame() {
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
  template <class Condition>
  static bool RunUntil(Condition condition) {
    for (int frame = 0; frame < 3000; ++frame) {
      if (condition()) return true;
      Step();
    }
    return false;
  }
  static bool IsLoaded() {
    auto main = MainController::Instance();
    return main && main->IsGameLoaded();
  }

  static inline std::filesystem::path disk;
  static inline std::unique_ptr<Game> game;
};
