/*
 * Simulates a store whose purchases outlive the program until they are confirmed. StartPurchase
 * gets a choice, Do writes the purchase to the disk, and only then does Deliver raise OnPurchased;
 * Confirm takes the entry out again. Init fills the catalogue and, once the service is ready,
 * delivers what is still in the file. A purchase cut off between payment and confirmation
 * therefore comes back at the next start.
 */
#include "platform/AppStore.h"

#include <fmt/format.h>

#include <map>

#include "engine/base/Clock.h"
#include "engine/base/DescribeJson.h"
#include "engine/base/Digest.h"
#include "engine/base/Log.h"
#include "engine/files/AppFolders.h"
#include "engine/files/KeptFile.h"
#include "platform/SimulatedService.h"

namespace {

// What the file holds for one purchase. Title and price aren't kept: Deliver takes them from the
// catalogue.
struct Purchase {
  std::string product, transaction, receipt;

  template <class Fields>
  void Describe(Fields& f) {
    f("product", product, Required);
    f("transaction", transaction, Required);
    f("receipt", receipt, Required);
  }
};

// Sells for play money. What has been paid for lies on the disk until the game confirms it.
class SimulatedAppStore : public AppStore, public SimulatedService {
 public:
  SimulatedAppStore() : SimulatedService("AppStore") {}

  void Init(const std::vector<std::string>& consumables) override {
    Note("starts with {} products", consumables.size());
    // The catalogue must be full before anything is delivered, because Deliver passes over a
    // product that Find doesn't know.
    for (auto& id : consumables) products[id] = Describe(id);
    Decide().Then(this, [this](bool isReady) {
      if (!isReady) return OnInitializeFailed.Raise(std::string(NameOf(PurchaseFailureReason::PurchasingUnavailable)));
      // The game hears that the store is ready before the first old purchase arrives.
      OnInitialized.Raise();
      DeliverUnconfirmed();
    });
  }

  const StoreProduct* Find(const std::string& id) const override {
    auto found = products.find(id);
    return found == products.end() ? nullptr : &found->second;
  }

  void StartPurchase(const std::string& id) override {
    Note("sells {}", id);
    auto* product = Find(id);
    if (!product) return OnPurchaseFailed.Raise({.id = id}, PurchaseFailureReason::ProductUnavailable);
    // The id is copied, since the answer may come after this call has returned.
    auto decide = [this, id](StoreChoice choice) { Do(id, choice); };
    if (SimulatedStore::ask) SimulatedStore::ask(*product, decide);
    else decide(StoreChoice::Buy);
  }

  void Confirm(const StoreProduct& bought) override {
    Note("{} is confirmed", bought.id);
    try {
      auto purchases = Unconfirmed();
      // Compared by transaction, not by product: the same product may be waiting twice, and only
      // one of them is confirmed.
      std::erase_if(purchases, [&](auto& one) { return one.transaction == bought.transactionId; });
      Keep(purchases);
    } catch (const std::exception& error) {
      Log::Error("The store comes back to {} at the next start: {}", bought.id, error.what());
    }
  }

 private:
  static std::filesystem::path File() { return AppFolders::Data() / "store.json"; }

  static std::vector<Purchase> Unconfirmed() {
    std::vector<Purchase> purchases;
    KeptFile::Read(File(), [&purchases](const std::string& text) {
      // Each call of the reader starts from an empty list, so nothing from an earlier call can mix
      // in.
      purchases.clear();
      ReadJson(Json::Parse(text), purchases);
    });
    return purchases;
  }
  static void Keep(const std::vector<Purchase>& purchases) { KeptFile::Write(File(), WriteJson(purchases).Write()); }

  void DeliverUnconfirmed() {
    std::vector<Purchase> purchases;
    try {
      // If reading fails, the list stays empty and nothing is delivered in this session.
      purchases = Unconfirmed();
    } catch (const std::exception& error) {
      Log::Error("What has been paid for comes with a later start: {}", error.what());
    }
    for (auto& purchase : purchases) Deliver(purchase);
  }

