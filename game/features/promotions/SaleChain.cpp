/*
 * Turns the settings of a sale chain into offers, sells them, and ends the promotion when the last
 * one is gone. Each OfferData owns a buy action, whose state runs from Buying through Bought to
 * Idle; on Bought the offer checks its limit and may close itself. NoOffersLeftTrigger listens to
 * the offers and finishes the promotion, which owns them all. A purchase can therefore destroy the
 * very objects that are carrying it out, so the code below works with Refs and copies wherever it
 * waits or notifies.
 */
#include "game/features/promotions/SaleChain.h"

#include "engine/base/DescribeJson.h"
#include "engine/base/Retire.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/BundleSet.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/PromotionFactory.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"

using enum PromotionStatus;
using namespace PromotionUiPathsResolver;

namespace {

// What falls on the map would wait for the last window, which may wait for exactly this.
void Give(const std::vector<Resource>& awards, ShowAwardType show) {
  if (show == ShowAwardType::drop) AwardController::GiveInReach(awards);
  else AwardController::GiveAwards(awards, show);
}

// The window of the offer has closed by then.
Routine GiveWhatIsBought(RequestResult<PurchaseResult> result, ShowAwardType show) {
  // Only this coroutine's own copies are used after the wait, so no buy action has to live that
  // long. A purchase that fails gives nothing.
  PurchaseResult bought = co_await result;
  if (bought.Status == PurchaseStatus::Success) Give(bought.Resources, show);
}

int CashIn(const std::vector<Resource>& resources) {
  int sum = 0;
  // Other resources count as zero, so a mixed list yields just its cash part.
  for (auto& resource : resources) sum += resource.type == AwardType::cash ? resource.count : 0;
  return sum;
}

// What the offered buildings cost in the shop, or else what the old action says.
std::optional<int> OldPriceOf(const ActionData& action, const ActionData* old) {
  int sum = 0;
  for (auto& offered : EntityResource::GetEntitiesFrom(action.awards)) {
    auto* shop = offered.entityData && offered.entityData->shopData ? &*offered.entityData->shopData : nullptr;
    // A building whose price has several parts is passed over, as one number couldn't express it.
    // Two buildings at 50 cash and one at 30 make 2 * 50 + 30 = 130.
    if (shop && shop->price.size() == 1) sum += CashIn(shop->price) * offered.count;
  }
  // The old action is asked only if the shop gave nothing; the two sums are never added up.
  if (sum == 0 && old) sum = CashIn(old->needResources);
  if (sum > 0) return sum;
  Report::Error(fmt::format("old price can't be got or zero for actionId {}", action.id));
  return {};
}

}  // namespace

InAppBuy::InAppBuy(std::string productId, std::string oldProductId, ShowAwardType show)
    : InAppProductId(std::move(productId)), OriginalInAppProductId(std::move(oldProductId)), showAwardType(show) {
  auto& billing = BillingController::Instance();
  // The same product may already be on its way when this object is made, and the stream below
  // might not repeat that.
  if (billing.IsUnderWay(InAppProductId)) state.Next(BuyState::Buying);
  billing.BuyingState().On(this, [this, &billing](const BuyData& buying) {
    // Billing can fall back to Idle while the product is paid for but not yet handed over. Passing
    // that on would make Execute accept a second purchase, so the state stays as it was.
    bool isUnconfirmed = buying.State == BuyState::Idle && billing.IsPaidFor(InAppProductId);
    if (buying.ProductId == InAppProductId && !isUnconfirmed) state.Next(buying.State);
  });
}

void InAppBuy::Execute() {
  if (state.Value() != BuyState::Idle) return;
  bool isDefault = showAwardType == ShowAwardType::window;
  auto result = BillingController::Instance().InitiatePurchase(InAppProductId, isDefault);
  // With the default window type no coroutine is started here; the flag passed to billing tells it
  // which case this is.
  if (!isDefault) ProfileController::Instance()->Start(GiveWhatIsBought(result, showAwardType));
}

