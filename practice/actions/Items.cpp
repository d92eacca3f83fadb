/*
 * Sells items, uses them, and keeps the lists of what the player needs. PayForItem takes the price
 * and Use gives an item's bonuses; BuyItemAndUse joins the two without the item passing through
 * the inventory. The lists that SaveNeedItems stores are what the `needs` function below answers
 * from.
 */
#include "practice/actions/Actions.h"

namespace practice {

namespace {

void PayForItem(Books& books, int id) {
  auto& item = books.tables.Item(id);
  // Cash goes first: an item with both prices costs cash, and its price in money is not looked at.
  if (item.cash) books.Pay({AwardType::cash, *item.cash});
  else if (item.money) books.Pay({AwardType::money, *item.money});
  else throw Refusal("it is not for sale");
}

void Use(Books& books, int id) {
  auto bonuses = Resource::CreateAll(books.tables.Item(id).bonusResources);
  if (bonuses.empty()) throw Refusal("nothing would come of it");
  for (auto& bonus : bonuses) books.Give(bonus);
}

struct BuyItems {
  std::vector<int> itemIds;

  template <class Fields>
  void Describe(Fields& f) {
    f("itemIds", itemIds, Required);
  }

  void Do(Books& books) {
    // Paid and given one by one, so an id that is listed twice is bought twice.
    for (int id : itemIds) {
      PayForItem(books, id);
      books.Give(ItemResource(id, 1));
    }
  }
};

struct BuyItemAndUse {
  int itemId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("itemId", itemId, Required);
  }

  void Do(Books& books) {
    PayForItem(books, itemId);
    Use(books, itemId);
  }
};

// An item is used up, or becomes the thing on the map that it stands for.
struct UseItem {
  int itemId = 0;
  // Kept apart from the entity because its absence has a meaning: the item is then used up for its
  // bonuses and not placed.
  std::optional<int> sceneId;
  PlacedEntity entity;

  template <class Fields>
  void Describe(Fields& f) {
    f("x", entity.x);
    f("y", entity.y);
    f("itemId", itemId, Required);
    f("sceneId", sceneId);
    f("entityId", entity.entityId);
    f("location", entity.location);
    f("dir", entity.dir);
  }

  void Do(Books& books) {
    // The price is the item itself, one piece of it, whichever way it is used.
    books.Pay(ItemResource(itemId, 1));
    if (!sceneId) return Use(books, itemId);
    if (books.tables.Item(itemId).entityId != entity.entityId) throw Refusal("the item stands for something else");
    // The entity must be complete, with its sceneId, before it is checked and placed.
    entity.sceneId = *sceneId;
    books.CheckFree(entity);
    books.Place(entity);
  }
};

struct SaveNeedItems {
  std::string category;
  Numbered<int> items;

  template <class Fields>
  void Describe(Fields& f) {
    f("category", category, Required);
    f("items", items, Required);
  }

  void Do(Books& books) {
    // The new list replaces the old one as a whole; what it leaves out is no longer needed.
    if (category == "quest") books.player.needsOfQuests = items;
    else if (category == "entity") books.player.needsOfBuildings = items;
    else throw Refusal("only quests and buildings need items", Refusal::wrongData);
  }
};

}  // namespace

static const Joins items({
    .methods =
        [](Methods& methods) {
          methods.Add<BuyItems>("BuyItems");
          methods.Add<BuyItemAndUse>("BuyItemAndUse");
          methods.Add<UseItem>("UseItem");
          methods.Add<SaveNeedItems>("SaveNeedItems");
        },
    .needs =
        [](const Books& books, int itemId) {
          auto wanted = [itemId](const Numbered<int>& all) { return all.contains(itemId) ? all.at(itemId) : 0; };
          // The greater need, not the sum: 3 for quests and 5 for buildings make 5.
          return std::max(wanted(books.player.needsOfQuests), wanted(books.player.needsOfBuildings));
        },
});

}  // namespace practice
