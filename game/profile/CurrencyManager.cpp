/*
 * Holds the currency balances in memory, answers what the player has or lacks, and works out what
 * resources cost. The keys of the balance map decide what counts as a currency here; items are
 * passed on to the inventory, and other types are refused. Balance changes go through AddValue,
 * which tells the listeners, and the streams are built on those notices. Listeners may change a
 * balance again while they are being told, so the streams of amounts read it afresh instead of
 * using the number in the notice.
 */
#include "game/profile/CurrencyManager.h"

#include "game/base/Report.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/ResourceExchangeDB.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"

namespace {

using Player::Held;

}  // namespace

CurrencyManager::CurrencyManager(const PlayerInfoData& data)
    : currencies{{AwardType::money, data.money},
                 {AwardType::material, data.material},
                 {AwardType::cash, data.cash},
                 {AwardType::energy, data.energies.basic.energy},
                 {AwardType::expedition_energy, data.energies.expedition.energy}} {}

// OnCollected goes out before the balance changes, even for a difference of zero; the other two
// follow the change and skip zero. An overdraft is reported but still booked: 5 with -8 becomes -3
// and is reported, and a further -1 gives -4 without a second report.
void CurrencyManager::AddValue(AwardType type, int diff, bool isMute) {
  if (!isMute) OnCollected.Raise(type, diff);
  int& balance = currencies.at(type);
  int old = balance;
  balance += diff;
  int now = balance;
  if (old >= 0 && now < 0) {
    Report::Error(fmt::format("GetCurrencyCount() cannot substruct {} items of type {} because its total is {}", diff, NameOf(type), old));
  }
  if (diff == 0) return;
  OnCurrencyCountChanged.Raise(type, now, diff);
  CurrencyCountChangedObservable.Next({type, now, diff});
}

// Deducts without checking that enough is held, so the caller has to have checked.
void CurrencyManager::UseResource(const Resource& resource, bool show, std::optional<int> sceneId) {
  if (resource.count == 0) return;
  if (Handles(resource.type)) AddValue(resource.type, -resource.count);
  else if (resource.IsItem()) Held().AddItem(*resource.id, -resource.count);
  else throw std::logic_error("CurrencyManager: UseResource: not implemented for " + resource.ToString());
  if (show) EconomyWindows::Current().ShowSpent(resource, sceneId);
}

int CurrencyManager::GetResourceCount(const ResourceType& kind) const {
  if (Handles(kind.type)) return GetCurrencyCount(kind.type);
  if (kind.IsItem()) return Held().GetItemCount(*kind.id);
  throw std::logic_error("CurrencyManager: GetResourceCount: not implemented for " + kind.ToString());
}

bool CurrencyManager::HaveResource(const ResourceType& kind, int count) const {
  if (!Handles(kind.type) && !kind.IsItem()) {
    throw std::invalid_argument("CurrencyManager: HaveResource: wrong argument " + kind.ToString());
  }
  return GetResourceCount(kind) >= count;
}

// Failures are reported and count as not having the resource. The offer to buy is not waited for:
// the answer is false even if the player then accepts, and the caller has to ask again.
bool CurrencyManager::HaveResource(const Resource& resource, bool openNotEnoughWindow) {
  try {
    if (HaveResource(resource.Kind(), resource.count)) return true;
    if (openNotEnoughWindow && !resource.IsItem()) TryToBuyResIfNotEnough({resource}, true);
  } catch (...) {
    Report::Error(std::current_exception());
  }
  return false;
}

bool CurrencyManager::HaveResources(const std::vector<Resource>& resources) const {
  // Merged first, because with 100 held two prices of 60 would each pass on their own.
  auto merged = Resource::MergeResources(resources);
  return std::all_of(merged.begin(), merged.end(), [&](auto& one) { return HaveResource(one.Kind(), one.count); });
}

std::vector<Resource> CurrencyManager::GetMissingResources(const std::vector<Resource>& needed) const {
  std::vector<Resource> missing;
  for (auto& need : needed) {
    // Each entry is measured against the whole balance, so entries of one kind have to be merged
    // before the call. Needing 50 with 30 held gives 20 missing.
    int count = need.count - GetResourceCount(need.Kind());
    if (count > 0) missing.push_back({need.Kind(), count});
  }
  return missing;
}