void BrimbacksBuy::Execute() {
  if (state.Value() != BuyState::Idle) return;
  // Set before the coroutine starts, so that a second click finds the state changed and returns
  // above.
  state.Next(BuyState::Buying);
  ProfileController::Instance()->Start(Buy(this));
}

// Static and with a Ref, because the action may be destroyed while the coroutine waits for the
// payment. After each wait self has to be tested before use.
Routine BrimbacksBuy::Buy(Ref<BrimbacksBuy> self) {
  Resource price(AwardType::cash, self->OfferValue);
  PayData terms{.purpose = PaymentPurpose::Shop, .isWanted = [self] { return bool(self); }, .what = self->titleKey};
  auto* promotion = PromotionsController::Current()->GetPromotionById(self->promotionId);
  // A change of the promotion's status can cancel a payment that is still pending.
  if (promotion) terms.cancelObservable = StreamOf(promotion, &Promotion::OnStatusChanged);
  auto payment = Player::Currencies().TryToUseResources(price, terms);
  PayResult paid = co_await payment;
  if (!self) co_return;
  // Back to Idle, or Execute would refuse each later attempt.
  if (paid != PayResult::Success) co_return self->state.Next(BuyState::Idle);
  // Has to come before Bought is announced: OfferData then asks CanUse, and this use must already
  // be counted.
  ActionsEventsController::Current()->Use(self->awardActionId);
  // The award type is copied into the callback, since self may be gone when the answer comes. The
  // awards are handed out all the same, just without any change of state.
  auto onAnswer = NetworkRequest::OnAwards::OfValues([self, show = self->showAwardType](const std::vector<Resource>& awards) {
    if (self) self->OnAwards(awards);
    else Give(awards, show);
  });
  NetworkController::Instance()->Request().GetAward(self->awardActionId, self->promotionId, false, std::move(onAnswer));
  NetworkController::Instance()->SendCurrentBatch();  // the player waits for it
}

// With the last offer the promotion ends, and this with it.
void BrimbacksBuy::OnAwards(const std::vector<Resource>& awards) {
  auto show = showAwardType;
  Ref<BrimbacksBuy> self(this);
  // Announcing Bought may end the promotion and delete this object. From here on only locals are
  // touched: the copied subject, the award type and the Ref that tells whether Idle still has to
  // follow.
  auto kept = state;
  kept.Next(BuyState::Bought);
  if (self) kept.Next(BuyState::Idle);
  Give(awards, show);
}

OfferData::OfferData(const ActionData& action, std::vector<Resource> oldAwards, OfferLook look, std::unique_ptr<IBuyAction> buy)
    : TitleLocKey(look.titleKey),
      ImageTemplateName(look.picture),
      Awards(action.awards),
      OldAwards(std::move(oldAwards)),
      BuyAction(std::move(buy)),
      cornerSignKey(look.cornerSignKey),
      cornerSignKeyNumber(look.cornerSignNumber),
      buyLimitReached(!ActionsEventsController::Current()->CanUse(action.id)) {
  BuyAction->State().On(this, [this, id = action.id, isMulti = look.isMultiPurchases](BuyState now) {
    // An offer for a single purchase closes with its first Bought, whatever the action's limit.
    // With multiple purchases it closes only once CanUse says no: if three uses are allowed, the
    // third one closes it.
    bool isLast = now == BuyState::Bought && !(isMulti && ActionsEventsController::Current()->CanUse(id));
    if (isLast && !buyLimitReached.Value()) buyLimitReached.Next(true);
  });
  // Without items HasRoom is true whatever the player owns, so there is nothing to listen to.
  if (!std::ranges::any_of(Awards, &Resource::IsItem)) return;
  Player::Held().OnItemCountChanged.On(this, [this](int, int, int) { roomChanged.Next({}); });
  Player::City().OnEntityAdd.On(this, [this](const Ref<Entity>&) { roomChanged.Next({}); });
}

