/*
 * Keeps the count of each item by id, and the ids in the order in which they came. Changes during
 * play go through AddItem, which holds the count within its limits, drops what is used up and then
 * tells the listeners; the constructor fills the same containers without events. Both containers
 * must hold the same ids, since ItemsWhere walks the order and looks each id up with at(), which
 * throws if one is missing.
 */
#include "game/profile/Inventory.h"

#include <charconv>

#include "game/base/AtStart.h"
#include "game/base/Report.h"
#include "game/config/ConfigsException.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"
#include "game/ui/IconsManager.h"

static const AtStart compensation([] {
  IconsManager::IsCompensationAvailable = [](const ItemData& item) {
    // Icons may be asked for before there is a profile or an inventory; the answer is then no.
    auto profile = ProfileController::Instance();
    return item.hasCompensation && profile && profile->inventory && !profile->inventory->CanHaveMore(item);
  };
});

Inventory::Inventory(const Json::Object* inventory) {
  if (!inventory) return;
  for (auto& [name, value] : *inventory) {
    int id = 0, count = 0;
    std::from_chars(name.data(), name.data() + name.size(), id);
    auto* data = DataBaseController::Instance().GetItemData(id);
    // Entries are skipped if their item is unknown or their count can't be read as a number.
    if (!data || !value.Get(count)) continue;
    // Only a new id gets a place in the order. Should "7" and "07" both occur, item 7 is listed
    // once, with the count read last.
    if (items.try_emplace(id, ItemContainer{data}).second) order.push_back(id);
    items[id].count = count;
  }
}

int Inventory::GetItemCount(int itemId) const {
  auto found = items.find(itemId);
  return found == items.end() ? 0 : found->second.count;
}

const Inventory::ItemContainer* Inventory::TryGetItem(int itemId) const {
  auto found = items.find(itemId);
  // Counts from the constructor are not clamped, so an entry may be there with zero pieces; it is
  // treated as not held.
  return found == items.end() || found->second.count <= 0 ? nullptr : &found->second;
}

bool Inventory::CanHaveMore(int itemId, int count) const {
  auto* item = DataBaseController::Instance().GetItemData(itemId);
  if (!item) throw ConfigsException(fmt::format("Inventory: CanHaveMore: no item for id {}", itemId));
  // Summed in 64 bits, so a large count can't overflow. With 8 held and a limit of 10, 2 more fit
  // and 3 don't.
  if (int64_t(GetItemCount(itemId)) + count > item->limit) return false;
  return item->type != ItemType::Blueprint || CanHaveMoreBlueprints(*item, count);
}

// Blueprints are only good for the buildings that the city may still get.
bool Inventory::CanHaveMoreBlueprints(const ItemData& item, int count) const {
  auto* building = item.blueprintEntityId ? DataBaseController::Instance().GetEntityData(*item.blueprintEntityId) : nullptr;
  // Without a building, a limit on its number or a shop price, the item's own limit is the only
  // one.
  if (!building || !building->buildingCountLimit || !building->shopData) return true;
  auto& price = building->shopData->price;
  auto cost = std::find_if(price.begin(), price.end(), [&](auto& part) { return part.IsItemWithId(item.id); });
  if (cost == price.end()) return true;
  int placed = CountInCity ? CountInCity(building->id) : 0;
  // If a building costs 3 blueprints, 5 may stand and 2 do, 9 blueprints are still of use: with 7
  // held, 2 more fit and 3 don't. Without CountInCity none is taken to be placed.
  return int64_t(cost->count) * (*building->buildingCountLimit - placed) >= int64_t(count) + GetItemCount(item.id);
}

void Inventory::AddItem(int itemId, int diff) {
  if (diff == 0) return;
  auto* data = DataBaseController::Instance().GetItemData(itemId);
  if (!data) return Report::Error(fmt::format("Inventory: AddItem: no item for id {}", itemId));

  int old = GetItemCount(itemId);
  // With 8 held and a limit of 10, adding 5 gives 10 and taking 20 gives 0. The events below still
  // report the 5 or the -20.
  int count = int(std::clamp<int64_t>(int64_t(old) + diff, 0, data->limit));
  if (items.try_emplace(itemId, ItemContainer{data}).second) order.push_back(itemId);
  items[itemId].count = count;
  // Raised when the count arrives at the limit, not when more is added to a full stock.
  if (count != old && count == data->limit) OnLimitReached.Raise(itemId);
  if (count == 0) {
    // Ends the life of this item's container, so pointers to it from TryGetItem or Items must not
    // be kept across a change. Those to other items stay valid.
    items.erase(itemId);
    std::erase(order, itemId);
  }
  if (diff > 0 && data->type == ItemType::ExteriorItem && data->entityId) {
    ProfileController::Instance()->AddLastWarehouseEntityId(*data->entityId);
  }
  // Comes after the containers are settled, so a listener that asks for counts gets the new ones.
  OnItemCountChanged.Raise(itemId, count, diff);
  ItemCountChangedObservable.Next({itemId, count, diff});
}

void Inventory::AddItem(const Resource& item) {
  if (!item.IsItem()) return Report::Error("Inventory: AddItem: an item without id");
  AddItem(*item.id, item.count);
}

void Inventory::AddItems(const std::vector<Resource>& added) {
  for (auto& item : added) AddItem(item);
}

template <class Test>
std::vector<const Inventory::ItemContainer*> Inventory::ItemsWhere(Test test) const {
  std::vector<const ItemContainer*> found;
  for (int id : order) {
    auto& item = items.at(id);
    if (item.count > 0 && test(*item.data)) found.push_back(&item);
  }
  return found;
}

std::vector<const Inventory::ItemContainer*> Inventory::Items() const {
  return ItemsWhere([](auto&) { return true; });
}
std::vector<const Inventory::ItemContainer*> Inventory::GetItemsBySource(ItemSource source) const {
  return ItemsWhere([source](auto& item) { return item.source == source; });
}
std::vector<const Inventory::ItemContainer*> Inventory::GetItemsByType(ItemType type) const {
  return ItemsWhere([type](auto& item) { return item.type == type; });
}

const Inventory::ItemContainer* Inventory::GetBoosterItem(BoostItemType type) const {
  auto found =
      ItemsWhere([type](auto& item) { return item.type == ItemType::Booster && item.boosterData && item.boosterData->type == type; });
  return found.empty() ? nullptr : found.front();
}

bool Inventory::HaveEnergyPack(const std::vector<AwardType>& types) const {
  // One matching bonus is enough, whatever else the item brings.
  auto brings = [&](auto& bonus) { return std::ranges::find(types, bonus.type) != types.end(); };
  auto found = ItemsWhere([&](auto& item) { return item.type == ItemType::BonusItem && std::ranges::any_of(item.bonus, brings); });
  return !found.empty();
}

void Inventory::CheatSetItemCount(int itemId, int count) {
  int diff = count - GetItemCount(itemId);
  if (diff == 0) return;
  // The server gets the full difference, 7 to go from 3 to 10, while AddItem still applies the
  // item's limit here.
  NetworkController::Instance()->Request().DoCheat(CheatType::item, diff, itemId);
  AddItem(itemId, diff);
}
