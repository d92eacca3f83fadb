#pragma once
#include <cstdint>
#include <random>

// The game's dice. Tests and scripts seed them.
class Chance {
 public:
  static void Seed(uint32_t seed) { dice.seed(seed); }

  static int Below(int count) { return count > 0 ? int(uint64_t(dice()) * uint64_t(count) >> 32) : 0; }  // 0 .. count - 1
  static int Between(int first, int last) { return first + Below(last - first + 1); }                    // both included
  static float Between(float from, float to) { return from + float(Fraction()) * (to - from); }
  static double Fraction() { return dice() / 4294967296.0; }  // 0 <= x < 1

 private:
  static inline std::mt19937 dice{std::random_device{}()};
};
