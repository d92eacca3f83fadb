/*
 * Defines the promotions that need little code of their own: first payment, come-back gift, social
 * login, cash sale, gift, building task, special offer and expansion sale. Each constructor reads
 * its settings from the source and adds what moves the promotion on: conditions must hold for it
 * to enter a status, and triggers push it into one. Some also act when they start, to set a timer
 * or to put a sale into force. The paths name the templates for button and window, and the table
 * at the end tells the factory which constructor belongs to which type.
 */
#include "game/features/promotions/SimpleKinds.h"

#include "engine/base/DescribeJson.h"
#include "game/base/MainController.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/Localization.h"
#include "game/features/promotions/PromotionFactory.h"
#include "game/features/promotions/PromotionUiPathsResolver.h"
#include "game/features/purchases/BillingController.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"

using enum PromotionStatus;
using namespace PromotionUiPathsResolver;

namespace {

// The award ids stand in the promotion's record itself, not among its parameters.
std::vector<int> AwardsIn(const Json::Object& record) {
  std::vector<int> awards;
  Path root;
  JsonReader(record, root)("awards", awards, Required);
  return awards;
}

struct DiscountSetting {
  float discount = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("discount", discount, Required);
  }
};

struct LatencySetting {
  // In seconds, as the come-back gift reads it.
  int latency = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("latency", latency, Required);
  }
};

// The keys are payment groups. The cash sale looks up the player's own group among them.
struct SegmentsSetting {
  std::map<std::string, CashSalePromotion::SegmentInfo> segments;

  template <class Fields>
  void Describe(Fields& f) {
    f("segments", segments, Required);
  }
};

// How a promotion is named on its button and in its window.
struct Captions {
  std::string iconKey, headerKey, descKey;

  template <class Fields>
  void Describe(Fields& f) {
    f("iconKey", iconKey);
    f("headerKey", headerKey);
    f("descKey", descKey);
  }
};

struct EntitySetting {
  int entityId = 0;
  std::string doneKey;

  template <class Fields>
  void Describe(Fields& f) {
    f("entityId", entityId, Required);
    f("doneKey", doneKey);
  }
};

struct OfferSettings {
  std::string cornerSignKey;
  // Stays empty when it isn't set, so that no number can be told from zero.
  std::optional<int> cornerSignDiscount;
  // When true, a purchase doesn't finish the offer.
  bool multiPurchases = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("cornerSignKey", cornerSignKey);
    f("cornerSignDiscount", cornerSignDiscount);
    f("multiPurchases", multiPurchases);
  }
};

}  // namespace

FirstPaymentPromotion::FirstPaymentPromotion(const PromotionSource& source)
    : Promotion(PromotionType::first_payment_promotion, source, {.hasOwnAwards = true}),
      Discount(int(source.Parameters<DiscountSetting>().discount)) {
  auto awards = AwardsIn(source.record);
  // Checked before the first award is read below. Throwing here means that no such promotion comes
  // into being.
  if (awards.empty()) throw std::runtime_error("the first payment has nothing to offer");
  // The first award stands for the offer: its product is the one whose payment finishes the
  // promotion.
  ActionData = &DataBaseController::Instance().GetNonNullActionData(awards.front());
  AddCondition(showed, Conditions::AwardCanBeGot(awards, false));
  // A purchase counted in this session keeps the promotion from being shown.
  AddCondition(showed, [] { return BillingController::Instance().PurchasesAtSessionCount() == 0; });
  AddCondition(showed, Conditions::HaveActivePromotionWithType(Type, false));
  AddTrigger(finished, std::make_shared<PaymentTrigger>(ActionData->googlePlayIAP));
}
std::string FirstPaymentPromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, "FirstPayment"); }
std::string FirstPaymentPromotion::WindowTemplatePath() const { return GetMainWindowTemplatePath(Type, "FirstPayment"); }

// The moment is saved under this name, so a new name would lose the waiting time of gifts already
// started.
static constexpr const char* giftTimeVar = "come_back_gift_time";

ComeBackPromotion::ComeBackPromotion(const PromotionSource& source)
    : Promotion(PromotionType::come_back, source, {}), duration(std::chrono::seconds(source.Parameters<LatencySetting>().latency)) {
  // There is a saved moment only if the promotion has been started before. It is kept in server
  // time and turned into the time of this device's clock.
  if (Vars().ContainsVar(giftTimeVar))
    giftTime = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(Vars().GetVar<int64_t>(giftTimeVar));
}

