/*
 * Builds the offers of a bank sale from the server's records and the saved counts, and puts them
 * into the bank shop while the promotion is started. Opening the bank moves the promotion on from
 * showed, and reaching started runs Activate, which fills the shop and listens for purchases. Each
 * purchase is counted and saved; when no offer is left, Finish pulls the trigger that leads to the
 * finished status, and OnEnded clears the shop again. Until the bank has been opened, a tooltip on
 * the HUD may point to it.
 */
#include "game/features/promotions/BankCashSale.h"

#include "engine/base/JsonMembers.h"
#include "engine/base/Retire.h"
#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "game/city/hud/DefHud.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/map/MapController.h"
#include "game/config/ActionData.h"
#include "game/config/BankDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/PromotionFactory.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/purchases/BankShop.h"
#include "game/profile/Bank.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"

using enum PromotionStatus;
using namespace PromotionUiPathsResolver;

namespace {

constexpr const char* viewedVar = "BANK_NOTIFICATION_VIEWED_KEY";
constexpr const char* stateVar = "state";

const BankDB::RatesById* Rates() {
  return DataBaseController::Instance().bankDB->GetRates(ProfileController::Instance()->PaymentGroupId());
}

}  // namespace

struct BankCashSalePromotion::OfferRecord {
  // Without a limit in the record the pack may be bought without end, as far as the sale's own
  // limit and the action's limits allow.
  int actionId = 0, id = 0, limit = INT_MAX;
  std::optional<int> oldCount, benefitTextValue;
  std::string imagePrefabName, benefitTextKey, titleLocKey, benefitDescKey;
  bool isBestValue = false, isVeryPopular = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("actionId", actionId, Required);
    f("id", id, Required);
    f("limit", limit);
    f("oldCount", oldCount);
    f("imagePrefabName", imagePrefabName, Required);
    f("benefitTextKey", benefitTextKey, Required);
    f("benefitTextValue", benefitTextValue);
    f("titleLocKey", titleLocKey, Required);
    f("benefitDescKey", benefitDescKey);
    f("isBestValue", isBestValue);
    f("isVeryPopular", isVeryPopular);
  }
};

struct BankCashSalePromotion::Settings {
  std::string hudBadge, saleDesc;
  int limit = INT_MAX;

  template <class Fields>
  void Describe(Fields& f) {
    f("hudBagdeKey", hudBadge);  // spelled as the server does
    f("saleDesc", saleDesc);
    f("limit", limit);
  }
};

// What is kept of the purchases, as text in a variable of the promotion.
struct BankCashSalePromotion::Count {
  int count = 0, id = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("buy_count", count);
    f("id", id);
  }
};
struct BankCashSalePromotion::State {
  std::vector<Count> offers;

  template <class Fields>
  void Describe(Fields& f) {
    f("offers", offers);
  }
};

BankCashSalePromotion::BankCashSalePromotion(const PromotionSource& source) : Promotion(PromotionType::bank_cash_sale, source, {}) {
  auto settings = source.Parameters<Settings>();
  hudBadgeLocKey = settings.hudBadge;
  WindowDescription = settings.saleDesc;
  buyLimit = settings.limit;
  // Read before the offers are made, because MakeOffer takes each pack's earlier purchases from
  // it.
  auto saved = Vars().DeserializeVar<State>(stateVar);
  auto* parameters = ObjectIn(source.record, "parameters");
  auto* list = parameters ? parameters->Find("offers") : nullptr;
  auto* records = list ? list->As<Json::Array>() : nullptr;
  // Without a list there is no sale at all, so this error leaves the constructor, whereas a bad
  // record in the list costs just that one offer.
  if (!records) throw DataError("offers", "is missing");
  for (auto& json : *records) {
    try {
      OfferRecord record;
      ReadJson(json, record);
      if (auto offer = MakeOffer(record, saved)) {
        // The sale's own count isn't saved; it is summed up again from the offers that are kept.
        // Packs bought 2 and 1 times give 3.
        buyCount += offer->BuyCount;
        offers.push_back(std::move(offer));
      }
    } catch (const std::exception&) {
      Report::Error(std::current_exception(), ToString());  // the others are sold
    }
  }
  // The trigger is kept as a member too, since Finish has to pull it by hand.
  AddTrigger(finished, finishTrigger = std::make_shared<CustomTrigger>());
}

