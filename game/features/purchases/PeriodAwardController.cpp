/*
 * Keeps the period offers and what the player has bought of them in step with the server.
 * SetDataObservable asks for the whole state and SetData puts it in place of the old one;
 * StartExecuting then sets a timer for each bought offer that has a next award. A timer that
 * fires, or a purchase whose answer names an offer, leads to UpdateOffer, whose answer is kept and
 * sets the next timer. The award times are also saved as prefs, by which the next run notices what
 * has changed meanwhile.
 */
#include "game/features/purchases/PeriodAwardController.h"

#include "game/base/KnownRecords.h"
#include "game/base/MainController.h"
#include "game/features/purchases/BillingController.h"
#include "game/features/social/SimpleGiftManager.h"
#include "game/net/AnsweredRequests.h"
#include "game/net/NetworkController.h"
#include "game/profile/Player.h"

namespace {

// The server's clock may be behind ours: it is not asked again and again.
constexpr Duration atOnce = std::chrono::seconds(1), later = std::chrono::seconds(30);

struct GetState : JsonRequest<PeriodOffers::State> {
  GetState() : JsonRequest(NetworkRequestPeriodAwards::GetState) {}
  // The start waits for it.
  PeriodOffers::State DeserializeResult(const Json::Object& answer) override {
    return {KnownRecords<PeriodOffers::Offer>(answer, "offers"), KnownRecords<PeriodOffers::BoughtOffer>(answer, "boughtOffers")};
  }
};

struct UpdateBoughtOffer : JsonRequest<PeriodOffers::BoughtOffer> {
  explicit UpdateBoughtOffer(int offerId) : JsonRequest(NetworkRequestPeriodAwards::UpdateBoughtOffer) { Add("offer_id", offerId); }
};

// When the next award of an offer was due, when the player last played; 0 for one that was not bought.
OptionalPref<int64_t> SeenTime(int offerId) { return OptionalPref<int64_t>(fmt::format("PeriodAward.BoughtOffer_{}.updateTime", offerId)); }

}  // namespace

// The pointers lead into the offers vector, which SetData replaces, so they must not be held
// beyond a new state.
std::vector<const PeriodOffers::Offer*> PeriodAwardController::Offers() const {
  std::vector<const PeriodOffers::Offer*> shown;
  for (auto& offer : offers) {
    auto bought = boughtOffers.find(offer.OfferId);
    if (bought == boughtOffers.end() || bought->second.HasNextAward()) shown.push_back(&offer);
  }
  return shown;
}

// Throws for an id that isn't on the list, so callers need one taken from the present offers.
const PeriodOffers::Offer& PeriodAwardController::GetOfferData(int offerId) const {
  auto offer = std::ranges::find(offers, offerId, &PeriodOffers::Offer::OfferId);
  if (offer == offers.end()) throw std::out_of_range(fmt::format("there is no period offer {}", offerId));
  return *offer;
}

bool PeriodAwardController::IsPaidFor(const std::string& productId) const {
  return std::ranges::any_of(offers, [&](auto& offer) { return offer.InAppId() == productId && paidOffers.contains(offer.OfferId); });
}

// Only the daily awards are multiplied, as the instant ones come once: 10 a day for 7 days and 50
// at once go into the merge as 70 and 50.
std::vector<Resource> PeriodAwardController::WholeAward(const PeriodOffers::Offer& offer) const {
  std::vector<Resource> all = offer.periodAward.Awards;
  for (auto& award : all) award.count *= offer.periodAward.DurationDays;
  all.insert(all.end(), offer.InstantAward.begin(), offer.InstantAward.end());
  return Resource::MergeResources(all);
}

// Ends the former subscription first, so that a second call doesn't handle each purchase twice.
// The reset comes before the question, so that timers and updates of the old state can't change
// the new one.
Stream<Unit> PeriodAwardController::SetDataObservable() {
  purchases.End();
  purchases = BillingController::Instance().OnPurchaseSuccess.On(
      this, [this](const std::string&, const Json::Object& answer) { OnPurchaseSuccess(answer); });
  resetSubject.Next({});
  // The controller may be gone when the answer comes; then nothing is stored, but the stream still
  // passes its value on.
  return NetworkController::Instance()->ObserveRequest(std::make_unique<GetState>()).Select([self = Ref(this)](auto& state) {
    if (self) self->SetData(state);
    return Unit{};
  });
}

// The bought offers go first, since their Data points into the old vector. The new offers must be
// in place before Keep, which looks each purchase up there and points to what it finds.
void PeriodAwardController::SetData(PeriodOffers::State state) {
  boughtOffers.clear();
  paidOffers.clear();
  offers = std::move(state.offers);
  for (auto& bought : state.boughtOffers) Keep(bought);
  if (CheckOfflineUpdate()) BankOfferChangeUnseen.Set(true);
}

