/*
 * Loads the packages sold for cash, grouped by what they bring and ordered by id, and prices any
 * amount from them. The package with the lowest id is taken as the smallest, so the table has to
 * number them that way. Asking for a type that is not sold throws.
 */
#include "game/config/ResourceExchangeDB.h"

std::string ResourceExchangeDB::ExchangePackage::Icon() const {
  if (awardType == AwardType::money) return fmt::format("icon_coins_{}", id);
  if (awardType == AwardType::material) return fmt::format("icon_stuff_{}", id);
  return "";
}

void ResourceExchangeDB::DbInitialized() {
  for (auto& resource : db.resources) {
    auto& packages = exchangePackages[resource.type];
    for (auto& record : resource.packages) {
      // A package whose id repeats within its type takes the place of the earlier one.
      packages[record.id] = {record.id,       record.packageName, record.basePack,
                             record.discount, resource.type,      {AwardType::cash, record.cash}};
    }
  }
}

const ResourceExchangeDB::Packages& ResourceExchangeDB::GetExchangePackage(AwardType type) const {
  auto found = exchangePackages.find(type);
  if (found != exchangePackages.end()) return found->second;
  throw std::out_of_range(fmt::format("resourceExchange.xml does not sell {}", NameOf(type)));
}

Resource ResourceExchangeDB::GetCurrencyPrice(AwardType type, int number) const {
  int fullAward = 0;
  return GetCurrencyPrice(type, number, fullAward);
}

Resource ResourceExchangeDB::GetCurrencyPrice(AwardType type, int number, int& fullAward) const {
  auto& packages = GetExchangePackage(type);
  // A type can be listed without packages, and the first element of an empty map must not be read.
  if (packages.empty()) throw std::out_of_range(fmt::format("resourceExchange.xml has no package of {}", NameOf(type)));
  auto& smallest = packages.begin()->second;
  auto price = Prices::CurrencyPrice(number, smallest.cashPrice.count, smallest.FinalPack());
  fullAward = price.fullAward;
  return {AwardType::cash, price.cash};
}
