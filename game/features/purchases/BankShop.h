#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "game/profile/OfPlayer.h"

// Takes the place of an ordinary pack of gems for a while.
struct SpecialBankOffer {
  std::string productId, titleKey, icon, benefitDescKey;
  int count = 0;
  std::optional<int> oldCount;  // of the pack that it replaces
  std::function<std::string()> sign;
  bool isBestValue = false, isVeryPopular = false;
};

// What the bank sells beside its ordinary packs. Whoever has a sale fills it.
class BankShop : public OfPlayer<BankShop> {
 public:
  Event<> OnBankOpens;      // before anything is on show
  std::string description;  // of the sale

  void SetSpecialOffer(int bankItemId, SpecialBankOffer offer) { offers.insert_or_assign(bankItemId, std::move(offer)); }
  void RemoveSpecialOffer(int bankItemId) { offers.erase(bankItemId); }
  bool HasSpecialOffers() const { return !offers.empty(); }
  const SpecialBankOffer* GetSpecialOffer(int bankItemId) const {
    auto found = offers.find(bankItemId);
    return found == offers.end() ? nullptr : &found->second;
  }

 private:
  std::map<int, SpecialBankOffer> offers;  // by the id of the pack
};
