#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/rules/records/DbQuestUpgrades.h"

// One building becomes another, once a quest is done.
struct UpgradeData {
  int fromEntityId = 0;
  int toEntityId = 0;
  std::optional<int> questId;
  UpgradeType upgradeType = UpgradeType::end;
};

class QuestUpgradesDB : public ConfigDbHandler<DbQuestUpgrades> {
 public:
  std::unordered_map<int, UpgradeData> upgradesData;  // by the building that is upgraded
  std::unordered_map<int, UpgradeData> upgradesDataByQuest;

 protected:
  void DbInitialized() override;
};
