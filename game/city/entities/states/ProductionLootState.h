#pragma once
#include "game/city/entities/states/EntityState.h"

// The goods of a factory wait at its door.
class ProductionLootState : public EntityState {
 public:
  explicit ProductionLootState(int productionId) : EntityState(EntityStateType::Loot), productionId(productionId) {}
  int ProductionId() const { return productionId; }

 private:
  int productionId;
};
