#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/config/RecordMap.h"
#include "game/rules/Resource.h"
#include "game/rules/records/DbLevels.h"

struct LevelData {
  int level = 0;
  std::optional<int> totalExpToNextLevel;  // nothing on the last level
  std::vector<Resource> awards;
  int maxEnergy = 0;
  int maxExpeditionEnergy = 0;
};

class LevelsDB : public ConfigDbHandler<DbLevels> {
 public:
  const RecordMap<int, LevelData>& LevelsData() const { return levels; }
  const LevelData* GetLevelData(int level) const { return levels.Find(level); }

 protected:
  void DbInitialized() override;

 private:
  RecordMap<int, LevelData> levels;
};
