#pragma once
#include "engine/audio/Audio.h"
#include "engine/draw/Graphics.h"
#include "engine/scene/World.h"
#include "tests/support/RunningGame.h"

// Plays the real program, which runs once in a process: all tests share it. Before suites that bring a world of their own, the last
// one ends it.
class PlayedGame : public RunningGame {
 protected:
  static void SetUpTestSuite() { Begin("newcomer"); }
  static void Begin(const std::string& profile, bool hasFirstTutorial = false) {
    if (game) return;
    Graphics::isUnwatched = Audio::isUnheard = true;
    StartGame({.window = {.width = 320, .height = 180}, .profile = profile, .hasFirstTutorial = hasFirstTutorial});
  }

 private:
  struct End : testing::Environment {
    void TearDown() override { EndGame(); }
  };
  static inline auto* end = testing::AddGlobalTestEnvironment(new End);
};
