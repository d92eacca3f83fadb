#pragma once
#include <map>
#include <set>

#include "engine/base/Streams.h"
#include "game/base/Pref.h"
#include "game/base/TimerManager.h"
#include "game/net/NetResponse.h"
#include "game/profile/OfPlayer.h"
#include "game/rules/PeriodOffers.h"

struct BoughtOffer : PeriodOffers::BoughtOffer {
  std::optional<Moment> NextAwardTime;
  TimerPtr AwardTimer;  // until then
  const PeriodOffers::Offer* Data = nullptr;

  bool HasNextAward() const { return NextAwardTime.has_value(); }
};

// The player's daily awards: what is on offer, what has been bought, and when the server is to be asked for the next one. The awards
// themselves come by mail.
class PeriodAwardController : public OfPlayer<PeriodAwardController> {
 public:
  // An offer has come, moved on or ended; and whether an award must have come with it.
  Event<BoughtOffer, bool> OnBoughtOfferUpdated;
  ObservablePref<bool> BankOfferChangeUnseen{"PeriodAwardController.BankWindowOfferChanged",
                                             false};  // since the player last left the offers

  Stream<Unit> SetDataObservable();  // asks the server; once, when the state is there
  void StartExecuting();

  std::vector<const PeriodOffers::Offer*> Offers() const;  // those to show: not bought yet, or still paying
  const std::map<int, BoughtOffer>& BoughtOffers() const { return boughtOffers; }
  const PeriodOffers::Offer& GetOfferData(int offerId) const;
  bool IsPaidFor(const std::string& productId) const;                        // and the server hasn't told yet how the offer goes on
  std::vector<Resource> WholeAward(const PeriodOffers::Offer& offer) const;  // of all days together

 private:
  void SetData(PeriodOffers::State state);
  BoughtOffer* Keep(const PeriodOffers::BoughtOffer& told);  // null if it isn't on offer any more, which is reported
  bool CheckOfflineUpdate();
  bool IsChangedOffline(const BoughtOffer& bought);
  static void Save(const BoughtOffer& bought);
  void UpdateTimer(BoughtOffer& bought, Duration ifOverdue);
  void OnPurchaseSuccess(const Json::Object& answer);
  void UpdateOffer(int offerId);

  std::vector<PeriodOffers::Offer> offers;
  std::map<int, BoughtOffer> boughtOffers;
  std::set<int> paidOffers;
  Subject<Unit> resetSubject;  // ends the timers and questions of an earlier state
  Subscription purchases;
};
