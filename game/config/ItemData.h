#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/rules/Resource.h"
#include "game/rules/records/DbItems.h"

struct BoosterItemData {
  BoostItemType type = BoostItemType::Unknown;
};

struct ItemData {
  int id = 0;
  bool hidden = false;
  ItemType type = ItemType::SimpleItem;
  ItemSource source = ItemSource::Ask;
  std::optional<ItemGroupType> group;
  int limit = 0;  // how many the player can hold
  std::string model;
  int itemScore = 0;
  std::optional<Resource> price;  // coins or cash
  int cashPrice = 0;
  std::optional<Resource> sellingPrice;
  std::optional<int> entityId;           // the building or decor that an exterior item stands for
  std::optional<int> blueprintEntityId;  // the one that a blueprint belongs to
  std::vector<Resource> bonus;
  std::optional<BoosterItemData> boosterData;
  bool hasCompensation = false;

  ItemData() = default;
  explicit ItemData(const DbItem& record);
};
