#pragma once
#include "game/rules/Resource.h"

// What one more place in a building's production queue costs.
struct ProductionSlotData {
  int id = 0;
  std::vector<Resource> price;
  int cashPrice = 0;

  explicit ProductionSlotData(int id, std::vector<Resource> slotPrice = {}) : id(id), price(std::move(slotPrice)) {
    for (auto& resource : price) {
      if (resource.type == AwardType::cash) cashPrice += resource.count;
    }
  }
};
