#pragma once
#include <optional>

#include "game/rules/EntityKinds.h"

// One building becomes another, once a quest is done.
struct UpgradeData {
  int fromEntityId = 0;
  int toEntityId = 0;
  std::optional<int> questId;
  UpgradeType upgradeType = UpgradeType::end;
};
