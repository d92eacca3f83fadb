/*
 * Prices a set of resources in cash, asks for that sum, and after Success passes each resource to
 * ChargeResource before telling the caller the price.
 */
#include "game/profile/BuyWithCashButton.h"

#include "game/profile/Player.h"

void BuyWithCashButton::SetData(std::vector<Resource> wanted, Callback<int> whenBought) {
  resources = std::move(wanted);
  onBought = std::move(whenBought);
  priceTag->SetPrice({AwardType::cash, CurrencyManager::GetResourcesCashPrice(resources)});
  buyButton->OnClick.SetListener(this, &BuyWithCashButton::OnBuyClick);
}

// The question goes with the button, and with its price.
void BuyWithCashButton::OnBuyClick() {
  // Worked out anew, as it may have changed since SetData showed it.
  int price = CurrencyManager::GetResourcesCashPrice(resources);
  auto& currencies = Player::Currencies();
  PayData data{.purpose = PaymentPurpose::Material};
  if (resources.size() == 1 && resources[0].IsItem()) data.item = resources[0];
  data.isWanted = [self = Ref(this), price] { return self && CurrencyManager::GetResourcesCashPrice(self->resources) == price; };
  // Holds copies of the resources and the callback and listens through currencies, so it needs
  // nothing from the button when the answer comes.
  auto onPaid = [&currencies, bought = resources, answer = onBought, price](PayResult result) {
    if (result != PayResult::Success) return;
    for (auto& resource : bought) currencies.ChargeResource(resource);
    answer(price);
  };
  currencies.ObserveTryToUseResources(Resource(AwardType::cash, price), std::move(data)).On(&currencies, onPaid);
}
