#pragma once

// While the screen of a journey covers the game, windows wait in their queue: the journey would close what opens behind it.
struct JourneyScreen {
  static inline bool IsUp = false;
};
