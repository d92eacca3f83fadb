/*
 * Keeps the id of the production being handed over while the looting action takes its time and
 * awaits the server.
 */
#pragma once
#include "game/city/entities/states/PreparingState.h"

// A factory hands over its goods.
class ProductionLootingState : public PreparingState {
 public:
  explicit ProductionLootingState(int productionId) : PreparingState(::PreparingType::Looting), productionId(productionId) {}
  int ProductionId() const { return productionId; }

 private:
  int productionId;
};
