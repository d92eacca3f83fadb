#pragma once
#include "game/rules/Resource.h"

// Products of the bank that pay an award at once, and then another every day.
namespace PeriodOffers {

struct InAppData {
  std::string AppleInAppId, GooglePlayInAppId;

  template <class Fields>
  void Describe(Fields& f) {
    f("ios", AppleInAppId);
    f("google_play", GooglePlayInAppId);
  }
};

struct PeriodAwardData {
  int DurationDays = 0;
  std::vector<Resource> Awards;  // of one day

  template <class Fields>
  void Describe(Fields& f) {
    f("durationDays", DurationDays);
    f("awards", Awards);
  }
};

struct Offer {
  int OfferId = 0;
  InAppData inApp;
  std::vector<Resource> InstantAward;
  PeriodAwardData periodAward;
  std::string TitleLangKey;
  int Bonus = 0;

  const std::string& InAppId() const { return inApp.GooglePlayInAppId; }

  template <class Fields>
  void Describe(Fields& f) {
    f("id", OfferId, Required);
    f("IAP", inApp, Required);
    f("awards", InstantAward);
    f("periodAwards", periodAward, Required);
    f("titleLangKey", TitleLangKey);
    f("bonus", Bonus);
  }
};

// One that a player has bought.
struct BoughtOffer {
  int OfferId = 0, DaysLeft = 0;
  std::optional<int64_t> NextAwardTimestamp;  // nothing once all has been paid

  template <class Fields>
  void Describe(Fields& f) {
    f("id", OfferId, Required);
    f("updateAt", NextAwardTimestamp);
    f("daysLeft", DaysLeft);
  }
};

struct State {
  std::vector<Offer> offers;
  std::vector<BoughtOffer> boughtOffers;

  template <class Fields>
  void Describe(Fields& f) {
    f("offers", offers, Required);
    f("boughtOffers", boughtOffers, Required);
  }
};

}  // namespace PeriodOffers
