/*
 * Describes the game's locations: what unlocks them, their quests and chests, and their extent.
 * DbLocations holds the repeated entries. An entry stores its extent as four optional parts,
 * right, left, top and bottom, from which the private Width and Height make the sums that MapSize
 * and Indent turn into cells.
 */
#pragma once
#include <algorithm>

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

  // Of an ordinary location. Its cells begin at -Indent(), on both axes.
  int MapSize() const { return std::max(24 * Width() - 24, 24 * Height() - 24); }
  // Follows Width alone. With rightWidth 3 and leftWidth 2, Width is 5 and the indent is (60 - 12)
  // / 2 = 24; with a Height of 4, MapSize takes the larger of 96 and 72. The division leaves no
  // remainder, as 12 * Width - 12 is even.
  int Indent() const { return (12 * Width() - 12) / 2; }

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

 private:
  // A missing side counts as 0, so a location with one side given still has a width.
  int Width() const { return rightWidth.value_or(0) + leftWidth.value_or(0); }
  int Height() const { return topHeight.value_or(0) + bottomHeight.value_or(0); }
};

struct DbLocations {
  static constexpr ConfigFile configFile{"locations.xml", "locations"};

  std::vector<DbLocation> locations;

  template <class Fields>
  void Describe(Fields& f) {
    f("location", locations, Repeated);
  }
};
