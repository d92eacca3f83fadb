#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/rules/records/DbExpansions.h"

using ExpansionReqData = DbExpansions::DbExpansion;

// What land costs, and from which level on.
class ExpansionsDB : public ConfigDbHandler<DbExpansions> {
 public:
  bool IsExtraExpansion(int id) const;
  bool IsExceptionExpansion(int id) const;  // everybody's from the start

  // Of the next piece for one who has bought these. Extra ones have prices of their own; null if there are no more for sale.
  const ExpansionReqData* GetExpansionCostData(int id, const std::vector<int>& unlockedExpansions) const;
};
