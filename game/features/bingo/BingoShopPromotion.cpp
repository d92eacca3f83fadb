/*
 * Runs a shop promotion: it reads offers and currencies from the settings, decides what is on
 * sale, takes payment and counts purchases. Counts live in maps by offer id and are saved as
 * promotion variables, from which the constructor restores them. While the promotion is started it
 * listens for bought chests and for entities being placed from the shop. When it ends, an entity
 * still in the player's hand is either bought for the warehouse or cancelled before the end is
 * sent to the server.
 */
#include "game/features/bingo/BingoShopPromotion.h"

#include "engine/base/DescribeJson.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/features/bingo/BingoTutorials.h"
#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/PromotionFactory.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/purchases/BillingController.h"
#include "game/features/rewards/ChestsManager.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/IconsManager.h"

using enum PromotionStatus;
using namespace PromotionUiPathsResolver;

namespace {

struct ChestRecord {
  int chestId = 0, count = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("chestId", chestId, Required);
    f("count", count, Required);
  }
};

// The type sits beside chestId and count in the same JSON object, hence the inheritance instead of
// a nested record.
struct ConditionRecord : ChestRecord {
  std::string type;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type, Required);
    ChestRecord::Describe(f);
  }
};

struct OfferRecord {
  int id = 0;
  std::string type, titleLocKey, imageName;
  std::optional<ConditionRecord> condition;
  std::vector<Resource> price, onBuyItems;
  std::optional<int> limit;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("type", type, Required);
    f("titleLocKey", titleLocKey);
    f("imageName", imageName);
    f("condition", condition);
    f("price", price);
    f("onBuyItems", onBuyItems);
    f("limit", limit);
  }

  // An unknown offer or condition type throws, so a mistake in the settings shows up while the
  // promotion is being built and not when the player buys.
  BingoShopOffer Offer() const {
    auto kind = TryValueNamed<OfferType>(type);
    if (!kind) throw std::runtime_error("Unknown offer type " + type);
    if (condition && condition->type != "chestBought") throw std::runtime_error("Unknown offer condition type " + condition->type);
    BingoShopOffer offer{.Id = id, .Type = *kind, .TitleLocKey = titleLocKey, .ImageName = imageName, .Limit = limit};
    if (condition) offer.ChestBought = {condition->chestId, condition->count};
    // Only entities and skins keep the price and awards of the record. An award offer takes both
    // from its action, and a chest offer finds its contents through the chest's own data.
    if (*kind == OfferType::Entity || *kind == OfferType::Skin) offer.Price = price, offer.OnBuyAwards = onBuyItems;
    return offer;
  }
};

struct CurrencyRecord {
  AwardType type{};
  std::optional<int> itemId;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type, Required);
    f("itemId", itemId);
  }
};

// One entry of a saved map. The field names are part of the saved format, so renaming them would
// break the reading of counts stored earlier.
struct BoughtCount {
  int Key = 0, Value = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("Key", Key, Required);
    f("Value", Value, Required);
  }
};

// These names are the keys of saved variables and have to stay as they are for old counts to be
// found.
const char* KeyOf(OfferType type) {
  switch (type) {
    case OfferType::Entity: return "boughtEntities";
    case OfferType::Chest: return BingoShopPromotion::BOUGHT_CHESTS_KEY;
    case OfferType::Award: return "boughtAwards";
    case OfferType::Skin: return "boughtSkins";
    default: throw std::logic_error("Unknown offer type " + std::string(NameOf(type)));
  }
}

}  // namespace

// Offers and resources have to be present; the other settings may be left out and then keep their
// defaults.
struct BingoShopPromotion::Settings {
  std::string headerKey, iconKey;
  bool hasEventBingo = true;
  std::vector<OfferRecord> offers;
  std::vector<ChestRecord> freeChests;
  std::vector<CurrencyRecord> resources;
  std::vector<TooltipPageData> tooltipPages;

