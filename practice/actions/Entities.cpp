/*
 * Buys things for the map, clears them away and moves them. Buying goes from the right to buy,
 * through the free place and the price, to Place and the gifts that come with it; an offer of a
 * promotion may bring its own price and gifts. SaveEntity overwrites a placed entry with the one
 * from the call, after filling in what the call doesn't carry.
 */
#include "practice/actions/Actions.h"

namespace practice {

namespace {

struct BuyEntity {
  PlacedEntity entity;
  bool enable = true;
  std::optional<int> promotionId;

  template <class Fields>
  void Describe(Fields& f) {
    f("entityId", entity.entityId, Required);
    f("sceneId", entity.sceneId, Required);
    f("x", entity.x, Required);
    f("y", entity.y, Required);
    f("dir", entity.dir, Required);
    f("stored", entity.stored, Required);
    f("enable", enable, Required);
    f("location", entity.location, Required);
    f("promotion_id", promotionId);
  }

  Json::Object Do(Books& books) {
    auto& record = books.tables.Entity(entity.entityId);
    if (promotionId) return BuyOffer(books, record);
    bool isUnlocked = std::ranges::find(books.player.unlocks, record.id) != books.player.unlocks.end();
    // Who has unlocked it needs no level, and a record without a level asks for 0.
    if (!isUnlocked) books.CheckLevel(record.level.value_or(0));
    // Comes before the payment, so that a place already taken costs nothing.
    books.CheckFree(entity);
    books.Pay(record.priceResources);
    books.Place(entity);
    if (record.onBuyItemsResources.empty()) return {};
    return books.Award(record.onBuyItemsResources);
  }

  // For that nobody has to have reached a level.
  Json::Object BuyOffer(Books& books, const DbEntity& record) const {
    auto offer = TakeOffer(books, *promotionId, "entity", record.id);
    books.CheckFree(entity);
    // A price in the offer replaces that of the record; it isn't added to it. The gifts below
    // follow the same rule.
    if (offer.price.empty()) books.Pay(record.priceResources);
    for (auto& price : offer.price) books.Pay(price);
    books.Place(entity);
    if (!offer.onBuyItems.empty()) return books.Award(offer.onBuyItems);
    return record.onBuyItemsResources.empty() ? Json::Object() : books.Award(record.onBuyItemsResources);
  }
};

// Clears an obstacle, for its price, or takes back decor whose time is over.
struct SellEntity {
  int sceneId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
  }

  Json::Object Do(Books& books) {
    // The number is copied and the record lies in the tables, so both can still be used after
    // Remove.
    int id = books.Entity(sceneId).entityId;
    if (!books.tables.IsDecor(id)) throw Refusal("buildings aren't sold");
    auto& decor = books.tables.Entity(id);
    books.Pay(decor.destroyPrice);
    books.Remove(sceneId);
    return books.Award(decor.destroyBonus);
  }
};

// Where a thing stands now, or that it lies in the warehouse.
struct SaveEntity {
  PlacedEntity entity;

  template <class Fields>
  void Describe(Fields& f) {
    f("x", entity.x, Required);
    f("y", entity.y, Required);
    f("stored", entity.stored, Required);
    f("dir", entity.dir, Required);
    f("entityId", entity.entityId, Required);
    f("location", entity.location, Required);
    f("sceneId", entity.sceneId, Required);
  }

  void Do(Books& books) {
    auto& placed = books.Entity(entity.sceneId);
    if (placed.entityId != entity.entityId) throw Refusal("another thing has that number");
    // The call carries neither of these two. Without the copies, moving a workshop would lose its
    // bought slots, and moving a ghost its state.
    entity.productionSlotsCount = placed.productionSlotsCount;
    entity.adInfo = placed.adInfo;
    books.CheckFree(entity);
    // Must come before the assignment, while placed still holds the old state. If a house gives
    // room for 20 where it stands and 0 in the warehouse, storing it takes 20 away.
    books.player.info.maxPopulation += books.RoomIn(entity) - books.RoomIn(placed);
    placed = entity;
  }
};

}  // namespace

static const Joins entities({.methods = [](Methods& methods) {
  methods.Add<BuyEntity>("Entity\\BuyEntity");
  methods.Add<SellEntity>("Entity\\SellEntity");
  methods.Add<SaveEntity>("Entity\\SaveEntity");
}});

}  // namespace practice