// Nothing for a pack that this player's bank doesn't have, or that he has had often enough.
std::unique_ptr<BankCashSalePromotion::Offer> BankCashSalePromotion::MakeOffer(const OfferRecord& record, const State& saved) const {
  // Broken data throws and gets reported by the constructor, while a pack that merely doesn't suit
  // this player gives null and is passed over in silence.
  if (record.imagePrefabName.empty() || record.benefitTextKey.empty() || record.titleLocKey.empty())
    throw std::runtime_error(fmt::format("the offer of the action {} has no picture, sign or title", record.actionId));
  auto* rates = Rates();
  if (!rates) throw std::runtime_error("the bank sells nothing to this player");
  if (std::ranges::none_of(*rates, [&](auto& rate) { return rate.id == record.id; })) return nullptr;
  auto& action = DataBaseController::Instance().GetNonNullActionData(record.actionId);
  if (!ActionsEventsController::Current()->CanUse(action.id)) return nullptr;
  if (action.IAP().empty()) throw std::runtime_error(fmt::format("only IAP implemented, check your IAP field of action id {}", action.id));
  std::vector<Resource> old;
  if (record.oldCount) old.emplace_back(AwardType::cash, *record.oldCount);
  OfferLook look{record.titleLocKey, record.imagePrefabName, record.benefitTextKey, record.benefitTextValue, true};
  auto offer = std::make_unique<Offer>();
  offer->Id = record.id;
  // Matched by the pack's id and not by position, so the server may reorder its list between
  // sessions. A pack without an entry starts at 0.
  auto count = std::ranges::find(saved.offers, record.id, &Count::id);
  offer->BuyCount = count == saved.offers.end() ? 0 : count->count;
  offer->BuyLimit = record.limit;
  // The buy action is an InAppBuy in every case, and PutIntoBank relies on that in its cast.
  offer->Data = std::make_unique<OfferData>(action, std::move(old), std::move(look),
                                            std::make_unique<InAppBuy>(action.IAP(), action.OldPrice(), ShowAwardType::window));
  offer->BenefitDescKey = record.benefitDescKey;
  offer->IsBestValue = record.isBestValue;
  offer->IsVeryPopular = record.isVeryPopular;
  return offer;
}

std::string BankCashSalePromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, TemplatesPrefix); }
std::string BankCashSalePromotion::WindowTemplatePath() const { return Bank::WINDOW; }

void BankCashSalePromotion::FillBundles(BundleSet& bundleSet) const {
  Promotion::FillBundles(bundleSet);
  for (auto& offer : offers) bundleSet.FillByResources(offer->Data->Awards);
}

void BankCashSalePromotion::ShowWindow() {
  // The exchange gives back the old value, so the variable is saved on the first showing and not
  // again.
  if (!std::exchange(WindowShowed, true)) SaveVar("windowShowed", true);
  Bank::OpenWindowOnTop();
}

void BankCashSalePromotion::StartTracking() {
  Promotion::StartTracking();
  BankShop::Current()->OnBankOpens.On(this, [this] {
    // Start is for a sale that has been shown but not begun; opening the bank again later changes
    // nothing here.
    if (Status() == showed) Start();
    if (hudTooltip) {
      SaveVar(viewedVar, true);
      // The member is emptied before the object is destroyed, so nothing called meanwhile finds a
      // dying tooltip in it.
      std::exchange(hudTooltip, nullptr)->Destroy();
    }
  });
  MapController::Instance()->Map->ObserveLocationLoaded(true).On(this, &BankCashSalePromotion::CheckHudTooltip);
  OnStatusChanged.On(this, &BankCashSalePromotion::CheckHudTooltip);
}

// The limit of the whole sale goes first: with buyLimit 3 and three packs bought the result is
// empty, even if each pack could still be had by its own limit. The pointers are to objects that
// the promotion owns, so they must not be kept beyond it.
std::vector<const BankCashSalePromotion::Offer*> BankCashSalePromotion::AvailableOffers() const {
  std::vector<const Offer*> available;
  if (buyCount >= buyLimit) return available;
  for (auto& offer : offers) {
    if (offer->Data->IsAvailable() && offer->BuyCount < offer->BuyLimit) available.push_back(offer.get());
  }
  return available;
}

void BankCashSalePromotion::SetState(PromotionStatus to, bool initial) {
  Promotion::SetState(to, initial);
  // Initial or not makes no difference: a sale that is already started when it is loaded has to
  // fill the shop again.
  if (to == started) Activate();
}

// In a moment: the last purchase is counted first, since the server takes no variables of what is over.
void BankCashSalePromotion::Finish() {
  Player::Timers().MakeTimer(Duration(0), Callback<>(this, [this] { finishTrigger->Trigger(); }));
}

