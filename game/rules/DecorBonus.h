#pragma once
#include <cstdint>

// What the decor around a house adds to its rent.
struct DecorBonus {
  static constexpr int reach = 7;   // cells: what stands farther away never counts
  static constexpr int most = 500;  // percent, by all of it together

  // In whole numbers, so that the tooltip, the counter and the server agree. Whatever is left over is the player's.
  static int Raise(int rent, int percent) { return int((int64_t(rent) * (100 + percent) + 99) / 100); }
};
