#pragma once

// While the screen of a journey covers the game, or that of a session that ends, windows wait in their queue: nobody would see what opens
// behind it.
struct JourneyScreen {
  static inline bool IsUp = false;
};
