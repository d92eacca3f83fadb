/*
 * Offers the upgrades of buildings through two maps, by starting building and by quest, each with
 * its own copy of the data.
 */
#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/config/UpgradeData.h"
#include "game/rules/records/DbQuestUpgrades.h"

class QuestUpgradesDB : public ConfigDbHandler<DbQuestUpgrades> {
 public:
  std::unordered_map<int, UpgradeData> upgradesData;  // by the building that is upgraded
  std::unordered_map<int, UpgradeData> upgradesDataByQuest;

 protected:
  void DbInitialized() override;
};
