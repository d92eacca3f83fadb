/*
 * Fills the maps of decor, buildings and map objects from the records in db.
 */
#include "game/config/EntityTables.h"

#include "game/config/ConfigsException.h"

// Where an id is repeated, its first record counts.

void DecorDB::DbInitialized() {
  for (auto& record : db.items) {
    if (decorData.Contains(record.id)) continue;
    // The size before the addition serves as the index, so repeated records use none up: ids 5, 5,
    // 9 give 5 the index 0 and 9 the index 1.
    decorData.Add(record.id, EntityData(record, EntityType::Decor, int(decorData.size())));
  }
}

void BuildingsDB::DbInitialized() {
  for (auto& record : db.items) {
    if (buildingsData.Contains(record.id)) continue;
    try {
      buildingsData.Add(record.id, EntityData(record, EntityType::Building, int(buildingsData.size())));
    } catch (std::exception& error) {
      // Adds the id, so that the message tells which record failed.
      throw ValidateException(fmt::format("Failed to create entity {}: {}", record.id, error.what()));
    }
  }
}

void MapObjectsDB::DbInitialized() {
  for (auto& record : db.items) {
    if (mapObjectsData.Contains(record.id)) continue;
    mapObjectsData.Add(record.id, EntityData(record, EntityType::Building, -1));
  }
}
