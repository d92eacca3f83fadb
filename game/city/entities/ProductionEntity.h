#pragma once
#include "game/city/entities/BuildingEntity.h"

// A factory. It makes one of its products at a time; the goods wait at its door until the player collects them.
class ProductionEntity : public BuildingEntity {
 public:
  ProductionEntity() : BuildingEntity(std::make_unique<EntityState>(EntityStateType::Waiting)) {}

  void InitProduction(int productionId, Moment endTime);
  void TryToStart(const Production& production, Callback<PayResult> callback = {});            // pays, and gets to work
  void PrepareProduction(int productionId, Duration duration, const PrepareHandler& sendNet);  // it has been paid for
  void Loot() override;

 protected:
  void SetFirstState() override;
  void TellCollected() override;

 private:
  void MakeProductionState(int productionId, Moment endTime);
};
