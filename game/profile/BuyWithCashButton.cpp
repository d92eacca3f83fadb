#include "game/profile/BuyWithCashButton.h"

#include "game/profile/Player.h"

void BuyWithCashButton::SetData(std::vector<Resource> wanted, Callback<int> whenBought) {
  resources = std::move(wanted);
  onBought = std::move(whenBought);
  priceText->SetText(std::to_string(CurrencyManager::GetResourcesCashPrice(resources)));
  buyButton->OnClick.SetListener(this, &BuyWithCashButton::OnBuyClick);
}

void BuyWithCashButton::OnBuyClick() {
  int price = CurrencyManager::GetResourcesCashPrice(resources);
  auto& currencies = Player::Currencies();
  currencies.TryToBuyResourcesByCash(resources, false, {&currencies, [answer = onBought, price] { answer(price); }});
}