void BankCashSalePromotion::Activate() {
  // Possible right at the start, when the saved counts have already used up the limits.
  if (AvailableOffers().empty()) return Finish();
  BankShop::Current()->description = WindowDescription;
  for (auto* offer : AvailableOffers()) PutIntoBank(*offer);
  std::vector<const OfferData*> all;
  for (auto& offer : offers) {
    all.push_back(offer->Data.get());
    // SkipCurrent leaves out the state at the time of subscribing, so that a Bought from before
    // isn't counted as a new purchase. The raw pointer stays good because each offer is held by
    // its own unique_ptr.
    offer->Data->BuyAction->State().SkipCurrent().On(this, [this, offer = offer.get()](BuyState now) {
      if (now == BuyState::Bought && Status() == started) OnOfferBought(*offer);
    });
    offer->Data->ObserveUnavailable().On(this, [id = offer->Id] { BankShop::Current()->RemoveSpecialOffer(id); });
  }
  ObserveNoOffersLeft(all).On(this, &BankCashSalePromotion::Finish);
}

// The offer goes in under the id of the pack that it replaces, and the same id takes it out again.
// The count shown is that of the first award, or 0 if there is none.
void BankCashSalePromotion::PutIntoBank(const Offer& offer) {
  auto& data = *offer.Data;
  SpecialBankOffer special{.productId = dynamic_cast<InAppBuy&>(*data.BuyAction).InAppProductId,
                           .titleKey = data.TitleLocKey,
                           .icon = data.ImageTemplateName,
                           .benefitDescKey = offer.BenefitDescKey,
                           .count = data.Awards.empty() ? 0 : data.Awards[0].count,
                           .sign = [data = Ref(&data)] { return data ? data->GetDiscountText() : ""; },
                           .isBestValue = offer.IsBestValue,
                           .isVeryPopular = offer.IsVeryPopular};
  if (!data.OldAwards.empty()) special.oldCount = data.OldAwards[0].count;
  BankShop::Current()->SetSpecialOffer(offer.Id, std::move(special));
}

void BankCashSalePromotion::OnOfferBought(Offer& offer) {
  // Both counts go up before SaveState and AvailableOffers, which read them. With a BuyLimit of 2,
  // the second purchase takes this pack out of the bank while others stay; if none is left, Finish
  // ends the sale and OnEnded removes them all.
  ++offer.BuyCount;
  ++buyCount;
  SaveState();
  if (AvailableOffers().empty()) Finish();
  else if (offer.BuyCount >= offer.BuyLimit) BankShop::Current()->RemoveSpecialOffer(offer.Id);
}

void BankCashSalePromotion::SaveState() {
  // The whole list is written anew each time, packs with a count of 0 included.
  State state;
  for (auto& offer : offers) state.offers.push_back({offer->BuyCount, offer->Id});
  SaveVar(stateVar, WriteJson(state).Write());
}

// The purchase that has ended it may still be speaking.
void BankCashSalePromotion::OnEnded(bool) {
  if (auto shop = BankShop::Current()) {
    shop->description.clear();
    // Covers every offer, also those that were sold out and removed before or never put in, so
    // RemoveSpecialOffer has to bear an id that it doesn't hold.
    for (auto& offer : offers) shop->RemoveSpecialOffer(offer->Id);
  }
  if (hudTooltip) std::exchange(hudTooltip, nullptr)->Destroy();
  // The pointer handed over shares ownership, so this object lives on until the handler that led
  // here has returned.
  Retire(std::make_unique<PromotionPtr>(shared_from_this()));
}

// Beside the gems of the HUD, until the player has looked into the bank once.
void BankCashSalePromotion::CheckHudTooltip() {
  // Null when there is no UI yet or the HUD is of another kind; the next loaded location or change
  // of status tries again.
  auto* hud = UIController::Instance() ? dynamic_cast<DefHud*>(UIController::Instance()->Hud()) : nullptr;
  bool isWanted = Status() == showed && !hudBadgeLocKey.empty() && !Vars().GetVar<bool>(viewedVar);
  bool isBankOpen = hud && Windows().IsWindowOpen(Bank::WINDOW);
  if (!isWanted || !hud || isBankOpen || MapController::Instance()->Map->IsFriend) return;
  if (hudTooltip && hudTooltip->Parent() == &hud->CashIcon->Object()) return;  // the one on the last location's HUD may not have gone yet
  auto& tooltip = Templates::Instantiate(GetContentResourcePath(Type, "HudTooltip"), &hud->CashIcon->Object());
  hudTooltip = &tooltip;
  tooltip.FindInChildren<LocalizationComponent>()->SetAsLangKey(hudBadgeLocKey);
  tooltip.Find<Button>()->OnClick.On(this, [] { Bank::OpenWindowOnTop(); });
}

static const PromotionFactory::Kind bankSale(PromotionType::bank_cash_sale, PromotionFactory::Make<BankCashSalePromotion>);
