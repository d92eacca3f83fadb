#pragma once
#include <chrono>
#include <map>

#include "game/config/Loot.h"

struct DbProduction;

// A recipe of a building: the price of a start, how long it runs and what it yields.
class Production {
 public:
  int id = 0;
  std::vector<Resource> incoming;
  std::chrono::duration<float> time{};
  int level = 0;  // of the player, to start it
  int progressFrames = 0;
  std::string growAnimation;
  std::string icon;
  std::string locKey;
  std::string animation;

  Production() = default;
  explicit Production(const DbProduction& record);
  Production(int id, const std::vector<Loot>& outcoming, float seconds);

  // What it yields right now: loot of promotions only while one of them is active.
  std::vector<Loot> Outcoming() const;

  // A building and its production travel as one number, building * 100 + production.
  static int GetItemIdFromProductionId(int value) { return value % 100; }
  static int GetBuildingIdFromProductionId(int value) { return int(std::floor(value / 100.0)); }

 private:
  static std::vector<Loot> FilterByDate(const std::vector<Loot>& allLoot);

  std::vector<Loot> availableOutcoming;
};

using Productions = std::map<int, Production>;  // by their ids

struct BuildingProduction {
  int entityId = 0;
  std::optional<int> productionId;
  const Production* production = nullptr;
};