Stream<CurrencyManager::CurrencyCountChangedData> CurrencyManager::ObserveResourceCountChanged() {
  // The event has no room for an item id, so listeners learn that some item changed but not which.
  auto items = Held().ItemCountChangedObservable.Select([](const ItemCountChangeEvent& change) {
    return CurrencyCountChangedData{AwardType::item, change.count, change.diff};
  });
  return CurrencyCountChangedObservable.Merge(items);
}

Stream<int> CurrencyManager::ObserveResourceCount(const ResourceType& kind) {
  if (!Handles(kind.type) && !kind.IsItem()) {
    // An unsupported kind is reported through the stream once someone subscribes, not thrown at
    // the caller.
    return Stream<int>([kind](Observer<int> observer) {
      observer.Finish(
          std::make_exception_ptr(std::logic_error("CurrencyManager: ObserveResourceCount: not implemented for " + kind.ToString())));
    });
  }
  return Stream<int>([self = Ref(this), kind](Observer<int> observer) {
    auto count = [self, kind](auto&) { return self->GetResourceCount(kind); };  // a handler before may have changed it once more
    if (kind.IsItem()) {
      Held().ItemCountChangedObservable.Where([kind](auto& change) { return change.itemId == *kind.id; }).Select(count).Connect(observer);
    } else {
      self->CurrencyCountChangedObservable.Where([kind](auto& change) { return change.currencyType == kind.type; })
          .Select(count)
          .Connect(observer);
    }
    observer.Hear(self->GetResourceCount(kind));  // last, for it may make the observer spend some
  });
}

Stream<bool> CurrencyManager::ObserveHaveResource(const Resource& resource) {
  return ObserveResourceCount(resource.Kind()).Select([needed = resource.count](int count) { return count >= needed; });
}

Stream<bool> CurrencyManager::ObserveHaveResources(const std::vector<Resource>& resources) {
  // The starting value makes an empty list count as affordable, and gives the first CombineLatest
  // something to pair with.
  Stream<bool> all = BehaviourSubject<bool>(true);
  for (auto& resource : resources) {
    all = all.CombineLatest(ObserveHaveResource(resource)).Select([](auto& both) { return both.first && both.second; });
  }
  return all;
}

std::optional<Resource> CurrencyManager::GetResourcePrice(const ResourceType& kind, int count) {
  if (kind.type == AwardType::money || kind.type == AwardType::material) {
    return DataBaseController::Instance().resourceExchangeDB->GetCurrencyPrice(kind.type, count);
  }
  if (kind.IsItem()) return GetItemResourcePrice(*kind.id, count);
  // Cash and both energies have no price here, nor has a type that is neither currency nor item.
  return {};
}

std::optional<Resource> CurrencyManager::GetItemResourcePrice(int itemId, int count) {
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  if (!item || !item->price) return {};
  return Resource(item->price->Kind(), count * item->price->count);
}

// Zero also stands for having no price, so CanBeBought is needed to tell what is not for sale. A
// price in another currency throws, which likewise ends the sum in GetResourcesCashPrice.
int CurrencyManager::GetCashPrice(const ResourceType& kind, int count) {
  auto price = GetResourcePrice(kind, count);
  if (!price) return 0;
  if (price->type != AwardType::cash) throw std::logic_error(fmt::format("Resource {} can't be bought with cash", kind.ToString()));
  return price->count;
}

int CurrencyManager::GetResourcesCashPrice(const std::vector<Resource>& resources) {
  int sum = 0;
  for (auto& resource : resources) sum += GetCashPrice(resource.Kind(), resource.count);
  return sum;
}

// For money and material this says only that they are on sale, whatever the count and whatever
// cash the player holds.
bool CurrencyManager::CanBeBought(const ResourceType& kind, int count) const {
  if (kind.type == AwardType::money || kind.type == AwardType::material) return true;
  if (!kind.IsItem()) return false;
  return CanBuyItem(*kind.id, count) == BuyResult::Success;
}

bool CurrencyManager::CanBeBought(const std::vector<Resource>& resources) const {
  return std::all_of(resources.begin(), resources.end(), [&](auto& one) { return CanBeBought(one.Kind(), one.count); });
}
