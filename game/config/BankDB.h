#pragma once
#include <optional>
#include <string>

#include "game/config/RecordMap.h"
#include "game/rules/Prices.h"
#include "game/rules/records/DbBank.h"

// What the bank sells for real money. Players see the rates of their own group.
class BankDB {
 public:
  struct Rate {
    int id = 0;
    std::string IAP_Name;
    std::string IAP;  // the store's product id
    int basePack = 0;
    int discount = 0;  // in percent
    std::string icon;
    bool isVeryPopular = false;
    bool isBestValue = false;

    int FinalPack() const { return Prices::BankPack(basePack, discount); }
  };
  using RatesById = RecordMap<int, Rate>;

  BankDB() = default;
  explicit BankDB(const DbBank& db);

  const RatesById* GetRates(const std::string& groupId) const;
  const Rate& GetRate(int id) const;  // its digits 3 to 5 name the group; throws for an unknown one
  std::vector<const Rate*> Rates() const;
  const Rate* GetRateByProductId(const std::string& productId) const;

 private:
  struct Group {
    int comfortPayment = 0;
    RatesById rates;
  };
  RecordMap<std::string, Group> groups;
};
