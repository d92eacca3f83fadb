/*
 * Buys from the store with made-up receipts and checks what is credited, how often, and to which
 * city. Paid builds the request, ProcessPayment credits it, and the order number tells a repeated
 * receipt from a new purchase. Other tests follow a daily offer through its seven days, a hamper
 * and a chain through their states, and compare the gem day's offers with the usual packs. Cash is
 * read anew before the steps that are measured, since earlier purchases change it.
 */
#include "game/rules/Prices.h"
#include "practice/actions/Actions.h"
#include "tests/practice/support/Bookkeeping.h"

using PaymentsTest = Bookkeeping;

// What the store writes on a receipt, as the game hands it on.
static std::string Paid(const std::string& product, int order, std::optional<int> awardId = {}) {
  // The receipt goes into the call as a text of its own, so it is written to JSON first and then
  // once more as a string within the call.
  Json::Object receipt, call;
  receipt["productId"] = product;
  receipt["orderId"] = std::to_string(order);
  receipt["state"] = "paid";
  call["product_id"] = product;
  call["receipt"] = Json(receipt).Write();
  call["price"] = 1;
  call["currency"] = "USD";
  call["platform"] = "test";
  if (awardId) call["award_id"] = *awardId;
  return Json(call).Write();
}

TEST_F(PaymentsTest, ADailyOfferPaysEveryDayAndThenCanBeBoughtAnew) {
  constexpr int day = 24 * 3600, offer = 1;
  // Letters of the first round are still there in the second, so this is a running total.
  auto letters = [this] { return Ask("Encouragement\\GetEncouragements", "{}").Find("encouragements")->As<Json::Array>()->size(); };
  for (int round = 0; round < 2; ++round) {
    int cash = player.info.cash;
    Ask("Payment\\ProcessPayment", Paid("brimstead.daily.1", round));
    EXPECT_EQ(player.info.cash, cash + 20);
    // The payment itself brings 20 gems, and seven daily visits count DaysLeft down from 6 to 0.
    for (int left = 6; left >= 0; --left) {
      Wait(day);
      Ask("PeriodAwards\\UpdateBoughtOffer", fmt::format(R"({{"offer_id": {}}})", offer));
      EXPECT_EQ(player.periodOffers.at(0).DaysLeft, left);
      // In the second round with 3 days left that is 7 + 7 - 3 = 11.
      EXPECT_EQ(letters(), size_t(7 * round + 7 - left));
      if (round == 1 && left == 3) break;
    }
    if (round == 1) {  // he stays away for the rest
      Wait(3 * day);
      // The three days he missed are made up for: 11 + 3 letters, and the parcel makes 15.
      Books(player, tables).CatchUp();
      EXPECT_EQ(letters(), 15u) << "with the town's parcel";
    }
    // An offer with no days left stays in the list until the state is asked for, and the next
    // round expects its own at place 0.
    Ask("PeriodAwards\\GetState", "{}");
    EXPECT_TRUE(player.periodOffers.empty());
  }
}

TEST_F(PaymentsTest, ADailyOfferThatIsPaidForTwiceRunsTwiceAsLong) {
  Ask("Payment\\ProcessPayment", Paid("brimstead.daily.1", 1));
  auto next = player.periodOffers.at(0).NextAwardTimestamp;
  // An hour between the payments would show if the second one set the next award's time anew; it
  // just adds its 7 days.
  Wait(3600);
  Ask("Payment\\ProcessPayment", Paid("brimstead.daily.1", 2));
  ASSERT_EQ(player.periodOffers.size(), 1u);
  EXPECT_EQ(player.periodOffers[0].DaysLeft, 14);
  EXPECT_EQ(player.periodOffers[0].NextAwardTimestamp, next);
}

TEST_F(PaymentsTest, WhatTheStoreSellsIsCreditedOnceAndCounted) {
  constexpr int chain = 811, gems = 820, house = 822, hamper = 806, battery = 10801;
  int cash = player.info.cash;
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.2", 1, gems));
  EXPECT_EQ(player.info.cash, cash + 90);
  EXPECT_EQ(player.promotions.awardsEver.at(gems), 1);
  // Same product and same order number: the receipt is accepted again but brings nothing.
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.2", 1, gems));
  EXPECT_EQ(player.info.cash, cash + 90);
  EXPECT_NE(Refused("Payment\\ProcessPayment", Paid("brimstead.offer.2", 2, 829)), "") << "another award than was paid for";

  // A promotion that the store pays for ends with the payment.
  auto set = [&](int id, const char* state) {
    return Refused("Promotion\\PromotionState", fmt::format(R"({{"promotion_id": {}, "state": "{}"}})", id, state));
  };
  EXPECT_EQ(set(hamper, "started"), "");
  // The player can't end it himself; the same request passes after the payment below.
  EXPECT_NE(set(hamper, "finished"), "");
  player.inventory[battery] = 20;
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.1", 3));
  EXPECT_EQ(player.inventory[battery], 22) << "what is paid for has room";
  EXPECT_EQ(set(hamper, "finished"), "");

  // An offer of a chain costs its price, and the chain goes on.
  std::string ask = fmt::format(R"({{"award_id": {}, "promotion_id": {}}})", house, chain);
  EXPECT_NE(Refused("GetAward", ask), "") << "the chain hasn't begun";
  EXPECT_EQ(set(chain, "started"), "");
  // Read again, so that what was bought above doesn't count.
  cash = player.info.cash;
  Ask("GetAward", ask);
  EXPECT_EQ(player.info.cash, cash - 20);
  EXPECT_EQ(player.inventory[10904], 1);
  EXPECT_EQ(player.promotions.all[chain].state, "started");
  EXPECT_NE(Refused("GetAward", ask), "") << "only once";
  EXPECT_NE(Refused("GetAward", R"({"award_id": 823})"), "") << "an award without limits is the server's own";
}

TEST_F(PaymentsTest, GemDaysSellMoreThanEveryOtherDay) {
  constexpr int gemDays = 817;
  // What a pack holds on a usual day, by the id of its rate, after its discount.
  std::map<int, int> onOtherDays;
  for (auto& group : tables.Of<DbBankAndroid>().cash.rates.groups) {
    for (auto& rate : group.rates) onOtherDays[rate.id] = Prices::BankPack(rate.basePack, rate.discount);
  }
  auto* offers = ObjectIn(tables.Promotions().at(gemDays), "parameters")->Find("offers")->As<Json::Array>();
  for (auto& json : *offers) {
    auto& offer = *json.As<Json::Object>();
    // at() throws for an offer without a usual counterpart, so a wrong id ends the test.
    int usual = onOtherDays.at(NeededMember<int>(offer, "id")),
        gems = tables.Action(NeededMember<int>(offer, "actionId")).awards.at(0).count;
    EXPECT_EQ(NeededMember<int>(offer, "oldCount"), usual);
    // Whole percent, rounded down: 40 gems instead of 30 give 4000 / 30 - 100 = 33.
    EXPECT_EQ(NeededMember<int>(offer, "benefitTextValue"), gems * 100 / usual - 100);
  }
}

TEST_F(PaymentsTest, APurchaseIsNotCreditedAgainInTheOtherCity) {
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.2", 1));
  Ask("AttachProfile", R"({"bindRemote": true, "networkId": 0, "socialId": "old brimstead"})");
  Books books(player, tables);
  MoveToOtherCity(books);
  // Taken after the move, since it is the other city's cash that must stay the same when the old
  // order number turns up there.
  int cash = player.info.cash;
  Ask("Payment\\ProcessPayment", Paid("brimstead.offer.2", 1));
  EXPECT_EQ(player.info.cash, cash);
}
