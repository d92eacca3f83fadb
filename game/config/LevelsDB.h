/*
 * Keeps the data of the levels under their numbers; DbInitialized fills the map from the records,
 * and the getters only read it.
 */
#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/config/LevelData.h"
#include "game/config/RecordMap.h"
#include "game/rules/Resource.h"
#include "game/rules/records/DbLevels.h"

class LevelsDB : public ConfigDbHandler<DbLevels> {
 public:
  const RecordMap<int, LevelData>& LevelsData() const { return levels; }
  const LevelData* GetLevelData(int level) const { return levels.Find(level); }

 protected:
  void DbInitialized() override;

 private:
  RecordMap<int, LevelData> levels;
};