void ComeBackPromotion::OnStarted(bool firstStart) {
  // A restart keeps the saved moment. With a latency of 3600 a gift started at 12:00 is due at
  // 13:00, and a player who returns at 12:30 waits another half hour, not a full one.
  if (firstStart || !giftTime) {
    giftTime = Clock::Now() + duration;
    SaveVar(giftTimeVar, MainController::Instance()->TimeManager()->ClientTimeToServerTimestampSec(*giftTime));
  }
  // The timer serves the display, while the trigger below makes the award available at the same
  // moment.
  timer = Player::Timers().MakeTimer(*giftTime);
  AddTrigger(canTakeAward, std::make_shared<TimeTrigger>(*giftTime));
}

float ComeBackPromotion::TimeProgress() const {
  using Minutes = std::chrono::duration<float, std::ratio<60>>;
  // Before the start there is no timer, and the whole duration counts as left.
  float left = timer ? Minutes(timer->TimeLeft()).count() : Minutes(duration).count();
  // With 45 of 60 minutes left this gives 0.25. At the start it would be 0 and is raised to 0.1,
  // so the bar is never empty. The divisor is at least one minute, which keeps a duration of zero
  // from dividing by zero.
  return std::max(0.1f, 1 - left / std::max(1.f, Minutes(duration).count()));
}
std::string ComeBackPromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, "ComeBack"); }
std::string ComeBackPromotion::WindowTemplatePath() const { return GetMainWindowTemplatePath(Type, "ComeBack"); }

// Meant for players who have not connected yet; connecting makes the award available.
ConnectFBPromotion::ConnectFBPromotion(const PromotionSource& source)
    : Promotion(PromotionType::connect_fb, source, {.startsByItself = true}) {
  AddCondition(showed, Conditions::FBConnected(false));
  AddTrigger(canTakeAward, std::make_shared<ConnectFBTrigger>());
}
std::string ConnectFBPromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, "ConnectFB"); }
std::string ConnectFBPromotion::WindowTemplatePath() const { return GetMainWindowTemplatePath(Type, "ConnectFB"); }

// Looked up at each call by the id, so the pack itself holds no pointer to the data.
const ActionData& CashSalePromotion::PackDescription::Award() const { return DataBaseController::Instance().GetNonNullActionData(AwardId); }

CashSalePromotion::CashSalePromotion(const PromotionSource& source)
    : Promotion(PromotionType::cash_sale, source, {}), Segments(source.Parameters<SegmentsSetting>().segments) {
  for (auto& [group, segment] : Segments) {
    // Where packs can be bought repeatedly, a payment must not end the sale.
    if (segment.IsMultiPurchases) continue;
    // Triggers are set for the packs of every such segment, not just for those of the player's own
    // group.
    for (auto& pack : segment.Packs) AddTrigger(finished, std::make_shared<PaymentTrigger>(pack.Award().googlePlayIAP));
  }
  // Group and cash are read when the condition is checked, not when the promotion is made. With a
  // filter of 100 a player with 99 cash gets the sale and one with 100 doesn't. A group without a
  // segment gets none.
  AddCondition(showed, [this] {
    auto& profile = *ProfileController::Instance();
    auto own = Segments.find(profile.PaymentGroupId());
    return own != Segments.end() && profile.currencyManager->GetCurrencyCount(AwardType::cash) < own->second.CashFilter;
  });
}
std::string CashSalePromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, "CashSale"); }
std::string CashSalePromotion::WindowTemplatePath() const { return GetMainWindowTemplatePath(Type, "CashSale"); }

// The image name is built from the template prefix, so "Spring" would give SpringWindowImage.
SimpleGiftPromotion::SimpleGiftPromotion(const PromotionSource& source)
    : Promotion(PromotionType::simple_gift, source, {.startsByItself = true}), WindowImageName(TemplatesPrefix + "WindowImage") {
  auto captions = source.Parameters<Captions>();
  IconKey = captions.iconKey, HeaderKey = captions.headerKey, DescKey = captions.descKey;
}
std::string SimpleGiftPromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, TemplatesPrefix); }
std::string SimpleGiftPromotion::WindowTemplatePath() const { return GetMainWindowTemplatePath(Type, "SimpleGift"); }

