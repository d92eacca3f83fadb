#pragma once
#include <vector>

#include "game/rules/Resource.h"

// How awards fall into the parts that fly one by one. The parts add up to the awards; what can't be shown gives none.
struct AwardDivision {
  static std::vector<Resource> Divide(const std::vector<Resource>& awards, size_t partsBefore = 0);

  static std::vector<int> Money(int amount);  // a few round stacks and a smaller rest
  static std::vector<int> Cash(int amount);
  static std::vector<int> Energy(int amount);
  static std::vector<int> Items(int amount);
  static std::vector<int> Material(int amount);
  static int Cut(int number);  // down to a round one
};
