/*
 * Credits what a player has bought in the store and pays out the offers that bring something day
 * by day. The receipt of a payment has to fit the product that the call names, and the order's id
 * then goes into the Payments section, so that asking again credits nothing more. What was bought
 * is looked up first among the period offers, then among the actions with a store product, and
 * last as plain gems. A period offer leaves an entry in the player's books, from which PayDays
 * sends the letters that are due, at the start and when the game asks about that offer.
 */
#include <algorithm>

#include "game/rules/Prices.h"
#include "game/rules/records/DbActions.h"
#include "practice/actions/Gifts.h"
#include "practice/actions/Payments.h"

namespace practice {

namespace {

constexpr int dailyAward = 13;  // a kind of gift

const std::vector<PeriodOffers::Offer>& Offers() {
  using PeriodOffers::Offer;
  static const Offer short_{.OfferId = 1,
                            .inApp = {"brimstead.daily.1", "brimstead.daily.1"},
                            .InstantAward = {{AwardType::cash, 20}},
                            .periodAward = {7, {{AwardType::cash, 24}}},
                            .TitleLangKey = "#BANK_DAILY_1",
                            .Bonus = 150};
  static const Offer long_{.OfferId = 2,
                           .inApp = {"brimstead.daily.2", "brimstead.daily.2"},
                           .InstantAward = {{AwardType::cash, 50}},
                           .periodAward = {30, {{AwardType::cash, 22}, {AwardType::energy, 10}}},
                           .TitleLangKey = "#BANK_DAILY_2",
                           .Bonus = 300};
  // PayDays finds an offer at OfferId - 1, so the ids have to run from 1 upwards in the order of
  // this list.
  static const std::vector all = {short_, long_};
  return all;
}

// Null when the product isn't a period offer. The pointer leads into the static list and stays
// good.
const PeriodOffers::Offer* FindOffer(const std::string& product) {
  auto found = std::ranges::find(Offers(), product, &PeriodOffers::Offer::InAppId);
  return found == Offers().end() ? nullptr : &*found;
}

// What the store writes on a receipt.
struct Receipt {
  std::string productId, orderId, state;

  template <class Fields>
  void Describe(Fields& f) {
    f("productId", productId, Required);
    f("orderId", orderId, Required);
    f("state", state, Required);
  }
};

// The player has paid the store. Whatever it is asked, the server credits an order once.
struct ProcessPayment {
  std::string productId, receipt, currency, platform;
  std::optional<std::string> signature;
  double price = 0;
  std::optional<int> awardId;

  template <class Fields>
  void Describe(Fields& f) {
    f("award_id", awardId);
    f("product_id", productId, Required);
    f("receipt", receipt, Required);
    f("price", price, Required);
    f("currency", currency, Required);
    f("signature", signature);
    f("platform", platform, Required);
  }

  Json::Object Do(Books& books) {
    Receipt order;
    try {
      ReadJson(Json::Parse(receipt), order);
    } catch (const std::exception&) {
      // A receipt that can't be read gets the same answer as one for another product, not an
      // error.
      return Refuse("INVALID");
    }
    if (order.productId != productId || order.state == "forged") return Refuse("INVALID");
    auto& [orders, questions] = books.player.sections.Of<Payments>();
    // The count stays in the books between calls: a slow order is put off at 1 and 2 and goes
    // through at 3.
    if (order.state == "slow" && ++questions[order.orderId] <= 2) return Refuse("NETWORK");

    Json::Object answer;
    bool isKnown = std::ranges::find(orders, order.orderId) != orders.end();
    if (!isKnown) answer = Credit(books);
    // Noted only after Credit has returned: if that throws, the order stays unknown and can be
    // asked for again.
    if (!isKnown) orders.push_back(order.orderId);
    // A known order is a success too, but its answer names no awards.
    answer["success"] = true;
    answer["exists"] = isKnown;
    return answer;
  }

