/*
 * Holds tuning numbers from constants.xml and offers the help time as a typed duration.
 */
#pragma once
#include <chrono>

#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbConstants {
  static constexpr ConfigFile configFile{"constants.xml", "constants"};

  int bundlesVersion = 0;
  int friendHelpTimeSec = 0;
  int energyAdReward = 0;

  /* Wraps the raw int, so 90 becomes 90 seconds and chrono converts units for callers. */
  std::chrono::seconds FriendHelpTime() const { return std::chrono::seconds(friendHelpTimeSec); }

  template <class Fields>
  void Describe(Fields& f) {
    f("BundlesVersion", bundlesVersion);
    f("FriendHelpTimeSec", friendHelpTimeSec);
    f("EnergyAdReward", energyAdReward);
  }
};
