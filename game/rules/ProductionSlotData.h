#pragma once
#include "game/rules/Resource.h"
#include "game/rules/records/DbEntity.h"

// What one more place in a building's production queue costs.
struct ProductionSlotData {
  int id = 0;
  int cashPrice = 0;
  std::vector<Resource> price;

  explicit ProductionSlotData(int id) : id(id) {}
  explicit ProductionSlotData(const DbEntity::DbProductionSlot& record)
      : id(record.id), price(Resource::CreateAll(record.priceResources)) {
    for (auto& resource : price) {
      if (resource.type == AwardType::cash) cashPrice += resource.count;
    }
  }
};