bool OfferData::HasRoom() const {
  return std::ranges::all_of(Awards, [](auto& award) {
    if (!award.IsItem()) return true;
    auto entity = EntityResource::From(award);
    // An item must pass the limit on what is held and, if it is a building with known data, the
    // limit on what the city may contain.
    return Player::Held().CanHaveMore(award) && (!entity || !entity->entityData || Player::City().CanBuildMore(*entity->entityData));
  });
}

Stream<Unit> OfferData::ObserveUnavailable() const {
  auto isGone = [self = Ref<const OfferData>(this)](const Unit&) { return self && !self->IsAvailable(); };
  // The limit's subject repeats its current value to a new listener, so an offer that is gone
  // already is reported at once. First makes each offer speak a single time, which the counting in
  // ObserveNoOffersLeft relies on.
  return roomChanged.Merge(buyLimitReached.SelectUnit()).Where(isGone).First();
}

std::string OfferData::GetDiscountText() const {
  if (cornerSignKey.empty()) return "";
  return cornerSignKeyNumber ? Localization::LocEx(cornerSignKey, *cornerSignKeyNumber) : Localization::Loc(cornerSignKey);
}

Stream<Unit> ObserveNoOffersLeft(const std::vector<const OfferData*>& offers) {
  if (offers.empty()) return Stream<Unit>::From({Unit{}});
  auto all = offers.front()->ObserveUnavailable();
  for (size_t i = 1; i < offers.size(); ++i) all = all.Merge(offers[i]->ObserveUnavailable());
  // Each offer sends one event, so the last of them is the one that matters. With three offers two
  // events are skipped and the third passes; with a single offer none is skipped.
  return all.Skip(int(offers.size()) - 1);
}

void NoOffersLeftTrigger::StartTracking() {
  std::vector<const OfferData*> all;
  for (auto& offer : offers) all.push_back(offer.get());
  // A new Hearer replaces the former one and its subscription with it, so starting twice doesn't
  // trigger twice.
  ObserveNoOffersLeft(all).On(&hearing.emplace(), [this] { Trigger(); });
}

struct SaleChainPromotion::OfferRecord {
  std::optional<int> actionId, oldActionId, cornerSignDiscount;
  std::string imagePrefabName, cornerSignKey, titleLocKey;
  bool showOldPrice = false, multiPurchases = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("actionId", actionId);
    f("oldActionId", oldActionId);
    f("imagePrefabName", imagePrefabName);
    f("showOldPrice", showOldPrice);
    f("cornerSignKey", cornerSignKey);
    f("cornerSignDiscount", cornerSignDiscount);
    f("titleLocKey", titleLocKey);
    f("multiPurchases", multiPurchases);
  }
};

struct SaleChainPromotion::Settings {
  std::string headerKey, iconKey, iconPrefabPrefix;
  std::vector<OfferRecord> awards;

  template <class Fields>
  void Describe(Fields& f) {
    f("headerKey", headerKey);
    f("iconKey", iconKey);
    f("iconPrefabPrefix", iconPrefabPrefix);
    // Only the list itself is required. Gaps within a record are judged by MakeOffer, so that one
    // bad record doesn't spoil the others.
    f("awards", awards, Required);
  }
};

SaleChainPromotion::SaleChainPromotion(const PromotionSource& source)
    : Promotion(PromotionType::sale_chain, source, {.hasOwnAwards = true}) {
  auto settings = source.Parameters<Settings>();
  HeaderKey = settings.headerKey, IconKey = settings.iconKey;
  iconTemplatePrefix = settings.iconPrefabPrefix.empty() ? TemplatesPrefix : settings.iconPrefabPrefix;
  for (auto& record : settings.awards) {
    if (auto offer = MakeOffer(record)) offers.push_back(std::move(offer));
  }
  AddCondition(showed, [this] { return std::ranges::any_of(offers, [](auto& offer) { return offer->IsAvailable(); }); });
  // The trigger keeps a reference to the member list, not a copy, so it must not outlive the
  // promotion.
  AddTrigger(finished, std::make_shared<NoOffersLeftTrigger>(offers));
}

