#pragma once

// What the decor around a house adds to its rent.
struct DecorBonus {
  static constexpr int reach = 7;      // cells: what stands farther away never counts
  static constexpr int most = 500;     // percent, by all of it together
};