  template <class Fields>
  void Describe(Fields& f) {
    f("headerKey", headerKey);
    f("iconKey", iconKey);
    f("hasEventBingo", hasEventBingo);
    f("offers", offers, Required);
    f("freeChests", freeChests);
    f("resources", resources, Required);
    f("tooltipPages", tooltipPages);
  }
};

BingoShopPromotion::BingoShopPromotion(PromotionType type, const PromotionSource& source, bool startsByItself)
    : Promotion(type, source, {.startsByItself = startsByItself, .hasOwnAwards = true}) {
  auto settings = source.Parameters<Settings>();
  HeaderKey = settings.headerKey, IconKey = settings.iconKey;
  HasEventBingo = settings.hasEventBingo;
  TooltipPagesData = settings.tooltipPages;
  for (auto& record : settings.offers) Offers.push_back(record.Offer());
  // If a chest is listed twice, the later count replaces the earlier one.
  for (auto& chest : settings.freeChests) FreeChest[chest.chestId] = chest.count;
  for (auto& [type, itemId] : settings.resources) Resources.emplace_back(type, itemId);
  for (auto kind : {OfferType::Chest, OfferType::Award, OfferType::Entity, OfferType::Skin}) {
    for (auto& count : Vars().GetVar<std::vector<BoughtCount>>(KeyOf(kind))) Bought(kind)[count.Key] += count.Value;
  }
  // Both flags are true until SetOpened saves false, so a promotion without saved variables counts
  // as never opened.
  BingoWindowFirstOpen = Vars().GetVar(IS_BINGO_WINDOW_OPENED_KEY, true);
  BingoShopWindowFirstOpen = Vars().GetVar(IS_BINGO_SHOP_WINDOW_OPENED_KEY, true);
}

// Null if there are no promotions at all or none of them fits, so callers have to check. The type
// is compared as well as the class, and a shop without bingo doesn't count.
BingoShopPromotion* BingoShopPromotion::OfBingo() {
  auto promotions = PromotionsController::Current();
  if (!promotions) return nullptr;
  return promotions->GetPromotion<BingoShopPromotion>([](const BingoShopPromotion& shop) {
    return shop.Type == PromotionType::bingoShop && shop.Status() == started && shop.HasEventBingo;
  });
}

std::string BingoShopPromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, TemplatesPrefix); }
std::string BingoShopPromotion::WindowTemplatePath() const { return GetMainWindowTemplatePath(Type, TemplatesPrefix); }
std::string BingoShopPromotion::GetWindowTemplatePath(const std::string& postfix) const {
  // The prefix appears twice in the path: it picks the directory and also begins the file name.
  return GetWindowsDirPath(Type, TemplatesPrefix) + TemplatesPrefix + postfix;
}

void BingoShopPromotion::FillBundles(BundleSet& bundleSet) const {
  Promotion::FillBundles(bundleSet);
  for (auto& offer : Offers) {
    if (offer.Type == OfferType::Chest) bundleSet.FillByAsset(IconsManager::GetChestIconImagePath(offer.ImageName));
    if (offer.Type == OfferType::Award) bundleSet.FillByAsset(GetContentResourcePath(Type, offer.ImageName));
    // Chests and award offers need just their picture. An entity also needs its own bundle and
    // those for the resources in its price and awards.
    if (offer.Type != OfferType::Entity) continue;
    bundleSet.FillByEntityId(offer.Id);
    bundleSet.FillByResources(offer.Price);
    bundleSet.FillByResources(offer.OnBuyAwards);
  }
}

std::map<int, int>& BingoShopPromotion::Bought(OfferType type) {
  if (type == OfferType::Entity) return boughtEntities;
  return type == OfferType::Chest ? boughtChests : boughtAwards;
}

int BingoShopPromotion::GetBoughtCount(OfferType type, int id) const {
  auto& counts = const_cast<BingoShopPromotion*>(this)->Bought(type);
  // A lookup with find, not with [], keeps a mere question from adding a zero entry that OnBought
  // would later save. That is also why the const_cast changes nothing.
  auto count = counts.find(id);
  return count == counts.end() ? 0 : count->second;
}

