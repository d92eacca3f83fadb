#pragma once
#include "engine/base/JsonMembers.h"
#include "practice/Books.h"
#include "practice/Feature.h"
#include "practice/Methods.h"

namespace practice {

// What a house has earned, with so many percent more for the decor around it, or a factory has made.
Json::Object Collect(Books& books, int sceneId, int bonus);

// For a task that the player doesn't want to do. Brimbucks pay for what is missing of an item, at so much each, a booster for everything.
void PaySkip(Books& books, int cash, std::optional<int> boosterId, const std::optional<Resource>& wanted, std::optional<double> unitCost);

// If the player has chosen the one that his account leads to.
void MoveToOtherCity(Books& books);

// Each award action may be had only so often; one without limits is the server's own. What was paid for in the store counts, and is
// never refused.
void CountAward(Books& books, const DbAction& action, bool isPaidFor);

// What a call about one of the player's promotions carries.
struct AboutPromotion {
  int promotionId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("promotion_id", promotionId, Required);
  }

  const Json::Object& Record(const Books& books) const;  // refuses one that the tables don't know
};

// A thing that a promotion sells at a price of its own, and only so often.
struct ShopOffer {
  std::string type;  // "entity" or "skin"
  int id = 0;
  std::vector<Resource> price, onBuyItems;
  std::optional<int> limit;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type);
    f("id", id);
    f("price", price);
    f("onBuyItems", onBuyItems);
    f("limit", limit);
  }
};
// Counts it. Refuses what isn't for sale there, or no longer.
ShopOffer TakeOffer(Books& books, int promotion, const std::string& type, int id);

void GiveSkin(Books& books, const DbSkin& skin, int count);  // the first one opens its building, too

// What a finished building or quest brings for the stickerbook, and how many points stand there.
std::vector<int> StickersForBuilding(Books& books, int entityId);
void GiveStickersOfQuest(Books& books, int questId);
int& PointsOfAlbum(Books& books);

// Whether the player can see one of them. Some recipes and some loot come only then.
bool IsAnyActive(const Books& books, const std::vector<int>& promotions);
// How much of its price in gems the player has to pay for land: all of it, but for a sale.
float LandPriceShare(const Books& books);

}  // namespace practice
