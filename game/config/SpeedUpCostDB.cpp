/*
 * Ties each speed-up type to its time table and makes sure that none is missing, because
 * GetSpeedUpCost looks them up with at(), which throws.
 */
#include "game/config/SpeedUpCostDB.h"

void SpeedUpCostDB::DbInitialized() {
  for (auto& table : db.timeTable) {
    auto type = ValueNamed<SpeedUpCostType>(table.id, Path{nullptr, "times"});
    // The pointer leads into db, so the tables there have to stay in place while this map is used.
    if (!tables.emplace(type, &table).second) throw std::invalid_argument(fmt::format("two tables price \"{}\"", table.id));
  }
  for (auto& [name, type] : NamesOf(SpeedUpCostType{})) {
    if (!tables.contains(type)) throw std::invalid_argument(fmt::format("no table prices \"{}\"", name));
  }
}
