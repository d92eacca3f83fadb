#pragma once
#include "engine/base/Event.h"

// What the game was started with, if somebody has followed a link.
struct LaunchLink {
  static inline std::string Given;

  static Event<>& OnGiven() {  // another one, while the game runs
    static auto& event = *new Event<>;
    return event;
  }
};
