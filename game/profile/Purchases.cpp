/*
 * Sells items, coins and materials to the player. A purchase is checked and priced first, then
 * TryToUseResources takes the payment and answers through a callback. Only on success does
 * ChargeResource hand over the goods and tell the server, so a cancelled or unaffordable payment
 * changes nothing here. Single purchases report each outcome as a BuyResult; the bundle for cash
 * reports success alone.
 */
#include "game/base/Logger.h"
#include "game/base/Report.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/ResourceExchangeDB.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"

namespace {

// BuyItem marks the payment for this item as Water and for other items as Material.
constexpr int waterItem = 10107;

BuyResult PayToBuyResult(PayResult result) {
  switch (result) {
    case PayResult::Success: return BuyResult::Success;
    case PayResult::NeedConfirm: return BuyResult::NeedConfirm;
    case PayResult::Cancelled: return BuyResult::Cancelled;
    case PayResult::NotEnough:
    // When the payment starts a tutorial instead, nothing has been bought, so the caller hears
    // NotEnough.
    case PayResult::StartTutor: break;
  }
  return BuyResult::NotEnough;
}

// The types that are bought at an exchange rate. ChargeResource throws for others that aren't
// items, so they have to be turned away before the payment.
bool IsExchanged(AwardType type) { return type == AwardType::money || type == AwardType::material; }

void BuyItem(CurrencyManager& currencies, const Resource& item, bool giveAward, Callback<BuyResult> action,
             std::function<bool()> isWanted) {
  // Success also means that the item is known and has a price, on which the dereferenced price
  // below relies. The item must carry an id.
  BuyResult possible = currencies.CanBuyItem(*item.id, item.count);
  if (possible != BuyResult::Success) return action(possible);
  // Item and action are copied, since the payment may be answered after this function has
  // returned.
  Callback<PayResult> onPaid(&currencies, [&currencies, item, giveAward, action](PayResult result) {
    if (result == PayResult::Success) currencies.ChargeResource(item, giveAward);
    action(PayToBuyResult(result));
  });
  PayData data{.purpose = item.id == waterItem ? PaymentPurpose::Water : PaymentPurpose::Material, .item = item};
  data.isWanted = std::move(isWanted);
  currencies.TryToUseResources({*CurrencyManager::GetItemResourcePrice(*item.id, item.count)}, onPaid, data);
}

}  // namespace

BuyResult CurrencyManager::CanBuyItem(int itemId, int count) const {
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  // The limit is checked before the price: an item at its limit gives LimitReached even if it
  // isn't for sale. An unknown id gives NotForSale.
  if (item && !Player::Held().CanHaveMore(itemId, count)) {
    Logger::LogError(
        fmt::format("CurrencyManager: TryToBuyItem: limit reached for {} need: {} limit: {}. PS limits may be lower due to "
                    "entity limits for type exteriour / blueprint",
                    itemId, count, item->limit));
    return BuyResult::LimitReached;
  }
  return item && item->price ? BuyResult::Success : BuyResult::NotForSale;
}

void CurrencyManager::TryToBuyItem(const Resource& item, bool giveAward, Callback<BuyResult> action) {
  BuyItem(*this, item, giveAward, std::move(action), {});
}

void CurrencyManager::TryToBuyResource(const Resource& resource, Callback<BuyResult> action, PayData data) {
  if (resource.IsItem()) return BuyItem(*this, resource, false, std::move(action), std::move(data.isWanted));
  if (!IsExchanged(resource.type)) {
    Report::Error(fmt::format("CurrencyManager: TryToBuyResource: not implemented for {}", NameOf(resource.type)));
    return action(BuyResult::NotImplemented);
  }
  Callback<PayResult> onPaid(this, [this, resource, action](PayResult result) {
    if (result == PayResult::Success) ChargeResource(resource);
    action(PayToBuyResult(result));
  });
  TryToUseResources({*GetResourcePrice(resource.Kind(), resource.count)}, onPaid, data);
}

// One payment covers the whole list, but each resource is then charged by itself, with its own
// request. On any other result onBought stays silent.
void CurrencyManager::TryToBuyResourcesByCash(const std::vector<Resource>& resources, bool giveAward, Callback<> onBought) {
  Callback<PayResult> onPaid(this, [this, resources, giveAward, onBought](PayResult result) {
    if (result != PayResult::Success) return;
    for (auto& resource : resources) ChargeResource(resource, giveAward);
    onBought();
  });
  TryToUseResources({Resource(AwardType::cash, GetResourcesCashPrice(resources))}, onPaid);
}

// Coins and goods come in full for what was paid: a Brimbuck is never split.
void CurrencyManager::ChargeResource(const Resource& resource, bool giveAward) {
  auto& request = NetworkController::Instance()->Request();
  if (resource.IsItem()) {
    if (giveAward) EconomyWindows::Current().GiveAwards({resource});
    else Player::Held().AddItem(resource);
    return request.BuyItem(*resource.id, resource.count);
  }
  if (!IsExchanged(resource.type)) {
    throw std::logic_error(fmt::format("CurrencyManager: TryToBuyResource: not implemented for {}", NameOf(resource.type)));
  }
  int fullAward = 0;
  // Called for fullAward only, as the price has been paid by now. If 90 coins were asked for and
  // the price covers 100, the player gets 100, and the server is told the same number.
  DataBaseController::Instance().resourceExchangeDB->GetCurrencyPrice(resource.type, resource.count, fullAward);
  AddValue(resource.type, fullAward);
  request.BuyResource(resource.type, fullAward);
}
