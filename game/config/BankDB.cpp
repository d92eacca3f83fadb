/*
 * Sorts the bank's rates into groups, then finds them by group, by rate id or by product id.
 */
#include "game/config/BankDB.h"

BankDB::BankDB(const DbBank& db) {
  for (auto& record : db.cash.rates.groups) {
    auto& group = groups.Add(record.id, {record.comfortPayment, {}});
    for (auto& rate : record.rates) {
      group.rates.Add(rate.id, {rate.id, rate.iapName, rate.iap, rate.basePack, rate.discount, rate.icon, rate.info == "very_popular",
                                rate.info == "best_value"});
    }
  }
}

const BankDB::RatesById* BankDB::GetRates(const std::string& groupId) const {
  auto* group = groups.Find(groupId);
  return group ? &group->rates : nullptr;
}

const BankDB::Rate& BankDB::GetRate(int id) const {
  std::string digits = std::to_string(id);
  // The group is cut out of the rate id: 1234567 gives "345". Fewer than five digits can't name a
  // group and end in the exception below.
  auto* rates = digits.size() >= 5 ? GetRates(digits.substr(2, 3)) : nullptr;
  if (auto* rate = rates ? rates->Find(id) : nullptr) return *rate;
  throw std::out_of_range(fmt::format("the bank has no rate {}", id));
}

std::vector<const BankDB::Rate*> BankDB::Rates() const {
  std::vector<const Rate*> rates;
  for (auto& group : groups) {
    for (auto& rate : group.rates) rates.push_back(&rate);
  }
  return rates;
}

// Goes through the groups in order and returns the first match, or null if there is none.
const BankDB::Rate* BankDB::GetRateByProductId(const std::string& productId) const {
  for (auto* rate : Rates()) {
    if (rate->IAP == productId) return rate;
  }
  return nullptr;
}
