/*
 * Plays purchases from the store's dialogue to the credited gems. A test chooses the dialogue's
 * answer, Buy starts the request and lets time run, and the outcome shows both in the request
 * itself and in the results that OnPurchaseResult has raised. After a restart the old request is
 * out of play, so what is still owed can be seen in the event alone. The fixture's folder on disk
 * stays through Restart and is removed with the test.
 */
#include <gmock/gmock.h>

#include "engine/files/AppFolders.h"
#include "game/config/MarketDataDb.h"
#include "game/features/purchases/BillingController.h"
#include "game/features/purchases/PeriodAwardController.h"
#include "tests/city/support/Town.h"

using testing::Contains;
using testing::ElementsAre;

// A town whose player has the store's dialogue in hand. The bank sells "Iap" for 30 gems.
class PurchasesTest : public Town {
 protected:
  PurchasesTest() {
    AppFolders::Use(disk);
    // The simulated crash does nothing here, so the test process lives on and can look at what was
    // left half done.
    SimulatedStore::crash = [] {};
    SimulatedStore::ask = [this](auto&, auto decide) { decide(choice); };
    // Listens before Begin, which may already bring answers to purchases that were left open.
    Billing().OnPurchaseResult.On(this, [this](const std::string&, const PurchaseResult& result) { results.push_back(result); });
    Begin();
  }
  ~PurchasesTest() override {
    // Billing is a singleton that outlives the fixture, and the store's dialogue holds this. Both
    // are let go before the folder is removed.
    Billing().Clear();
    SimulatedStore::ask = nullptr;
    AppFolders::Use({});
    std::filesystem::remove_all(disk);
  }

  static BillingController& Billing() { return BillingController::Instance(); }
  void Begin() {
    // The products must be in the table before Init. Pending purchases are processed here just
    // when this call has finished the loading itself.
    MarketDataDb::Instance().db.elements = {{product, product}, {daily, daily}};
    Billing().Init();
    if (!main->IsGameLoaded()) {
      main->FinishLoading();
      Billing().ProcessPendingPurchases();
    }
    Run(1);
  }
  // Keeps the results gathered so far. A test that wants to see what the restart alone brings has
  // to clear them first.
  void Restart() {
    Billing().Clear();
    Leave();
    Enter();
    Begin();
  }
  // Also returns when the store hasn't answered within the 12 seconds, so look at bought.Done()
  // before trusting the result.
  PurchaseResult Buy(const std::string& id, StoreChoice by) {
    choice = by;
    bought = Billing().InitiatePurchase(id, false);
    Run(12);
    return bought.Result();
  }
  static int Sum(const std::vector<PurchaseResult>& all) {
    int gems = 0;
    for (auto& result : all)
      for (auto& resource : result.Resources) gems += resource.count;
    return gems;
  }

  static constexpr const char *product = "Iap", *daily = "brimstead.daily.1";
  // The process id keeps test processes that run side by side out of each other's folder.
  std::filesystem::path disk = std::filesystem::path(testing::TempDir()) / ("brimstead-store-" + std::to_string(getpid()));
  StoreChoice choice{};
  RequestResult<PurchaseResult> bought;
  std::vector<PurchaseResult> results;
};

TEST_F(PurchasesTest, EachWayToPayEndsAsItShould) {
  using enum PurchaseStatus;
  struct {
    StoreChoice choice;
    PurchaseStatus status;
    int gems;
    bool staysOpen;  // and is asked for again after a restart
  } cases[] = {
      {StoreChoice::Buy, Success, 30, false},
      {StoreChoice::Cancel, OtherError, 0, false},
  };
  for (auto& [way, status, gems, staysOpen] : cases) {
    auto result = Buy(product, way);
    EXPECT_EQ(result.Status, status) << NameOf(way);
    EXPECT_EQ(Sum({result}), gems);
    // Emptied between purchase and restart, so that whatever is found afterwards was brought by
    // the restart.
    results.clear();
    Restart();
    EXPECT_EQ(!results.empty(), staysOpen) << NameOf(way);
  }
}

