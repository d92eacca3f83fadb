#pragma once
#include <string>

// What the game was started with, if somebody has followed a link.
struct LaunchLink {
  static inline std::string Given;
};