  static StoreProduct Describe(const std::string& id) {
    static const std::map<std::string, double> prices = {
        {"brimstead.cash.1", 0.99},  {"brimstead.cash.2", 1.99},  {"brimstead.cash.3", 4.99},  {"brimstead.cash.4", 9.99},
        {"brimstead.cash.5", 19.99}, {"brimstead.daily.1", 2.99}, {"brimstead.daily.2", 6.99}, {"brimstead.offer.1", 1.99},
        {"brimstead.offer.2", 1.99}, {"brimstead.offer.3", 2.99}, {"brimstead.offer.4", 0.99}, {"brimstead.offer.5", 2.99},
        {"brimstead.offer.6", 1.99}, {"brimstead.offer.7", 4.99}, {"brimstead.offer.8", 9.99}, {"brimstead.offer.9", 19.99},
        {"brimstead.bingo.1", 1.99}};
    auto price = prices.find(id);
    StoreProduct product{.id = id, .storeSpecificId = id, .isAvailable = true, .currency = "USD", .title = id, .description = id};
    // A product without an entry costs 0.99, so every id given to Init has a price. 4.99 becomes
    // the text "$4.99".
    product.price = price == prices.end() ? 0.99 : price->second;
    product.priceText = fmt::format("${:.2f}", product.price);
    return product;
  }

  // The id must be in the catalogue, because Find is dereferenced unchecked. StartPurchase has
  // made sure of it, and products are never removed.
  void Do(const std::string& id, StoreChoice choice) {
    Note("{}: {}", id, NameOf(choice));
    if (choice == StoreChoice::Cancel) return OnPurchaseFailed.Raise(*Find(id), PurchaseFailureReason::UserCancelled);
    if (choice == StoreChoice::Decline) return OnPurchaseFailed.Raise(*Find(id), PurchaseFailureReason::PaymentDeclined);
    Purchase purchase;
    try {
      auto purchases = Unconfirmed();
      // The number of waiting purchases goes into the hash too, so two sales of one product at the
      // same clock reading still differ while the first is unconfirmed.
      std::string transaction =
          Digest::Hex(Digest::Sha1(fmt::format("{} {} {}", id, Clock::Now().time_since_epoch().count(), purchases.size())));
      purchase = {id, transaction, Receipt(id, transaction, choice)};
      purchases.push_back(purchase);
      // Saved before it is delivered: if this fails, the game gets a failure and no goods.
      Keep(purchases);
    } catch (const std::exception& error) {
      Log::Error("{} isn't sold: {}", id, error.what());
      return OnPurchaseFailed.Raise(*Find(id), PurchaseFailureReason::Unknown);
    }
    // The purchase is already on the disk here, so a crash leaves it paid for but undelivered, and
    // the next start brings it.
    if (choice == StoreChoice::Crash) return SimulatedStore::crash();
    Deliver(purchase);
  }

  // What the game's server asks about a purchase is written here.
  static std::string Receipt(const std::string& id, const std::string& transaction, StoreChoice choice) {
    Json::Object receipt;
    receipt["productId"] = id;
    receipt["orderId"] = transaction;
    // Forge and Slow are saved and delivered just like Buy; only this word in the receipt tells
    // them apart.
    receipt["state"] = choice == StoreChoice::Forge ? "forged" : choice == StoreChoice::Slow ? "slow" : "bought";
    return Json(std::move(receipt)).Write();
  }

  void Deliver(const Purchase& purchase) {
    auto* known = Find(purchase.product);
    // A purchase of an unknown product isn't lost: it stays in the file for a start whose
    // catalogue has it.
    if (!known) return;
    // A copy, so that the catalogue entry never carries the transaction and receipt of one sale.
    StoreProduct bought = *known;
    bought.transactionId = purchase.transaction;
    bought.receipt = purchase.receipt;
    OnPurchased.Raise(bought);
  }

  std::map<std::string, StoreProduct> products;
};

}  // namespace

AppStore& AppStore::Instance() {
  static auto& instance = *new SimulatedAppStore;
  return instance;
}