TEST_F(PurchasesTest, WhatWasPaidBeforeACrashComesOnce) {
  Buy(product, StoreChoice::Crash);
  EXPECT_FALSE(bought.Done());
  EXPECT_TRUE(results.empty());
  Restart();
  ASSERT_EQ(results.size(), 1u);
  EXPECT_EQ(results[0].Status, PurchaseStatus::Success);
  EXPECT_TRUE(results[0].IsRestoringPurchase);
  EXPECT_EQ(Sum(results), 30);
  // A purchase that had not been closed by the first restart would add a second result here.
  Restart();
  EXPECT_EQ(results.size(), 1u);
}

TEST_F(PurchasesTest, WhatTheStoreDeliversTwiceIsCreditedOnce) {
  std::vector<StoreProduct> delivered;
  std::vector<std::string> counted;
  AppStore::Instance().OnPurchased.On(this, [&](const StoreProduct& purchase) { delivered.push_back(purchase); });
  Billing().OnPurchaseSuccess.On(this, [&](const std::string& id, const Json::Object&) { counted.push_back(id); });
  Buy(product, StoreChoice::Buy);
  // Raises a copy, because the listener above appends to the same vector and may move its elements
  // while the event is still being handled.
  AppStore::Instance().OnPurchased.Raise(StoreProduct(delivered.at(0)));
  Run(1);
  ASSERT_EQ(results.size(), 2u);
  EXPECT_EQ(results[1].Status, PurchaseStatus::Exists);
  EXPECT_EQ(Sum(results), 30);
  EXPECT_THAT(counted, ElementsAre(product));
}

TEST_F(PurchasesTest, AStoreThatTakesItsTimeIsAskedAgain) {
  Buy(product, StoreChoice::Slow);
  EXPECT_FALSE(bought.Done());
  EXPECT_EQ(Billing().InitiatePurchase(product, false).Result().Status, PurchaseStatus::PurchaseAlreadyInProgress);
  Run(40);  // 30 s later it has still no answer
  EXPECT_FALSE(bought.Done());
  // Buy has run 12 seconds and the line above 40, so there is no answer after 52, but there is one
  // by 122.
  Run(70);
  ASSERT_TRUE(bought.Done());
  EXPECT_EQ(Sum({bought.Result()}), 30);

  Buy(product, StoreChoice::Slow);
  results.clear();
  Restart();  // the second question
  EXPECT_TRUE(results.empty());
  EXPECT_EQ(Billing().InitiatePurchase(product, false).Result().Status, PurchaseStatus::PurchaseAlreadyInProgress) << "nobody pays twice";
  Run(45);
  EXPECT_EQ(Sum(results), 30) << "a restart doesn't forget whom to ask";
}

TEST_F(PurchasesTest, AnAwardFollowsEveryDay) {
  auto& awards = *PeriodAwardController::Current();
  EXPECT_EQ(awards.Offers().size(), 2u);
  EXPECT_TRUE(awards.BankOfferChangeUnseen);
  // Marked as seen, so that the check after the purchase shows that buying sets it again.
  awards.BankOfferChangeUnseen.Set(false);
  EXPECT_EQ(Sum({Buy(daily, StoreChoice::Buy)}), 20);
  ASSERT_TRUE(awards.BoughtOffers().contains(1));
  EXPECT_EQ(awards.BoughtOffers().at(1).DaysLeft, 7);
  EXPECT_TRUE(awards.BankOfferChangeUnseen);

  Clock::Move(std::chrono::hours(24));
  profile->timerManager->Update();
  Run(12);
  EXPECT_EQ(awards.BoughtOffers().at(1).DaysLeft, 6);

  // The answer holds an offer with an award of an unknown type, and a bought offer 1 that is
  // missing from the offers. Neither may keep the loading from being reported.
  server.Control(R"(answer {"response": {"batchResponse": [{"offers": [
    {"id": 9, "IAP": {}, "awards": [{"type": "stardust", "count": 1}], "periodAwards": {}}],
    "boughtOffers": [{"id": 1, "daysLeft": 5}]}]}})");
  bool isLoaded = false;
  awards.SetDataObservable().On(this, [&isLoaded] { isLoaded = true; });
  TellAll();
  EXPECT_TRUE(isLoaded) << "nobody is kept out by an offer that is new to the game, or has left the list after he bought it";
}
