#pragma once
#include "game/config/Production.h"

class Entity;
struct EntityData;

// What a building yields, for those who show it.
struct ProductionHelper {
  struct Work {
    std::vector<Loot> loot;
    const Production* production = nullptr;  // null for a recipe of a workshop
    Duration totalTime{};
  };

  static Work GetCurrentLoot(const Entity& entity);  // of what it is doing, or else of the first thing that it can do
  // From how many to how many of each thing, items first. Only money grows by the bonus of a house.
  static std::vector<ResourceRate> GetResourceRates(const std::vector<Loot>& loot, int bonusPercent = 0);
  // The goods that a factory makes of money; nothing if it makes none.
  static std::optional<ResourceRate> GetMaterialRate(const EntityData& factory);
};
