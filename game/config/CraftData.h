#pragma once
#include <chrono>
#include <optional>
#include <vector>

#include "engine/base/Clock.h"
#include "game/rules/Resource.h"

struct DbCraftData;

// A recipe of a workshop.
struct CraftData {
  int id = 0;
  int entityId = 0;  // the workshop that offers it
  std::vector<Resource> ingredients;
  Resource production;  // an item
  std::vector<Resource> productionBonus;
  std::chrono::seconds time{0};
  std::optional<Moment> dateStartUtc;
  std::optional<Moment> dateFinishUtc;
  int level = 0;                  // of the player, to start it
  std::vector<int> promotionsId;  // it is only offered while one of them runs

  explicit CraftData(const DbCraftData& record);

  bool IsAvailable() const;  // whatever the player's level
  std::string ToString() const;
};
