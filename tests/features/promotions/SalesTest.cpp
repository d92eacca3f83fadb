/*
 * Buys through a simulated store and follows the purchase into sales: a chain of offers, and
 * special prices in the bank. The tests choose how the store answers, let the town run until
 * payment and server are through, and look at what the player has and what may still be bought.
 * Billing is shared by the whole process, so it is cleared and set up anew with each return, in a
 * fixed order.
 */
#include <gtest/gtest.h>

#include "engine/files/AppFolders.h"
#include "game/config/MarketDataDb.h"
#include "game/features/promotions/BankCashSale.h"
#include "game/features/purchases/BankShop.h"
#include "game/features/purchases/BillingController.h"
#include "tests/features/promotions/support/OfferedTown.h"

using enum PromotionStatus;

namespace {

constexpr int chain = 9040, bankSale = 9041, bankSaleOfPacks = 9042, pack = 10203;
// Both bank sales offer the same pack through the same action. The first may be used twice as a
// whole, while the second allows its one pack once, so a single purchase counts for both.
constexpr const char* sales = R"([
  {"id": 9040, "type": "sale_chain", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [],
   "parameters": {"no_assets_validation": true, "time_pressing": 60, "awards": [
     {"actionId": 9040, "imagePrefabName": "A", "multiPurchases": true},
     {"actionId": 9041, "imagePrefabName": "B"}, {"actionId": 9042, "imagePrefabName": "C"}]}},
  {"id": 9041, "type": "bank_cash_sale", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [],
   "parameters": {"no_assets_validation": true, "saleDesc": "D", "limit": 2, "offers": [
     {"actionId": 9040, "id": 10203, "imagePrefabName": "A", "benefitTextKey": "B", "titleLocKey": "C"}]}},
  {"id": 9042, "type": "bank_cash_sale", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [],
   "parameters": {"no_assets_validation": true, "saleDesc": "D", "offers": [
     {"actionId": 9040, "id": 10203, "limit": 1, "imagePrefabName": "A", "benefitTextKey": "B", "titleLocKey": "C"}]}}])";

}  // namespace

class SalesTest : public Town {
 protected:
  SalesTest() : Town(WithPromotions(sales)) {
    // The town already exists when this runs, so it is left and entered once more at the end to
    // work with the new folder, store and market data.
    AppFolders::Use(disk);
    SimulatedStore::ask = [this](auto&, auto decide) { decide(choice); };
    MarketDataDb::Instance().db.elements = {{"Sale", "Sale"}};
    ComeBack();
  }
  ~SalesTest() override {
    BillingController::Instance().Clear();
    // The function set above holds on to this fixture, so it must go before the fixture does.
    SimulatedStore::ask = nullptr;
    AppFolders::Use({});
    std::filesystem::remove_all(disk);
  }

  void ComeBack() {
    TellAll();
    BillingController::Instance().Clear();
    Leave();
    BillingController::Instance().Init();  // its offers listen to it from the start
    Enter();
    if (!main->IsGameLoaded()) main->FinishLoading();
    Run(1);
  }
  // One letter for each offer, in the order of the chain.
  std::string Available() {
    std::string all;
    for (auto& offer : Offered<SaleChainPromotion>(chain).Offers()) all += offer->IsAvailable() ? 'y' : 'n';
    return all;
  }
  void Buy(IBuyAction& action) {
    action.Execute();
    // Time for the store to answer and the goods to arrive before the rest is sent to the server.
    Run(12);
    TellAll();
  }
  int Gems() { return profile->currencyManager->GetCurrencyCount(AwardType::cash); }

  // The process id keeps test runs side by side out of each other's folder.
  std::filesystem::path disk = std::filesystem::path(testing::TempDir()) / ("brimstead-sales-" + std::to_string(getpid()));
  StoreChoice choice = StoreChoice::Buy;
};

TEST_F(SalesTest, OffersLastAsLongAsTheirLimitsAndThePlayersRoom) {
  auto& sale = Offered<SaleChainPromotion>(chain);
  sale.Start();
  EXPECT_EQ(Available(), "yyn") << "ten of the item are all he may have";
  int money = Money(), gems = Gems();
  Buy(*sale.Offers()[1]->BuyAction);
  EXPECT_EQ(Money(), money + 40);
  EXPECT_EQ(Gems(), gems - 5);
  EXPECT_EQ(Available(), "ynn");
  // The second offer is used up after one purchase. Taking five of the item away makes room, and
  // only then does the third become available.
  profile->inventory->AddItem(7, -5);
  EXPECT_EQ(Available(), "yny");
  Buy(*sale.Offers()[0]->BuyAction);
  EXPECT_EQ(Available(), "yny") << "it can be had twice";
  ComeBack();
  EXPECT_EQ(Available().substr(0, 2), "yn");
}

// He doesn't wait for the store, and meanwhile the sale ends.
TEST_F(SalesTest, WhatIsPaidComesAlsoAfterTheSale) {
  auto sale = Offered<SaleChainPromotion>(chain).shared_from_this();
  sale->Start();
  int gems = Gems();
  choice = StoreChoice::Slow;
  Offered<SaleChainPromotion>(chain).Offers()[0]->BuyAction->Execute();
  // The sale ends after 60 seconds, while the store is still thinking. Nothing has been paid out
  // by then.
  Run(65);
  EXPECT_EQ(sale->Status(), failed);
  EXPECT_EQ(Gems(), gems);
  // Lets go of the sale, so the purchase has to arrive without this test keeping it alive.
  sale.reset();
  Run(60);
  EXPECT_EQ(Gems(), gems + 90);
}

TEST_F(SalesTest, TheBankCountsWhatIsBoughtAndEndsItsSaleOnce) {
  auto& sale = Offered<BankCashSalePromotion>(bankSale);
  EXPECT_FALSE(BankShop::Current()->GetSpecialOffer(pack));
  // The sale waits for the bank to be opened. Until then the pack has no special offer.
  BankShop::Current()->OnBankOpens.Raise();
  EXPECT_EQ(sale.Status(), started);
  ASSERT_TRUE(BankShop::Current()->GetSpecialOffer(pack));
  EXPECT_EQ(BankShop::Current()->GetSpecialOffer(pack)->count, 90);
  auto ofPacks = Offered<BankCashSalePromotion>(bankSaleOfPacks).shared_from_this();
  Buy(*sale.AvailableOffers().at(0)->Data->BuyAction);
  EXPECT_EQ(ofPacks->Status(), finished) << "each pack has been had as often as it may";
  ofPacks.reset();

  ComeBack();
  auto& later = Offered<BankCashSalePromotion>(bankSale);
  EXPECT_EQ(later.AvailableOffers().at(0)->BuyCount, 1);
  EXPECT_EQ(BankShop::Current()->description, "D");
  // The second purchase reaches the limit of two and ends the sale, so it is held here to ask for
  // its state. The bank then forgets both offer and description.
  auto kept = later.shared_from_this();
  Buy(*later.AvailableOffers().at(0)->Data->BuyAction);
  EXPECT_EQ(kept->Status(), finished);
  EXPECT_FALSE(BankShop::Current()->GetSpecialOffer(pack));
  EXPECT_EQ(BankShop::Current()->description, "");
}
