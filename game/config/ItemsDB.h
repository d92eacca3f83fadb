/*
 * Holds the items by id, with a second index from an entity to the exterior item that stands for
 * it; DbInitialized fills both, so the lookups have nothing to find before it has run.
 */
#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/config/ItemData.h"
#include "game/config/RecordMap.h"
#include "game/rules/Resource.h"
#include "game/rules/records/DbItems.h"

class ItemsDB : public ConfigDbHandler<DbItems> {
 public:
  const RecordMap<int, ItemData>& Items() const { return items; }
  const ItemData* GetItemData(int id) const { return items.Find(id); }
  const ItemData* TryGetItemData(int id) const { return items.Find(id); }
  std::optional<int> GetItemWithEntity(int entityId) const;
  std::vector<const ItemData*> GetAllItems(ItemSource source) const;

 protected:
  void DbInitialized() override;

 private:
  RecordMap<int, ItemData> items;
  std::unordered_map<int, int> itemIdByEntityId;
};