namespace {

// Used both as a condition for failing and by the trigger below, so the two agree on when the
// server has answered.
bool HasAllAnswers() { return NetworkController::Instance()->IsIdle(); }

// The last step may have been tapped in time, and its answer come late.
class AnsweredTrigger : public ITrigger {
 public:
  explicit AnsweredTrigger(Moment endTime) : endTime(endTime) {}
  // Tracking may begin after the end, as when the player returns late, and then the wait counts
  // from now.
  void StartTracking() override { LookAt(std::max(endTime, Clock::Now())); }
  void StopTracking() override {
    if (timer) timer->Stop();  // it may be stopped before it has begun
  }

 private:
  // The first look comes one second after the given moment: an end at 12:00:00 is looked at from
  // 12:00:01. Each new look replaces the timer, so StopTracking stops the latest one.
  void LookAt(Moment last) { timer = Player::Timers().MakeTimer(last + std::chrono::seconds(1), Callback<>(this, &AnsweredTrigger::Look)); }
  void Look() {
    if (HasAllAnswers()) Trigger();
    else LookAt(Clock::Now());
  }

  Moment endTime;
  TimerPtr timer;
};

}  // namespace

// The entity must be a building, or the task could not be done and the constructor throws. Once it
// is built the award can be taken.
BuildEntityPromotion::BuildEntityPromotion(const PromotionSource& source)
    : Promotion(PromotionType::build_entity, source, {}), EntityId(source.Parameters<EntitySetting>().entityId) {
  auto captions = source.Parameters<Captions>();
  IconKey = captions.iconKey, HeaderKey = captions.headerKey, DescKey = captions.descKey;
  DoneKey = source.Parameters<EntitySetting>().doneKey;
  if (!DataBaseController::Instance().GetNonNullEntityData(EntityId).buildingData) throw std::runtime_error("nobody builds that");
  AddTrigger(canTakeAward, std::make_shared<BuildEntityTrigger>(EntityId));
}
void BuildEntityPromotion::SetState(PromotionStatus to, bool) {
  // A promotion without an end can't run out, so it needs no trigger for failing. The check also
  // comes before the end time is read below.
  if (to != started || !EndTime()) return;
  // The condition holds failure back while answers are due, and the trigger brings it about when
  // they are in. A building finished in the last second can thus still count.
  AddCondition(failed, HasAllAnswers);
  AddTrigger(failed, std::make_shared<AnsweredTrigger>(*EndTime()));
}
std::string BuildEntityPromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, TemplatesPrefix); }
std::string BuildEntityPromotion::WindowTemplatePath() const { return GetMainWindowTemplatePath(Type, "BuildEntity"); }
// Loads the building and the promotion's own picture on top of what the base asks for.
void BuildEntityPromotion::FillBundles(BundleSet& bundleSet) const {
  Promotion::FillBundles(bundleSet);
  bundleSet.FillByEntityId(EntityId);
  bundleSet.FillByAsset(GetContentResourcePath(Type, TemplatesPrefix));
}