  static Json::Object Refuse(const char* code) { return MakeObject({{"success", false}, {"code", code}}); }

  Json::Object Credit(Books& books) const {
    if (auto* offer = FindOffer(productId)) {
      BuyDays(books, *offer);
      auto answer = books.Award(offer->InstantAward);
      answer["periodOfferId"] = offer->OfferId;
      return answer;
    }
    if (auto* action = FindAction(books.tables)) {
      // Counts towards the limits of the action, but true keeps CountAward from refusing what has
      // been paid for.
      CountAward(books, *action, true);
      return books.Award(Resource::CreateAll(action->awards));
    }
    return books.Award({Resource(AwardType::cash, books.tables.GemsFor(productId))});
  }

  // One that still runs goes on for so many more days.
  static void BuyDays(Books& books, const PeriodOffers::Offer& offer) {
    auto& all = books.player.periodOffers;
    auto bought = std::ranges::find(all, offer.OfferId, &PeriodOffers::BoughtOffer::OfferId);
    if (bought == all.end()) bought = all.insert(all.end(), {.OfferId = offer.OfferId});
    // The first letter comes a day after buying. Buying offer 1 again with 3 days left makes it 10
    // and leaves the time of the next letter alone.
    if (!bought->NextAwardTimestamp) bought->NextAwardTimestamp = books.now + day;
    bought->DaysLeft += offer.periodAward.DurationDays;
  }

  // What the call says it bought has to be what the receipt is for.
  const DbAction* FindAction(const Tables& tables) const {
    for (auto& action : tables.Of<DbActions>().actions) {
      bool isSold = action.iap && (action.iap->googlePlay == productId || action.iap->ios == productId);
      // Without an award id the first action sold under this product is taken; with one, both have
      // to fit.
      if (isSold && awardId.value_or(action.id) == action.id) return &action;
    }
    return nullptr;
  }
};

// Each day brings its award, as a letter.
void PayDays(Books& books, PeriodOffers::BoughtOffer& bought) {
  // One letter for each day that has come due: if the next was due two days ago, three go out now,
  // unless DaysLeft runs out before. Clearing the timestamp ends the loop and marks the offer as
  // paid out.
  for (auto& next = bought.NextAwardTimestamp; next && *next <= books.now + Books::patience;) {
    SendGift(books, dailyAward, Offers().at(size_t(bought.OfferId - 1)).periodAward.Awards);
    *next += day;
    if (--bought.DaysLeft <= 0) next.reset();
  }
}

void PayMissedDays(Books& books) {
  for (auto& bought : books.player.periodOffers) PayDays(books, bought);
}

struct GetPeriodOffers {
  Json::Object Do(Books& books) {
    auto hasPaidOut = [](auto& bought) { return !bought.NextAwardTimestamp; };
    // Done before the state is written, so that the answer holds only offers with a letter still
    // to come.
    std::erase_if(books.player.periodOffers, hasPaidOut);  // it can be bought anew
    return *WriteJson(PeriodOffers::State{Offers(), books.player.periodOffers}).As<Json::Object>();
  }
};

struct UpdateBoughtOffer {
  int offerId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("offer_id", offerId, Required);
  }

  Json::Object Do(Books& books) {
    auto& all = books.player.periodOffers;
    auto bought = std::ranges::find(all, offerId, &PeriodOffers::BoughtOffer::OfferId);
    if (bought == all.end()) throw Refusal("that offer was not bought");
    PayDays(books, *bought);
    return *WriteJson(*bought).As<Json::Object>();
  }
};

}  // namespace

static const Joins payments({
    .methods =
        [](Methods& methods) {
          methods.Add<ProcessPayment>("Payment\\ProcessPayment");
          methods.Add<GetPeriodOffers>("PeriodAwards\\GetState");
          methods.Add<UpdateBoughtOffer>("PeriodAwards\\UpdateBoughtOffer");
        },
    .onStart = PayMissedDays,
});

}  // namespace practice
