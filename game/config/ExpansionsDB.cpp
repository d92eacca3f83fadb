/*
 * Finds the price record for a piece of land, by its own id if it is an extra one and otherwise by
 * how many pieces are already bought.
 */
#include "game/config/ExpansionsDB.h"

#include <algorithm>

namespace {

const ExpansionReqData* Find(const DbExpansions::DbList& list, int id) {
  auto found = std::ranges::find(list.expansions, id, &ExpansionReqData::id);
  return found == list.expansions.end() ? nullptr : &*found;
}

}  // namespace

bool ExpansionsDB::IsExtraExpansion(int id) const { return Find(db.extra, id); }

bool ExpansionsDB::IsExceptionExpansion(int id) const { return std::ranges::find(db.exceptions, id) != db.exceptions.end(); }

const ExpansionReqData* ExpansionsDB::GetExpansionCostData(int id, const std::vector<int>& unlockedExpansions) const {
  if (auto* extra = Find(db.extra, id)) return extra;
  auto bought = std::ranges::count_if(unlockedExpansions, [this](int unlocked) { return !IsExceptionExpansion(unlocked); });
  // In the basic list an id is a position in the order of buying. With 5 unlocked pieces, 2 of
  // them exceptions, 3 count as bought and record 4 applies.
  return Find(db.basic, int(bought) + 1);
}
