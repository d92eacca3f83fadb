/*
 * Turns the level records into LevelData by level number, reading an experience of -1 as no next
 * level.
 */
#include "game/config/LevelsDB.h"

void LevelsDB::DbInitialized() {
  for (auto& record : db.levels) {
    LevelData level{record.level, {}, Resource::CreateAll(record.awards), record.maxEnergy, record.maxExpeditionEnergy};
    if (record.totalExpToNextLevel != -1) level.totalExpToNextLevel = record.totalExpToNextLevel;
    levels.Add(record.level, std::move(level));
  }
}
