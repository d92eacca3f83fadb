#pragma once
#include "engine/base/Streams.h"
#include "game/config/ItemsDB.h"

struct ItemCountChangeEvent {
  int itemId = 0;
  int count = 0;  // after the change
  int diff = 0;   // what was asked for; the item's limit may have cut it
};

// The player's items.
class Inventory : public Living {
 public:
  struct ItemContainer {
    const ItemData* data = nullptr;
    int count = 0;
  };

  Event<int, int, int> OnItemCountChanged;  // itemId, count, diff
  Subject<ItemCountChangeEvent> ItemCountChangedObservable;
  Event<int> OnLimitReached;  // itemId

  std::function<int(int entityId)> CountInCity;  // buildings of a kind, with all that could still become one; the city sets it

  explicit Inventory(const Json::Object* inventory);

  int GetItemCount(int itemId) const;
  bool HaveItems(int itemId, int count) const { return GetItemCount(itemId) >= count; }
  bool HaveItems(const Resource& item) const { return HaveItems(item.id.value_or(0), item.count); }
  bool CanHaveMore(const ItemData& item) const { return CanHaveMore(item.id, 1); }
  bool CanHaveMore(int itemId, int count) const;
  bool CanHaveMore(const Resource& item) const { return CanHaveMore(item.id.value_or(0), item.count); }

  void AddItem(int itemId, int diff);  // or takes some away
  void AddItem(const Resource& item);
  void AddItems(const std::vector<Resource>& items);

  const ItemContainer* TryGetItem(int itemId) const;  // null if none is held
  std::vector<const ItemContainer*> Items() const;
  std::vector<const ItemContainer*> GetItemsBySource(ItemSource source) const;
  std::vector<const ItemContainer*> GetItemsByType(ItemType type) const;
  const ItemContainer* GetBoosterItem(BoostItemType type) const;
  bool HaveEnergyPack(const std::vector<AwardType>& types) const;

  void CheatSetItemCount(int itemId, int count);

 private:
  bool CanHaveMoreBlueprints(const ItemData& item, int count) const;
  template <class Test>
  std::vector<const ItemContainer*> ItemsWhere(Test test) const;

  std::map<int, ItemContainer> items;
  std::vector<int> order;  // as they came
};
