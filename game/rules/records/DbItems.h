/*
 * Describes the game's items with their kind, origin, prices and limits. DbItems holds the
 * repeated item entries, and each DbItem passes plain values, enums and nested resource lists to
 * the visitor. The enums at the top are paired with config strings by NamesOf overloads, which are
 * picked by the type of the argument; its value is ignored.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"
#include "game/rules/records/DbResource.h"

enum class ItemType { SimpleItem, BonusItem, ExteriorItem, CollectionItem, Blueprint, NeedToLearn, NeedToCraftItem, Booster, Unknown };
constexpr auto NamesOf(ItemType) {
  using enum ItemType;
  return Names<ItemType>({{"simple_item", SimpleItem},
                          {"bonus_item", BonusItem},
                          {"exterior_item", ExteriorItem},
                          {"collection_item", CollectionItem},
                          {"blueprint", Blueprint},
                          {"need_to_learn", NeedToLearn},
                          {"need_to_craft_item", NeedToCraftItem},
                          {"booster", Booster},
                          {"unknown", Unknown}});
}

enum class ItemSource {
  Ask,
  Craft,
  Drop,
  Buy,
  Other,
  None,
  Earn,
  Colledge,
  University,
  Ticket,
  BingoShop,
  BingoShopOffer,
  Orderboard,
  SeaOrderBoard,
  PromotionCraft,
  Unknown,
  FriendDrop,
  ExpeditionDrop
};
/* The strings, not the enumerators, are what the config uses, and they can differ in more than
   case: University goes with "univercity". Changing a string changes which data it matches. */
constexpr auto NamesOf(ItemSource) {
  using enum ItemSource;
  return Names<ItemSource>({{"ask", Ask},
                            {"craft", Craft},
                            {"drop", Drop},
                            {"buy", Buy},
                            {"other", Other},
                            {"none", None},
                            {"earn", Earn},
                            {"colledge", Colledge},
                            {"univercity", University},
                            {"ticket", Ticket},
                            {"bingoShop", BingoShop},
                            {"bingoShopOffer", BingoShopOffer},
                            {"orderboard", Orderboard},
                            {"seaOrderBoard", SeaOrderBoard},
                            {"promotionCraft", PromotionCraft},
                            {"unknown", Unknown},
                            {"friendDrop", FriendDrop},
                            {"expeditionDrop", ExpeditionDrop}});
}

enum class ItemGroupType { Goods };
constexpr auto NamesOf(ItemGroupType) {
  using enum ItemGroupType;
  return Names<ItemGroupType>({{"goods", Goods}});
}

enum class BoostItemType { Unknown, SkipQuest };
constexpr auto NamesOf(BoostItemType) {
  using enum BoostItemType;
  return Names<BoostItemType>({{"unknown", Unknown}, {"skip_quest", SkipQuest}});
}

struct DbItem {
  struct DbBoost {
    BoostItemType type = BoostItemType::Unknown;

    template <class Fields>
    void Describe(Fields& f) {
      f("type", type);
    }
  };

  int id = 0;
  bool hidden = false;
  /* Starts as SimpleItem, not as Unknown, which has a config name of its own; a type of Unknown
     has therefore been set after construction. */
  ItemType type = ItemType::SimpleItem;
  ItemSource source = ItemSource::Ask;
  std::optional<ItemGroupType> group;
  /* Starts at the largest 32-bit int, 2147483647, which works as no limit, since an int count
     cannot exceed it. Adding to it would overflow, so compare before adding. */
  int limit = INT32_MAX;
  /* An empty price differs from a price of 0: with no money set, value_or(0) would make the item
     look free. */
  std::optional<int> money;
  std::optional<int> cash;
  std::optional<int> sellingPrice;
  int itemScore = 0;
  std::optional<int> entityId;
  std::vector<DbResource> compensation;
  std::string model;
  std::string alias;
  std::vector<DbResource> bonusResources;
  std::optional<DbBoost> boost;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Attribute);
    f("hidden", hidden);
    f("type", type);
    f("source", source);
    f("item_group", group);
    f("limit", limit);
    f("money", money);
    f("cash", cash);
    f("sellingPrice", sellingPrice);
    f("itemScore", itemScore);
    f("entityId", entityId);
    /* Repeated under the item itself, while bonus wraps its entries in a list with resource
       elements. */
    f("compensation", compensation, Repeated);
    f("model", model);
    f("alias", alias);
    f("bonus", bonusResources, Items("resource"));
    f("boost", boost);
  }
};

struct DbItems {
  static constexpr ConfigFile configFile{"items.xml", "items"};

  std::vector<DbItem> items;

  template <class Fields>
  void Describe(Fields& f) {
    f("item", items, Repeated);
  }
};