// One that is no longer on the list still pays by mail.
BoughtOffer* PeriodAwardController::Keep(const PeriodOffers::BoughtOffer& told) {
  auto offer = std::ranges::find(offers, told.OfferId, &PeriodOffers::Offer::OfferId);
  if (offer == offers.end()) {
    Report::Error(fmt::format("the player has bought the period offer {}, which isn't there", told.OfferId));
    return nullptr;
  }
  // The whole record is replaced, timer and award time included, so an answer without a timestamp
  // leaves an offer with no next award.
  BoughtOffer& bought = boughtOffers[told.OfferId] = {told};
  bought.Data = &*offer;
  if (told.NextAwardTimestamp)
    bought.NextAwardTime = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*told.NextAwardTimestamp);
  return &bought;
}

// What changed since the player last played is remembered as seen, so that it shows once.
bool PeriodAwardController::CheckOfflineUpdate() {
  // Both loops run to the end even when a change has been found, because they also save what is
  // seen now.
  bool hasChanged = false;
  for (auto& offer : offers) {
    if (boughtOffers.contains(offer.OfferId)) continue;
    auto seen = SeenTime(offer.OfferId);
    hasChanged |= !seen.HasValue();
    // Marks the offer as known though not bought. The next run finds a value and no longer counts
    // it as new.
    seen.Set(0);
  }
  for (auto& [id, bought] : boughtOffers) {
    hasChanged |= IsChangedOffline(bought);
    Save(bought);
  }
  return hasChanged;
}

// Without a saved time, an offer that still pays is a change, and one that has ended is not, as
// Save deletes the time of those. Otherwise a difference counts: 0 saved before buying and 1000
// now, or 1000 saved and none now.
bool PeriodAwardController::IsChangedOffline(const BoughtOffer& bought) {
  auto seen = SeenTime(bought.OfferId);
  if (!seen.HasValue()) return bought.NextAwardTimestamp.has_value();
  return seen.Get() != bought.NextAwardTimestamp;
}

void PeriodAwardController::Save(const BoughtOffer& bought) {
  auto seen = SeenTime(bought.OfferId);
  if (bought.NextAwardTimestamp) seen.Set(*bought.NextAwardTimestamp);
  else seen.Delete();
}

void PeriodAwardController::StartExecuting() {
  for (auto& [id, bought] : boughtOffers) UpdateTimer(bought, atOnce);
}

// A time still ahead is taken as it is, and one already past is put off from now. An award due 5
// seconds ago is asked for in 1 second after the start, but in 30 after an update.
void PeriodAwardController::UpdateTimer(BoughtOffer& bought, Duration ifOverdue) {
  if (!bought.NextAwardTime) return;
  Moment now = Clock::Now(), end = *bought.NextAwardTime > now ? *bought.NextAwardTime : now + ifOverdue;
  bought.AwardTimer = Player::Timers().MakeTimer(end);
  // Only the id is captured; UpdateOffer looks the record up afresh when the timer fires.
  StreamOf(bought.AwardTimer.get(), &ITimer::OnTimer).TakeUntil(resetSubject).On(this, [this, id = bought.OfferId] { UpdateOffer(id); });
}

// Called for purchases of other products too: an answer without a whole number as periodOfferId is
// passed over. The mark is set before asking, so that IsPaidFor holds until the server has told
// how the offer goes on.
void PeriodAwardController::OnPurchaseSuccess(const Json::Object& answer) {
  const Json* id = answer.Find("periodOfferId");
  int offerId = 0;
  if (!id || !id->Get(offerId)) return;
  paidOffers.insert(offerId);
  UpdateOffer(offerId);
}

void PeriodAwardController::UpdateOffer(int offerId) {
  auto known = boughtOffers.find(offerId);
  int64_t now = MainController::Instance()->TimeManager()->ClientTimeToServerTimestampSec(Clock::Now());
  // Judged before the question goes out, because Keep overwrites the timestamp with that of the
  // following award.
  bool isAwardDue = known != boughtOffers.end() && known->second.NextAwardTimestamp == now;
  auto onUpdated = [this, isAwardDue](const PeriodOffers::BoughtOffer& answer) {
    // Comes before Keep, so that the mark is lifted even if the offer is no longer on the list.
    paidOffers.erase(answer.OfferId);
    auto* bought = Keep(answer);
    if (!bought) return;
    UpdateTimer(*bought, later);
    OnBoughtOfferUpdated.Raise(*bought, isAwardDue);
    if (auto gifts = SimpleGiftManager::Current()) gifts->Update(isAwardDue);  // it comes as a letter
    BankOfferChangeUnseen.Set(true);
    // What the player has been told of in this run must not count as an offline change at the next
    // start.
    Save(*bought);
  };
  // An answer still under way when the state is asked for anew is dropped, as it could overwrite
  // newer data.
  NetworkController::Instance()->ObserveRequest(std::make_unique<UpdateBoughtOffer>(offerId)).TakeUntil(resetSubject).On(this, onUpdated);
}
