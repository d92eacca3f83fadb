#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "app/parts/Game.h"
#include "engine/audio/Audio.h"
#include "engine/base/Workers.h"
#include "engine/draw/Graphics.h"
#include "engine/scene/World.h"
#include "engine/web/HttpClient.h"
#include "game/base/MainController.h"

// Plays the real program, which runs once in a process: all tests share it. Before suites that bring a world of their own, the last
// one ends it.
class PlayedGame : public testing::Test, public Living {
 protected:
  static void SetUpTestSuite() { Begin("newcomer"); }
  static void Begin(const std::string& profile, bool hasFirstTutorial = false) {
    if (game) return;
    disk = std::filesystem::temp_directory_path() / fmt::format("brimstead-{}", getpid());
    Clock::Hold(Clock::Now());
    Graphics::isUnwatched = Audio::isUnheard = true;
    Window::Options window{.width = 320, .height = 180, .offScreen = true};
    game = std::make_unique<Game>(
        Game::Options{.window = window, .profile = profile, .hasFirstTutorial = hasFirstTutorial, .hasLessons = false, .disk = disk});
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

 private:
  struct End : testing::Environment {
    void TearDown() override { EndGame(); }
  };
  static inline auto* end = testing::AddGlobalTestEnvironment(new End);
};
