#pragma once
#include <cstdint>

// The game's dice. Tests and scripts seed them.
class Chance {
 public:
  static void Seed(uint32_t seed);

  static int Below(int count);                                                         // 0 .. count - 1
  static int Between(int first, int last) { return first + Below(last - first + 1); }  // both included
  static float Between(float from, float to) { return from + float(Fraction()) * (to - from); }
  static double Fraction();  // 0 <= x < 1
};
