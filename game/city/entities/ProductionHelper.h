#pragma once
#include "game/config/Production.h"

class BuildingEntity;

// What a building yields, for those who show it.
struct ProductionHelper {
  // Of the running work, or else of the first product. Null if it makes nothing.
  static const Production* GetCurrentProduction(const BuildingEntity& building);
  // From how many to how many of each thing, items first. Only money grows by the bonus of a house.
  static std::vector<ResourceRate> GetResourceRates(const std::vector<Loot>& loot, float bonusCoef = 1);
};
