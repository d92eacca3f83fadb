#pragma once
#include <chrono>
#include <optional>
#include <vector>

struct EntityData;

// What one unit of progress costs in Brimbucks, where it takes time to make.
struct CollectItemsSkipCost {
  using Time = std::chrono::duration<float>;
  struct ProductionData {
    Time time{};
    int count = 0;  // of the item, from one run
  };

  static std::optional<float> GetItemPrice(int itemId, int needCount);
  static float GetProductionPrice(int entityId, int productionId, int needCount);

  static std::vector<ProductionData> FindProductions(int itemId);                               // one for each building that makes it
  static std::optional<ProductionData> FindProduction(const EntityData& building, int itemId);  // the fastest
  // How long it takes to make so many when all work side by side.
  static std::optional<Time> CalculateTime(std::vector<ProductionData> productions, int needCount);
};
