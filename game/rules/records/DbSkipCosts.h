/*
 * Keeps the prices for skipping waits and tasks: one set of constants, and a coefficient with a
 * top price for goods and for money. Nothing is computed here; the numbers are only stored.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbSkipCosts {
  static constexpr ConfigFile configFile{"skipCosts.xml", "skipCosts"};

  struct DbConstants {
    int askPrice = 0;
    int friendItemPrice = 0;
    int firePrice = 0;
    /* A float among whole prices, so it can hold a fraction such as 0.5; rounding is up to whoever
       charges it. */
    float energyPrice = 0;
    /* Kept as the raw text of the table, not split into numbers here. */
    std::string timeCostList;
    int orderPrice = 0;
    int transportPrice = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("askPrice", askPrice);
      f("friendItemPrice", friendItemPrice);
      f("firePrice", firePrice);
      f("energyPrice", energyPrice);
      f("timeCostList", timeCostList);
      f("orderPrice", orderPrice);
      f("transportPrice", transportPrice);
    }
  };

  /* One type for both skips below, so a new field appears under collectGoodsSkip and
     collectMoneySkip alike. */
  struct DbCurrencyCoefficient {
    float coefDiscount = 0;
    int maxPrice = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("coefDiscount", coefDiscount);
      f("maxPrice", maxPrice);
    }
  };

  DbConstants constants;
  DbCurrencyCoefficient collectGoodsSkip;
  DbCurrencyCoefficient collectMoneySkip;

  template <class Fields>
  void Describe(Fields& f) {
    f("constants", constants);
    f("collectGoodsSkip", collectGoodsSkip);
    f("collectMoneySkip", collectMoneySkip);
  }
};
