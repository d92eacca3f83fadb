/*
 * Exposes single prices and, for collected money and goods, a coefficient paired with a maximum.
 * The fields start at zero, so they mean something only after loading.
 */
#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/rules/records/DbSkipCosts.h"

// By what the price of skipping an exercise is reckoned.
class SkipCostsDB : public ConfigDbHandler<DbSkipCosts> {
 public:
  struct CurrencyCoefficient {
    float coeficient = 0;
    int maxPrice = 0;
  };

  float askItemPrice = 0;
  float friendItemPrice = 0;
  float energyPrice = 0;
  float orderPrice = 0;
  float transportPrice = 0;
  CurrencyCoefficient collectMoneySkipCost;
  CurrencyCoefficient collectGoodsSkipCost;

 protected:
  void DbInitialized() override;
};
