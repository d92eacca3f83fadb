/*
 * Finds the lesson that leads to something sold in the shop beside the bingo. Each function takes
 * one kind of wish, looks for a matching offer in the open shop, and returns null if the shop is
 * closed or has none. The static objects at the end register the functions by the type of the
 * wish.
 */
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/features/bingo/BingoTutorials.h"
#include "game/features/tutorials/scripts/LaterWays.h"

// What only the shop beside the bingo has.

namespace {

using Script = std::shared_ptr<BaseTutorial>;

// Null if it is closed.
BingoShopPromotion* OpenShop() {
  auto promotions = PromotionsController::Current();
  return promotions ? promotions->GetActivePromotionInCurrentLocation<BingoShopPromotion>() : nullptr;
}

Script WayToOffer(OfferType type, const ResourceType& wanted) {
  auto* shop = OpenShop();
  auto* offer = shop ? shop->FindOffer(type, wanted) : nullptr;
  return offer ? std::make_shared<BingoShopOfferTutorial>(*shop, type, offer->Id) : nullptr;
}

Script WayToEntity(const OfferedEntity& wanted) {
  auto* shop = OpenShop();
  bool isSold = shop && shop->HasEntityOffer(wanted.data.id);
  return isSold ? std::make_shared<BingoShopOfferTutorial>(*shop, OfferType::Entity, wanted.data.id) : nullptr;
}

Script WayToItem(const SourceOfItem& wanted) {
  auto item = ItemResourceType(wanted.item.id);
  // The source decides the kind of offer: BingoShop items are looked for among the Entity offers,
  // BingoShopOffer items among the Award ones, and any other source gives null.
  if (wanted.item.source == ItemSource::BingoShop) return WayToOffer(OfferType::Entity, item);
  return wanted.item.source == ItemSource::BingoShopOffer ? WayToOffer(OfferType::Award, item) : nullptr;
}

Script WayToChest(const AwardedBy& wanted) { return WayToOffer(OfferType::Chest, wanted.resource); }

}  // namespace

static const LaterWay<OfferedEntity> entities(&WayToEntity);
static const LaterWay<SourceOfItem> items(&WayToItem);
static const LaterWay<AwardedBy> chests(&WayToChest);
