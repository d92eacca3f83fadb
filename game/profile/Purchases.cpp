#include "game/base/Logger.h"
#include "game/base/Report.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/ResourceExchangeDB.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/ProfileController.h"

namespace {

constexpr int waterItem = 10107;

BuyResult PayToBuyResult(PayResult result) {
  switch (result) {
    case PayResult::Success: return BuyResult::Success;
    case PayResult::NeedConfirm: return BuyResult::NeedConfirm;
    case PayResult::Cancelled: return BuyResult::Cancelled;
    case PayResult::NotEnough:
    case PayResult::StartTutor: break;
  }
  return BuyResult::NotEnough;
}

bool IsExchanged(AwardType type) { return type == AwardType::money || type == AwardType::material; }

}  // namespace

BuyResult CurrencyManager::CanBuyItem(int itemId, int count) const {
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  if (item && !ProfileController::Instance()->inventory->CanHaveMore(itemId, count)) {
    Logger::LogError(fmt::format("CurrencyManager: TryToBuyItem: limit reached for {} need: {} limit: {}. PS limits may be lower due to "
                                 "entity limits for type exteriour / blueprint", itemId, count, item->limit));
    return BuyResult::LimitReached;
  }
  return item && item->price ? BuyResult::Success : BuyResult::NotForSale;
}

void CurrencyManager::TryToBuyResource(const Resource& resource, Callback<BuyResult> action, PayData data) {
  if (!IsExchanged(resource.type) && !resource.IsItem()) {
    Report::Error(fmt::format("CurrencyManager: TryToBuyResource: not implemented for {}", NameOf(resource.type)));
    return action(BuyResult::NotImplemented);
  }
  if (resource.IsItem()) {
    BuyResult possible = CanBuyItem(*resource.id, resource.count);
    if (possible != BuyResult::Success) return action(possible);
    data.purpose = resource.id == waterItem ? PaymentPurpose::Water : PaymentPurpose::Quest;
  }
  Callback<PayResult> onPaid(this, [this, resource, action](PayResult result) {
    if (result == PayResult::Success) ChargeResource(resource);
    action(PayToBuyResult(result));
  });
  TryToUseResources({*GetResourcePrice(resource.Kind(), resource.count)}, onPaid, data);
}

// Coins and goods come in full for what was paid: a Brimbuck is never split.
void CurrencyManager::ChargeResource(const Resource& resource) {
  auto& request = NetworkController::Instance()->Request();
  if (resource.IsItem()) {
    ProfileController::Instance()->inventory->AddItem(resource);
    return request.BuyItem(*resource.id, resource.count);
  }
  int fullAward = 0;
  DataBaseController::Instance().resourceExchangeDB->GetCurrencyPrice(resource.type, resource.count, fullAward);
  AddValue(resource.type, fullAward);
  request.BuyResource(resource.type, fullAward);
}
