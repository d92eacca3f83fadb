/*
 * Lets callers check a product id against the loaded table, separately for iOS and Android.
 */
#pragma once
#include "game/base/Singleton.h"
#include "game/config/ConfigDbHandler.h"
#include "game/rules/records/DbMarketData.h"

// All products that the stores know.
class MarketDataDb : public ConfigDbHandler<DbMarketData>, public Singleton<MarketDataDb> {
 public:
  bool HasIosIap(const std::string& id) const;
  bool HasAndroidIap(const std::string& id) const;
};
