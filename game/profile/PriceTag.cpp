/*
 * Draws a price as count and icon, then recolours the count as the player's balance changes, until
 * another price takes over.
 */
#include "game/profile/PriceTag.h"

#include "game/profile/CurrencyCounter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/IconsManager.h"

void PriceTag::SetPrice(const Resource& price) {
  if (std::exchange(shown, price) == price) return;
  count->SetText(ChangingCounter::Format(price.count));
  IconsManager::SetResourceToIcon(icon.Get(), price.Kind(), {}, true);
  // Taken before the subscription below can redden the label.
  if (!payable) payable = count->GetColor();
  purse.End();
  purse = Player::Currencies().ObserveHaveResource(price).On(this, [this](bool canPay) { count->SetColor(canPay ? *payable : tooDear); });
}
