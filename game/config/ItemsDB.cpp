/*
 * Turns the item records into ItemData, throwing on contradictory ones, and indexes the exterior
 * items by the entity they stand for.
 */
#include "game/config/ItemsDB.h"

ItemData::ItemData(const DbItem& record)
    : id(record.id),
      hidden(record.hidden),
      type(record.type),
      source(record.source),
      group(record.group),
      limit(record.limit),
      model(record.model),
      itemScore(record.itemScore),
      cashPrice(record.cash.value_or(0)),
      bonus(Resource::CreateAll(record.bonusResources)),
      hasCompensation(!record.compensation.empty()) {
  // An item has one price, in coins or in cash. With both, the second assignment below would
  // silently win.
  if (record.money && record.cash) {
    throw std::invalid_argument(fmt::format("Item {} has both money and cash parameters.", id));
  }
  if (record.money) price = Resource(AwardType::money, *record.money);
  if (record.cash) price = Resource(AwardType::cash, *record.cash);
  if (record.sellingPrice) sellingPrice = Resource(AwardType::money, *record.sellingPrice);
  // The record has one entityId for two meanings, and the type decides which. Blueprints thus stay
  // out of the index by entity.
  if (type == ItemType::ExteriorItem) entityId = record.entityId;
  if (type == ItemType::Blueprint) blueprintEntityId = record.entityId;
  if (record.boost) boosterData = BoosterItemData{record.boost->type};
}

void ItemsDB::DbInitialized() {
  for (auto& record : db.items) {
    auto& item = items.Add(record.id, ItemData(record));
    if (!item.entityId) continue;
    // A second item for the same entity would make GetItemWithEntity ambiguous.
    if (!itemIdByEntityId.try_emplace(*item.entityId, item.id).second) {
      throw std::invalid_argument(fmt::format("two items stand for entity {}", *item.entityId));
    }
  }
}

std::optional<int> ItemsDB::GetItemWithEntity(int entityId) const {
  auto found = itemIdByEntityId.find(entityId);
  if (found == itemIdByEntityId.end()) return {};
  return found->second;
}

// The pointers lead into this ItemsDB and must not outlive it.
std::vector<const ItemData*> ItemsDB::GetAllItems(ItemSource source) const {
  std::vector<const ItemData*> found;
  for (auto& item : items) {
    if (item.source == source) found.push_back(&item);
  }
  return found;
}
