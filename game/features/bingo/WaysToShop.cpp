#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/features/bingo/BingoTutorials.h"
#include "game/features/rewards/ChestsManager.h"
#include "game/features/tutorials/scripts/LaterWays.h"

// What only the shop beside the bingo has.

namespace {

using Script = std::shared_ptr<BaseTutorial>;

template <class List>
bool Brings(const List& awards, int itemId) {
  return std::ranges::any_of(awards, [itemId](const Resource& award) { return award.Kind() == ItemResourceType(itemId); });
}

// Null if the shop is closed, or has no such offer.
Script WayToOffer(OfferType type, const std::function<bool(const BingoShopOffer&)>& isWanted) {
  auto promotions = PromotionsController::Current();
  auto* shop = promotions ? promotions->GetActivePromotionInCurrentLocation<BingoShopPromotion>() : nullptr;
  if (!shop) return nullptr;
  auto offer = std::ranges::find_if(shop->Offers, [&](auto& one) { return one.Type == type && isWanted(one); });
  return offer == shop->Offers.end() ? nullptr : std::make_shared<BingoShopOfferTutorial>(*shop, type, offer->Id);
}

Script WayToEntity(const OfferedEntity& wanted) {
  return WayToOffer(OfferType::Entity, [&](auto& offer) { return offer.Id == wanted.data.id; });
}

Script WayToItem(const SourceOfItem& wanted) {
  int id = wanted.item.id;
  if (wanted.item.source == ItemSource::BingoShop)
    return WayToOffer(OfferType::Entity, [id](auto& offer) { return Brings(offer.OnBuyAwards, id); });
  if (wanted.item.source != ItemSource::BingoShopOffer) return nullptr;
  return WayToOffer(OfferType::Award,
                    [id](auto& offer) { return Brings(DataBaseController::Instance().GetNonNullActionData(offer.Id).awards, id); });
}

Script WayToChest(const AwardedBy& wanted) {
  return WayToOffer(OfferType::Chest, [&](auto& offer) {
    auto* chest = ChestsManager::Current()->GetChestData(offer.Id);
    return chest && std::ranges::count(chest->AvailableAwards, wanted.resource, &ResourceRate::resourceType) > 0;
  });
}

}  // namespace

static const LaterWay<OfferedEntity> entities(&WayToEntity);
static const LaterWay<SourceOfItem> items(&WayToItem);
static const LaterWay<AwardedBy> chests(&WayToChest);
