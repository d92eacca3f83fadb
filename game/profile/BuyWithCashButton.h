#pragma once
#include "engine/ui/Button.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/PriceTag.h"

// Buys a set of things for Brimbucks, all at once.
class BuyWithCashButton : public Component {
 public:
  void SetData(std::vector<Resource> wanted, Callback<int> whenBought);  // with what was paid

  template <class Fields>
  void Describe(Fields& f) {
    f("button", buyButton, Required);
    f("price", priceTag, Required);
  }

 private:
  void OnBuyClick();

  std::vector<Resource> resources;
  Callback<int> onBought;
  Ref<Button> buyButton;
  Ref<PriceTag> priceTag;
};