bool BingoShopPromotion::IsOnSale(const BingoShopOffer& offer) const {
  // With a limit of 3, an offer bought twice is still on sale and one bought three times isn't.
  // Without a limit this check is passed over.
  if (offer.Limit && GetBoughtCount(offer.Type, offer.Id) >= *offer.Limit) return false;
  if (offer.Type == OfferType::Award && !ActionsEventsController::Current()->CanUse(offer.Id)) return false;  // for today, or for ever
  // An offer with a condition opens up through chests: {chest 5, count 2} keeps it off sale until
  // chest 5 has been bought twice.
  return !offer.ChestBought || GetBoughtCount(OfferType::Chest, offer.ChestBought->ChestId) >= offer.ChestBought->Count;
}

// Gives the first offer of the type in the order of the settings, or null. With a wanted resource
// the offer must also bring it. The pointer leads into Offers and is good only as long as that
// vector isn't changed.
const BingoShopOffer* BingoShopPromotion::FindOffer(OfferType type, const std::optional<ResourceType>& wanted) const {
  auto isWanted = [&wanted](const Resource& award) { return award.Kind() == wanted; };
  auto brings = [&](const BingoShopOffer& offer) {
    if (type == OfferType::Award) {
      // Action or chest data that can't be found means the offer doesn't match, and the search
      // goes on.
      auto* action = DataBaseController::Instance().GetActionData(offer.Id);
      return action && std::ranges::any_of(action->awards, isWanted);
    }
    if (type != OfferType::Chest) return std::ranges::any_of(offer.OnBuyAwards, isWanted);
    auto* chest = ChestsManager::Current()->GetChestData(offer.Id);
    // Reading *wanted is sound here, because find_if calls this lambda only when a resource was
    // asked for.
    return chest && std::ranges::count(chest->AvailableAwards, *wanted, &ResourceRate::resourceType) > 0;
  };
  auto offer = std::ranges::find_if(Offers, [&](auto& one) { return one.Type == type && (!wanted || brings(one)); });
  return offer == Offers.end() ? nullptr : &*offer;
}

// The server keeps nothing for a promotion that is over.
void BingoShopPromotion::OnBought(OfferType type, int id) {
  // The count in memory rises even after the end; only the saving is left out then. The whole list
  // of the type is written each time: if offer 7 stood at 2, the new list has 7 at 3 beside the
  // unchanged entries.
  ++Bought(type)[id];
  if (PromotionStatusExt::IsOver(Status())) return;
  std::vector<BoughtCount> counts;
  for (auto& [key, value] : Bought(type)) counts.push_back({key, value});
  SaveVar(KeyOf(type), WriteJson(counts));
}

void BingoShopPromotion::OnChestBought(int chestId) {
  // The event reports chests by id, and chests that this shop doesn't offer must not enter its
  // counts.
  bool isMine = std::ranges::any_of(Offers, [chestId](auto& offer) { return offer.Type == OfferType::Chest && offer.Id == chestId; });
  if (isMine) OnBought(OfferType::Chest, chestId);
}

void BingoShopPromotion::SetOpened(bool& flag, const char* key) {
  // The member changes along with the saved variable, so checks in this session see it at once.
  flag = false;
  SaveVar(key, false);
}

bool BingoShopPromotion::HasEntityOffer(int entityId) const {
  return std::ranges::any_of(Offers, [entityId](auto& offer) { return offer.Type == OfferType::Entity && offer.Id == entityId; });
}

bool BingoShopPromotion::HaveCurrencyTutorial(const std::vector<int>& itemIds) const {
  // Each item must come from the bingo shop and be one of this promotion's currencies. A single
  // item that is unknown or from elsewhere is enough for false.
  return std::ranges::all_of(itemIds, [this](int id) {
    auto* item = DataBaseController::Instance().GetItemData(id);
    return item && item->source == ItemSource::BingoShop && std::ranges::count(Resources, ItemResourceType(id));
  });
}

