#include "game/profile/NotEnoughWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/config/LocalizationComponent.h"
#include "game/net/NetResponse.h"
#include "game/profile/Bank.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Energy.h"
#include "game/profile/IHelpRequests.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/ui/Analytics.h"
#include "game/ui/HudBase.h"
#include "game/ui/IconsManager.h"
#include "game/ui/WindowManager.h"

namespace {

using Player::Currencies;

// Every change of what the player holds.
template <class Owner>
void FollowResources(Owner* owner, void (Owner::*update)()) {
  Currencies().OnCurrencyCountChanged.On(owner, [owner, update](AwardType, int, int) { (owner->*update)(); });
  Player::Held().OnItemCountChanged.On(owner, [owner, update](int, int, int) { (owner->*update)(); });
}

std::string HaveOfNeed(int have, int need) {
  const char* color = have < need ? "#d9573f" : "#43853a";
  return fmt::format("<color={}>{}</color>/{}", color, ChangingCounter::Format(have), ChangingCounter::Format(need));
}

// For what nobody makes, but friends send.
std::function<void()> WayToAsk(const Resource& needed) {
  auto* item = needed.IsItem() ? DataBaseController::Instance().GetItemData(*needed.id) : nullptr;
  if (!item || item->source != ItemSource::Ask || !IHelpRequests::current) return nullptr;
  return [id = item->id, count = needed.count] { IHelpRequests::current->Ask(id, count); };
}

void TrackDeficit(const std::vector<Resource>& missing, bool isOpened) {
  for (auto& resource : missing) {
    if (resource.type == AwardType::money) Analytics::TrackWindow("deficit_money", isOpened);
    if (resource.type == AwardType::material) Analytics::TrackWindow("deficit_material", isOpened);
  }
}

}  // namespace

void ResourceItem::Init(const Resource& needed, const std::optional<CashOffer>& instead) {
  resource = needed;
  offer = instead;
  IconsManager::SetResourceToIcon(icon.Get(), resource.Kind(), {}, true);
  buyButton->OnClick.On(this, &ResourceItem::Buy);
  nameField->SetText(Localization::Loc(Localization::GetResourceTag(resource.Kind())));
  if (EnergyHelper::IsEnergyResource(resource)) {
    way = [this] { EconomyWindows::Current().OpenEnergyWindow(EnergyHelper::GetEnergy(resource), resource.count); };
  } else {
    way = EconomyWindows::Current().WayTo(resource);
    if (!way && (way = WayToAsk(resource))) showButton->Object().FindInChildren<LocalizationComponent>()->SetAsLangKey("#ASK_FRIENDS");
  }
  showButton->OnClick.On(this, [this] {
    auto go = way;  // this window may close on it
    go();
  });
  UpdateState();
  FollowResources(this, &ResourceItem::UpdateState);
}

void ResourceItem::UpdateState() {
  int have = Currencies().GetResourceCount(resource.Kind());
  bool isMissing = have < resource.count;
  needResource = Resource(resource.Kind(), std::max(0, resource.count - have));
  bool canBuy = isMissing && Currencies().CanBeBought(needResource.Kind(), needResource.count);
  countField->SetText(HaveOfNeed(have, resource.count));
  checkMark->Object().SetActive(!isMissing);
  buyButton->Object().SetActive(canBuy && doesSell);
  showButton->Object().SetActive(isMissing && way);
  if (!canBuy) return;
  Resource cost = *CurrencyManager::GetResourcePrice(needResource.Kind(), needResource.count);
  isOfferBetter = offer && offer->cash <= cost.count;
  price->SetPrice(isOfferBetter ? Resource(AwardType::cash, offer->cash) : cost);
}

void ResourceItem::SellRest(bool value) {
  doesSell = value;
  UpdateState();
}

void ResourceItem::Buy() {
  if (isOfferBetter) return offer->accept();
  std::function<void()> track = [] {};
  if (needResource.IsItem()) {
    auto cost = CurrencyManager::GetResourcePrice(needResource.Kind(), needResource.count);
    if (cost->type == AwardType::cash) track = EconomyWindows::Current().TrackBuyItem(*needResource.id, cost->count);
  }
  PayData how{.purpose = needResource.type == AwardType::money ? PaymentPurpose::Coins : PaymentPurpose::Material};
  how.isWanted = [row = Ref(this)] { return row && row->needResource.count > 0; };
  auto onBought = [track](BuyResult result) {
    if (result == BuyResult::Success) track();
  };
  Currencies().TryToBuyResource(needResource, {&Currencies(), onBought}, how);
}

void MultipleNotEnoughWindow::Init(Data given) {
  AnsweringWindow::Init(std::move(given));
  auto& templates = *ResourcesManager::Instance();
  for (auto& resource : data.Resources) {
    templates.InstantiateTemplate<ResourceItem>(ResourceItem::TEMPLATE_PATH, &layout->Object())->Init(resource, data.offer);
  }
  FollowResources(this, &MultipleNotEnoughWindow::CheckEnoughResources);
  OnOpened.On(this, &MultipleNotEnoughWindow::CheckEnoughResources);  // what was still flying lands when a window opens
  TrackDeficit(data.Resources, true);
}

void MultipleNotEnoughWindow::OnClose() {
  TrackDeficit(data.Resources, false);
  AnsweringWindow::OnClose();
}

void MultipleNotEnoughWindow::OnUpdate() {
  if (data.isWanted && !data.isWanted()) Close();
}

void MultipleNotEnoughWindow::CheckEnoughResources() {
  if (!Currencies().HaveResources(data.Resources)) return;
  Answer(NotEnoughResult::Enough);
}

void NotEnoughCashWindow::Init(Data given) {
  AnsweringWindow::Init(std::move(given));
  UpdateState();
  FollowResources(this, &NotEnoughCashWindow::UpdateState);
}

void NotEnoughCashWindow::OnUpdate() {
  if (data.isWanted && !data.isWanted()) Close();
}

void NotEnoughCashWindow::UpdateState() {
  count->SetText(HaveOfNeed(Currencies().GetCurrencyCount(AwardType::cash), data.NeedCount));
  if (Windows().CurrentWindow() == this) CheckEnough();
}

void NotEnoughCashWindow::CheckEnough() {
  if (Currencies().GetCurrencyCount(AwardType::cash) < data.NeedCount) return;
  Answer(NotEnoughCashResult::Enough);
}

void NotEnoughCashWindow::GoToBank() { Bank::OpenWindowOnTop(); }
