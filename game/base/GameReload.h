#pragma once
#include <functional>

// Begins the game anew, for instance with another city of the player. The start, which knows how, sets it.
struct GameReload {
  static inline std::function<void()> Begin = [] {};
};