std::shared_ptr<BaseTutorial> BingoShopPromotion::GetCurrencyTutorial(int itemId) {
  return std::make_shared<BingoShopTooltipTutorial>(*this, itemId);
}

PayData BingoShopPromotion::Terms() const {
  // The captured pointer keeps the promotion alive for as long as the payment holds the terms.
  // Once the promotion is over, isWanted answers false.
  return {.purpose = PaymentPurpose::Shop, .isWanted = [self = shared_from_this()] { return !PromotionStatusExt::IsOver(self->Status()); }};
}

// An action with a store product goes through billing, any other is paid from the player's
// resources. Either way onResult gets the awards, or an empty list if the purchase didn't succeed.
void BingoShopPromotion::BuyAward(const ActionData& action, OnAwards onResult) {
  auto self = std::static_pointer_cast<BingoShopPromotion>(shared_from_this());
  if (!action.IAP().empty()) {
    // The routine runs on the profile controller, so it doesn't depend on the window from which
    // the purchase was made.
    ProfileController::Instance()->Start(AwaitPurchase(self, action.id, action.IAP(), std::move(onResult)));
    return;
  }
  auto onPaid = [self, id = action.id, onResult](PayResult paid) {
    if (paid != PayResult::Success) return onResult({});
    // Marks the action as used; IsOnSale asks the same controller whether it can be used again.
    ActionsEventsController::Current()->Use(id);
    NetworkController::Instance()->Request().GetAward(id, self->Id, false, NetworkRequest::OnAwards::OfValues(onResult));
    self->OnBought(OfferType::Award, id);
    NetworkController::Instance()->SendCurrentBatch();  // the player waits for it
  };
  Player::Currencies().TryToUseResources(action.needResources, Callback<PayResult>::OfValues(onPaid), Terms());
}

// The parameters are taken by value because the routine goes on after its caller has returned. The
// shared pointer keeps the shop alive during the wait for the store.
Routine BingoShopPromotion::AwaitPurchase(std::shared_ptr<BingoShopPromotion> shop, int actionId, std::string product, OnAwards onResult) {
  auto result = BillingController::Instance().InitiatePurchase(product, false);
  PurchaseResult bought = co_await result;
  if (bought.Status != PurchaseStatus::Success) co_return onResult({});
  // The promotion may have ended during the wait. The purchase still counts in memory then, and
  // OnBought skips the saving.
  shop->OnBought(OfferType::Award, actionId);
  onResult(bought.Resources);
}

void BingoShopPromotion::BuySkin(const BingoShopOffer& offer, Callback<> onBought) {
  // Only the ids are captured, so neither the offer nor the promotion has to outlive the payment.
  // If payment fails, onBought isn't called.
  auto onPaid = [skin = offer.Id, shop = Id, onBought](PayResult paid) {
    if (paid != PayResult::Success) return;
    Send<BuySkinRequest>(skin, shop);
    onBought();
  };
  Player::Currencies().TryToUseResources(offer.Price, Callback<PayResult>::OfValues(onPaid), Terms());
}

void BingoShopPromotion::OnStarted(bool firstStart) {
  // Free chests come with the first start only; a later start of the same promotion must not hand
  // them out again.
  if (firstStart) ChestsManager::Current()->AddFree(FreeChest);
}

// Listens from the start until the promotion is over. Changes to other states leave the
// subscriptions as they are.
void BingoShopPromotion::SetState(PromotionStatus to, bool) {
  if (to == started) {
    chestsBought = ChestsManager::Current()->OnChestBought.On(this, &BingoShopPromotion::OnChestBought);
    auto& places = *MapController::Instance()->Map->EntityPlaceManager;
    placements = places.OnPlaceEntityFromShop.On(this, &BingoShopPromotion::FollowPlacing);
  } else if (PromotionStatusExt::IsOver(to)) {
    chestsBought.End();
    placements.End();
  }
}

