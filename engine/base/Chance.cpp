/*
 * Draws every number from one shared generator, so a seed fixes the whole sequence.
 */
#include "engine/base/Chance.h"

#include <random>

static std::mt19937 dice{std::random_device{}()};

void Chance::Seed(uint32_t seed) { dice.seed(seed); }

// A draw of 2147483648 with count 6 gives 3.
int Chance::Below(int count) { return count > 0 ? int(uint64_t(dice()) * uint64_t(count) >> 32) : 0; }

double Chance::Fraction() { return dice() / 4294967296.0; }
