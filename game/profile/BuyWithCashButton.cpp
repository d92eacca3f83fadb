#include "game/profile/BuyWithCashButton.h"

#include "game/profile/Player.h"

void BuyWithCashButton::SetData(std::vector<Resource> wanted, Callback<int> whenBought) {
  resources = std::move(wanted);
  onBought = std::move(whenBought);
  priceText->SetText(std::to_string(CurrencyManager::GetResourcesCashPrice(resources)));
  buyButton->OnClick.SetListener(this, &BuyWithCashButton::OnBuyClick);
}

// The question about the price goes with the button.
void BuyWithCashButton::OnBuyClick() {
  int price = CurrencyManager::GetResourcesCashPrice(resources);
  auto& currencies = Player::Currencies();
  PayData data{.cancelObservable = StreamOf(&Object(), &SceneObject::OnDestroyed)};
  auto onPaid = [&currencies, bought = resources, answer = onBought, price](PayResult result) {
    if (result != PayResult::Success) return;
    for (auto& resource : bought) currencies.ChargeResource(resource);
    answer(price);
  };
  currencies.ObserveTryToUseResources(Resource(AwardType::cash, price), std::move(data)).On(&currencies, onPaid);
}
