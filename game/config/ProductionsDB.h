/*
 * Holds the recipes of each entity and hands them out by reference; before DbInitialized has run,
 * lookups find nothing.
 */
#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/config/Production.h"
#include "game/rules/records/DbProductions.h"

class ProductionsDB : public ConfigDbHandler<DbProductions> {
 public:
  const Productions& GetProductions(int entityId) const;  // empty if there are none

 protected:
  void DbInitialized() override;

 private:
  std::unordered_map<int, Productions> productionsByEntityId;
};
