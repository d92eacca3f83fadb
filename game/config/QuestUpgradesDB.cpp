/*
 * Enters each upgrade twice, under the building it starts from and under its quest. Both keys have
 * to be unique, or loading throws.
 */
#include "game/config/QuestUpgradesDB.h"

void QuestUpgradesDB::DbInitialized() {
  for (auto& record : db.upgrades) {
    UpgradeData upgrade{record.startBuildingId, record.finishBuildingId, record.questId, record.type};
    if (!upgradesData.try_emplace(upgrade.fromEntityId, upgrade).second) {
      throw std::invalid_argument(fmt::format("entity {} has two upgrades", upgrade.fromEntityId));
    }
    if (!upgradesDataByQuest.try_emplace(record.questId, upgrade).second) {
      throw std::invalid_argument(fmt::format("quest {} has two upgrades", record.questId));
    }
  }
}
