#pragma once
#include <map>

#include "game/config/ConfigDbHandler.h"
#include "game/rules/SpeedUpCostType.h"
#include "game/rules/records/DbSpeedupCosts.h"

// What it costs to end a timer at once.
class SpeedUpCostDB : public ConfigDbHandler<DbSpeedupCosts> {
 public:
  int GetSpeedUpCost(Duration timeLeft, SpeedUpCostType type) const { return tables.at(type)->CostOf(timeLeft); }
  bool IsBuildingSpeedUpFree(int level) const { return level < db.constants.buildingFreeSpeedUpLevel; }

 protected:
  void DbInitialized() override;  // refuses a table that is unknown, comes twice or is missing

 private:
  std::map<SpeedUpCostType, const DbSpeedupCosts::DbTimeTable*> tables;
};
