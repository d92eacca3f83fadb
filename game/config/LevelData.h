#pragma once
#include <optional>
#include <vector>

#include "game/rules/Resource.h"

struct LevelData {
  int level = 0;
  std::optional<int> totalExpToNextLevel;  // nothing on the last level
  std::vector<Resource> awards;
  int maxEnergy = 0;
  int maxExpeditionEnergy = 0;
};