SpecialOfferPromotion::SpecialOfferPromotion(const PromotionSource& source)
    : Promotion(PromotionType::special_offer, source, {.hasOwnAwards = true}), WindowImageName(TemplatesPrefix + "WindowImage") {
  auto captions = source.Parameters<Captions>();
  auto settings = source.Parameters<OfferSettings>();
  IconKey = captions.iconKey, HeaderKey = captions.headerKey, DescKey = captions.descKey;
  CornerSignKey = settings.cornerSignKey, CornerSignKeyNumber = settings.cornerSignDiscount;
  IsMultiPurchases = settings.multiPurchases;
  // The first id that is known to the data wins. With 7 and 9 in the list and 7 unknown, the offer
  // is 9.
  for (int id : AwardsIn(source.record)) {
    OfferActionData = DataBaseController::Instance().GetActionData(id);
    if (OfferActionData) break;
  }
  // The code below and the other methods read the action data without a check, so a promotion
  // without it must not come into being.
  if (!OfferActionData)
    throw std::runtime_error(fmt::format("none of the {} awards found in actions.xml", source.record.Find("awards")->Write()));
  // The conditional picks the list that the award is added to: entities go into one, other
  // resources into the other. The window template depends on whether the first is empty.
  for (auto& award : OfferActionData->awards) (EntityResource::From(award) ? OfferedEntities : OfferedResources).push_back(award);
  AddCondition(showed, Conditions::AwardCanBeGot({OfferActionData->id}, false));
  // An offer that can be bought repeatedly stays after a payment.
  if (!IsMultiPurchases) AddTrigger(finished, std::make_shared<PaymentTrigger>(OfferActionData->googlePlayIAP));
}
// Buys the same product that the trigger in the constructor waits for.
void SpecialOfferPromotion::Purchase() { BillingController::Instance().InitiatePurchase(OfferActionData->googlePlayIAP, true); }
bool SpecialOfferPromotion::HasEntityOffer(int entityId) const {
  return std::ranges::any_of(EntityResource::GetEntitiesFrom(OfferedEntities),
                             [entityId](auto& offered) { return offered.entityData && offered.entityData->id == entityId; });
}
std::string SpecialOfferPromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, TemplatesPrefix); }
std::string SpecialOfferPromotion::WindowTemplatePath() const {
  // Offers with an entity share one window template; the others have one for each prefix.
  return GetMainWindowTemplatePath(Type, OfferedEntities.empty() ? TemplatesPrefix : "EntityOffer");
}
void SpecialOfferPromotion::FillBundles(BundleSet& bundleSet) const {
  Promotion::FillBundles(bundleSet);
  // Loads everything in the offer, entities and resources alike, as the window shows pictures of
  // both.
  bundleSet.FillByResources(OfferActionData->awards);
  bundleSet.FillByAsset(GetContentResourcePath(Type, WindowImageName));
}

// Shown while there is an expansion to unlock, and finished when all of them are unlocked.
ExpansionSalePromotion::ExpansionSalePromotion(const PromotionSource& source)
    : Promotion(PromotionType::expansionSale, source, {}), Discount(source.Parameters<DiscountSetting>().discount) {
  AddCondition(showed, Conditions::HaveActivePromotionWithType(Type, false));
  AddCondition(showed, Conditions::CanUnlockAnyExpansion());
  AddTrigger(finished, std::make_shared<AllExpansionsUnlockedTrigger>());
}
std::string ExpansionSalePromotion::ButtonTemplatePath() const { return GetSideButtonPath(Type, "ExpansionSale"); }
std::string ExpansionSalePromotion::WindowTemplatePath() const { return GetMainWindowTemplatePath(Type, "ExpansionSale"); }

void ExpansionSalePromotion::SetState(PromotionStatus to, bool) {
  struct Sale : IExpansionSale {
    // Making the object puts the sale into force, since it enters itself as the current one.
    explicit Sale(float share) : share(share) { current = this; }
    // Gives what remains after the discount: a setting of 0.3 arrives here as 0.7.
    float Discount() const override { return share; }
    float share;
  };
  if (to == started) sale = std::make_shared<Sale>(1 - Discount);
  else if (auto over = std::move(sale)) over->OnOver.Raise();
}

// Built at program start, so the factory knows these types without a call from elsewhere.
static const PromotionFactory::Kind kinds[] = {
    {PromotionType::first_payment_promotion, PromotionFactory::Make<FirstPaymentPromotion>},
    {PromotionType::come_back, PromotionFactory::Make<ComeBackPromotion>},
    {PromotionType::connect_fb,
     [](const PromotionSource& source) {
       // On such a device the factory gets no promotion at all, rather than one that can't be
       // completed.
       return Localization::IsChinaDevice ? nullptr : PromotionFactory::Make<ConnectFBPromotion>(source);
     }},
    {PromotionType::cash_sale, PromotionFactory::Make<CashSalePromotion>},
    {PromotionType::simple_gift, PromotionFactory::Make<SimpleGiftPromotion>},
    {PromotionType::build_entity, PromotionFactory::Make<BuildEntityPromotion>},
    {PromotionType::special_offer, PromotionFactory::Make<SpecialOfferPromotion>},
    {PromotionType::expansionSale, PromotionFactory::Make<ExpansionSalePromotion>},
};