void BingoShopPromotion::FollowPlacing(const Ref<EntityBehaviour>& behaviour, EntityPlaceShopOfferType type) {
  if (type != EntityPlaceShopOfferType::BingoShop) return;
  placingEntity = behaviour->Entity;
  auto offer = MapController::Instance()->Map->EntityPlaceManager->shopOffer;
  // A placement with the same offer as the one just completed is one that came by itself. After
  // offer A has been placed, placed is A; if the next placement is again for A, isAnother is true.
  // The exchange clears placed, so after a cancelled placement the next A counts as asked for.
  isAnother = offer == std::exchange(placed, nullptr);
  placingEnds =
      placingEntity->IsometricData->OnMoveActionFinish.On(this, [this, offer](bool done, MoveEntityAction, const Ref<EntityBehaviour>&) {
        if (done) placed = offer;
        placingEntity = nullptr;
        // Comes last, because it ends the very subscription whose handler is running.
        placingEnds.End();
      });
}

void BingoShopPromotion::SendStateToServer(PromotionStatus to) {
  // The purchase of what is being placed has to be started before the server is told that the
  // promotion is over.
  if (PromotionStatusExt::IsOver(to)) SettlePlacing();
  Promotion::SendStateToServer(to);
}

// What the player holds at the last moment goes to the warehouse, if he can pay for it. Another one that came by itself after the first
// was never asked for.
void BingoShopPromotion::SettlePlacing() {
  if (!placingEntity) return;
  auto& places = *MapController::Instance()->Map->EntityPlaceManager;
  auto& place = *placingEntity->IsometricData;
  auto* price = places.CurrentPrice();
  // Cancels when there is no price, when this is a repeat that came by itself, when the entity
  // allows continuous placing, or when the player can't afford it. Only past this line is payment
  // tried.
  if (!price || isAnother || place.CanUseContiniousPlacing() || !Player::Currencies().HaveResources(*price)) return place.CancelAction();
  place.AllowWindows = true;  // a question about the price doesn't take it out of his hand
  // The entity may vanish or be put down while the payment is pending, so both are checked each
  // time this is called.
  auto isHeld = [entity = placingEntity] { return entity && entity->IsometricData->Action == MoveEntityAction::Placing; };
  // Terms isn't used here: its isWanted turns false once the promotion is over, and this payment
  // happens just at that point. It stays wanted for as long as the entity is held.
  PayData payment;
  payment.purpose = PaymentPurpose::Shop;
  payment.isWanted = isHeld;
  // Captures the entity and the places but not the promotion, whose placingEntity may have been
  // cleared by the time the answer comes.
  auto onPaid = [isHeld, entity = placingEntity, places = Ref(&places)](PayResult paid) {
    // If the player has let go of the entity in the meantime, there is nothing left to store or to
    // cancel.
    if (!isHeld() || !places) return;
    entity->IsometricData->AllowWindows = false;
    if (paid == PayResult::Success) places->StoreWhatIsBought();
    else entity->IsometricData->CancelAction();
  };
  Player::Currencies().TryToUseResources(*price, Callback<PayResult>::OfValues(onPaid), payment);
}

// The promotion is told of the purchase as the request goes out, without waiting for the response.
// The request carries the promotion's id, and the callback is passed on to it.
void EntityPlaceBingoShopOffer::Buy(const Entity& entity, BuyEntityRequest::OnResponse callback) {
  promotion->OnEntityBought(entity.Data->id);
  Send<BuyEntityRequest>(entity, std::move(callback), promotion->Id);
}

// Ties each of the two promotion types to the class that is made for it.
static const PromotionFactory::Kind kinds[] = {
    {PromotionType::bingoShop, PromotionFactory::Make<BingoShopPromotion>},
    {PromotionType::shop, PromotionFactory::Make<ShopPromotion>},
};
