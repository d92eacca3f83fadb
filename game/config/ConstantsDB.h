/*
 * Gives the constants table named accessors; DecorLifetime, three days, is fixed here and doesn't
 * come from the table.
 */
#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/rules/records/DbConstants.h"

class ConstantsDB : public ConfigDbHandler<DbConstants> {
 public:
  static constexpr std::chrono::hours DecorLifetime{72};

  int EnergyAdReward() const { return db.energyAdReward; }
  std::chrono::seconds FriendHelpTime() const { return db.FriendHelpTime(); }

 protected:
  void DbInitialized() override;
};
