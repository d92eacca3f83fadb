/*
 * Lists upgrades tied to quests: each entry joins a quest id to a starting and a finishing
 * building id and a type. The links are bare numbers, so looking up the quest or building is left
 * to the caller.
 */
#pragma once
#include "game/rules/ConfigFile.h"
#include "game/rules/EntityKinds.h"

struct DbQuestUpgrade {
  int questId = 0;
  int startBuildingId = 0;
  int finishBuildingId = 0;
  UpgradeType type = UpgradeType::end;

  template <class Fields>
  void Describe(Fields& f) {
    f("questId", questId);
    f("startBuildingId", startBuildingId);
    f("finishBuildingId", finishBuildingId);
    f("type", type);
  }
};

struct DbQuestUpgrades {
  static constexpr ConfigFile configFile{"quest_upgrade.xml", "questUpgrade"};

  std::vector<DbQuestUpgrade> upgrades;

  template <class Fields>
  void Describe(Fields& f) {
    f("upgrade", upgrades, Repeated);
  }
};
