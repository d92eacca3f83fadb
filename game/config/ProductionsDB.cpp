/*
 * Files the loaded productions by entity and then by their own id, and throws when either repeats.
 * Two entities may use the same production id. An unknown entity gets a shared empty map, so
 * callers can loop without a check.
 */
#include "game/config/ProductionsDB.h"

const Productions& ProductionsDB::GetProductions(int entityId) const {
  static const Productions none;
  auto found = productionsByEntityId.find(entityId);
  return found == productionsByEntityId.end() ? none : found->second;
}

void ProductionsDB::DbInitialized() {
  for (auto& item : db.items) {
    auto [productions, isNew] = productionsByEntityId.try_emplace(item.id);
    if (!isNew) throw std::invalid_argument(fmt::format("Production with entityId = {} already exists.", item.id));
    for (auto& record : item.productions) {
      if (productions->second.try_emplace(record.id, record).second) continue;
      throw std::invalid_argument(fmt::format("entity {} has two productions {}", item.id, record.id));
    }
  }
}
