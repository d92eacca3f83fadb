#include "game/config/BankDB.h"

BankDB::BankDB(const DbBank& db) {
  for (auto& record : db.cash.rates.groups) {
    if (Find(record.id)) throw std::invalid_argument(fmt::format("the bank group {} is repeated", record.id));
    auto& group = groups.emplace_back(Group{record.id, record.comfortPayment});
    for (auto& rate : record.rates) {
      Rate data{rate.id,       rate.iapName, rate.iap,  rate.basePack,
                rate.discount, rate.icon,    rate.info == "very_popular", rate.info == "best_value"};
      if (!group.rates.try_emplace(rate.id, data).second) {
        throw std::invalid_argument(fmt::format("the bank rate {} is repeated", rate.id));
      }
    }
  }
}

const BankDB::Group* BankDB::Find(const std::string& id) const {
  auto found = std::find_if(groups.begin(), groups.end(), [&](auto& group) { return group.id == id; });
  return found == groups.end() ? nullptr : &*found;
}

const BankDB::RatesById* BankDB::GetRates(const std::string& groupId) const {
  auto* group = Find(groupId);
  return group ? &group->rates : nullptr;
}

std::optional<int> BankDB::GetComfortPayment(const std::string& groupId) const {
  if (auto* group = Find(groupId)) return group->comfortPayment;
  return {};
}

const BankDB::Rate& BankDB::GetRate(int id) const {
  std::string digits = std::to_string(id);
  auto* rates = digits.size() >= 5 ? GetRates(digits.substr(2, 3)) : nullptr;
  if (rates && rates->contains(id)) return rates->at(id);
  throw std::out_of_range(fmt::format("the bank has no rate {}", id));
}

std::vector<const BankDB::Rate*> BankDB::Rates() const {
  std::vector<const Rate*> rates;
  for (auto& group : groups) {
    for (auto& [id, rate] : group.rates) rates.push_back(&rate);
  }
  return rates;
}

const BankDB::Rate* BankDB::GetRateByProductId(const std::string& productId) const {
  for (auto* rate : Rates()) {
    if (rate->IAP == productId) return rate;
  }
  return nullptr;
}