// A faulty one is left out, and the rest is sold.
std::unique_ptr<OfferData> SaleChainPromotion::MakeOffer(const OfferRecord& record) const {
  auto& tables = DataBaseController::Instance();
  // The nullptr becomes an empty unique_ptr in the caller, which the constructor leaves out.
  auto refuse = [](const std::string& why) {
    Report::Error(why);
    return nullptr;
  };
  if (!record.actionId) return refuse("actionId not specified");
  int id = *record.actionId;
  auto* action = tables.GetActionData(id);
  if (!action) return refuse(fmt::format("probably actions.xml does not have such actionId {}", id));
  if (record.imagePrefabName.empty()) return refuse(fmt::format("imagePrefabName not provided for actionId {}", id));
  // An old action is optional: if it is unknown, the offer is still sold, without old awards.
  auto* old = record.oldActionId ? tables.GetActionData(*record.oldActionId) : nullptr;

  std::unique_ptr<IBuyAction> buy;
  // A product id decides for the store. Otherwise the action must cost exactly one resource, and
  // that must be cash.
  if (!action->IAP().empty()) {
    buy = std::make_unique<InAppBuy>(action->IAP(), record.showOldPrice ? action->OldPrice() : "", ShowAwardType);
  } else {
    auto& price = action->needResources;
    if (price.size() != 1 || price[0].type != AwardType::cash)
      return refuse(fmt::format("must specify IAP in actionData or needResources must have 1 element with type 'cash', actionId {}", id));
    // Asked only on demand, because OldPriceOf reports an error when it finds no price.
    auto oldPrice = record.showOldPrice ? OldPriceOf(*action, old) : std::nullopt;
    buy = std::make_unique<BrimbacksBuy>(price[0].count, oldPrice, id, Id, ShowAwardType, record.titleLocKey);
  }
  OfferLook look{record.titleLocKey, record.imagePrefabName, record.cornerSignKey, record.cornerSignDiscount, record.multiPurchases};
  return std::make_unique<OfferData>(*action, old ? old->awards : std::vector<Resource>(), std::move(look), std::move(buy));
}

// The purchase that has ended it may still be speaking.
void SaleChainPromotion::OnEnded(bool) { Retire(std::make_unique<PromotionPtr>(shared_from_this())); }

bool SaleChainPromotion::HasEntityOffer(int entityId) const {
  return std::ranges::any_of(offers, [entityId](auto& offer) {
    auto entities = EntityResource::GetEntitiesFrom(offer->Awards);
    // A building whose offer is sold out or has no room doesn't count as offered.
    return offer->IsAvailable() &&
           std::ranges::any_of(entities, [entityId](auto& one) { return one.entityData && one.entityData->id == entityId; });
  });
}

// The settings can change the prefix of the button only; the window keeps the common one.
std::string SaleChainPromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, iconTemplatePrefix); }
std::string SaleChainPromotion::WindowTemplatePath() const { return GetMainWindowTemplatePath(Type, TemplatesPrefix); }

void SaleChainPromotion::FillBundles(BundleSet& bundleSet) const {
  Promotion::FillBundles(bundleSet);
  // Unavailable offers are included, since a simple card still shows them in grey.
  for (auto& offer : offers) {
    bundleSet.FillByAsset(GetContentResourcePath(Type, offer->ImageTemplateName));
    bundleSet.FillByResources(offer->Awards);
  }
}

static const PromotionFactory::Kind saleChain(PromotionType::sale_chain, PromotionFactory::Make<SaleChainPromotion>);
