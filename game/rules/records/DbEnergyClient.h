/*
 * Carries the energy UI settings from energy.json, one EnergyUiData for the city and one for
 * expeditions, both marked Required for the visitor.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct EnergyUiData {
  int restoreItemToAskFriend = 0;
  // A list, unlike the single value above; it goes to the visitor without an Items name for its
  // entries.
  std::vector<int> restoreItemToBuy;
  int showButtonValue = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("restore_item_to_ask_friend", restoreItemToAskFriend);
    f("restore_item_to_buy", restoreItemToBuy);
    f("show_button_value", showButtonValue);
  }
};

struct DbEnergyClient {
  static constexpr ConfigFile configFile{"energy.json", ""};

  EnergyUiData basic;  // of the city
  EnergyUiData expedition;

  template <class Fields>
  void Describe(Fields& f) {
    f("basic", basic, Required);
    f("expedition", expedition, Required);
  }
};
