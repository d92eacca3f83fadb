#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbLocation {
  std::string id;
  int idNum = 0;
  std::string locKeyName;
  std::optional<int> level;
  std::optional<int> unlockCost;
  std::optional<int> questHolderOpen;
  std::optional<int> objectUnlockBuildingMode;
  bool comingSoon = false;
  std::vector<int> quests;
  std::optional<int> finishQuest;
  std::string needForBuildingLocKey;
  std::string goToLocKey;
  std::optional<int> rightWidth;
  std::optional<int> leftWidth;
  std::optional<int> topHeight;
  std::optional<int> bottomHeight;
  bool isExpedition = false;
  std::vector<int> chestIds;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id);
    f("idNum", idNum);
    f("locKeyName", locKeyName);
    f("level", level);
    f("unlockCost", unlockCost);
    f("questHolderOpen", questHolderOpen);
    f("objectUnlockBuildingMode", objectUnlockBuildingMode);
    f("comingSoon", comingSoon);
    f("quests", quests, Items("quest"));
    f("finishQuest", finishQuest);
    f("needForBuildingLocKey", needForBuildingLocKey);
    f("goToLocKey", goToLocKey);
    f("rightWidth", rightWidth);
    f("leftWidth", leftWidth);
    f("topHeight", topHeight);
    f("bottomHeight", bottomHeight);
    f("expedition", isExpedition);
    f("chests", chestIds, Items("chest"));
  }
};

struct DbLocations {
  static constexpr ConfigFile configFile{"locations.xml", "locations"};

  std::vector<DbLocation> locations;

  template <class Fields>
  void Describe(Fields& f) {
    f("location", locations, Repeated);
  }
};
