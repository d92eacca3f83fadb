#pragma once
#include <map>

#include "game/config/ConfigDbHandler.h"
#include "game/rules/Prices.h"
#include "game/rules/Resource.h"
#include "game/rules/records/DbResourceExchange.h"

// The packages in which coins and goods are sold for cash.
class ResourceExchangeDB : public ConfigDbHandler<DbResourceExchange> {
 public:
  struct ExchangePackage {
    int id = 0;
    std::string packageName;
    int basePack = 0;
    int discount = 0;  // in percent
    AwardType awardType = AwardType::unknown;
    Resource cashPrice;

    int FinalPack() const { return Prices::ExchangePack(basePack, discount); }
    std::string Icon() const;
  };
  using Packages = std::map<int, ExchangePackage>;

  const Packages& GetExchangePackage(AwardType type) const;  // throws if nothing of that type is sold

  // What it costs to buy that many units of a currency, by the rate of its smallest package.
  Resource GetCurrencyPrice(AwardType type, int number) const;
  Resource GetCurrencyPrice(AwardType type, int number, int& fullAward) const;

 protected:
  void DbInitialized() override;

 private:
  std::map<AwardType, Packages> exchangePackages;
};
