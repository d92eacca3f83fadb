#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Event.h"

enum class PurchaseFailureReason {
  PurchasingUnavailable,
  ExistingPurchasePending,
  ProductUnavailable,
  SignatureInvalid,
  UserCancelled,
  PaymentDeclined,
  DuplicateTransaction,
  Unknown
};
constexpr auto NamesOf(PurchaseFailureReason) {
  using enum PurchaseFailureReason;
  return Names<PurchaseFailureReason>({{"PurchasingUnavailable", PurchasingUnavailable},
                                       {"ExistingPurchasePending", ExistingPurchasePending},
                                       {"ProductUnavailable", ProductUnavailable},
                                       {"SignatureInvalid", SignatureInvalid},
                                       {"UserCancelled", UserCancelled},
                                       {"PaymentDeclined", PaymentDeclined},
                                       {"DuplicateTransaction", DuplicateTransaction},
                                       {"Unknown", Unknown}});
}

struct StoreProduct {
  std::string id, storeSpecificId;
  bool isAvailable = false;
  std::string priceText, currency, title, description;
  double price = 0;
  std::string transactionId, receipt;  // of a purchase
};

// The device's store, where real money is paid. A purchase belongs to the game until the game confirms it: as long as it hasn't, the
// store delivers it again at every start.
class AppStore {
 public:
  Event<> OnInitialized;
  Event<std::string> OnInitializeFailed;  // with the reason
  Event<StoreProduct> OnPurchased;
  Event<StoreProduct, PurchaseFailureReason> OnPurchaseFailed;

  virtual ~AppStore() = default;
  virtual void Init(const std::vector<std::string>& consumables) = 0;
  virtual const StoreProduct* Find(const std::string& id) const = 0;  // null for what it doesn't sell
  virtual void StartPurchase(const std::string& id) = 0;
  virtual void Confirm(const StoreProduct& purchase) = 0;

  static AppStore& Instance();
};

// What the player does in the simulated store, and how the payment goes on.
enum class StoreChoice { Buy, Cancel, Decline, Crash, Forge, Slow };
constexpr auto NamesOf(StoreChoice) {
  using enum StoreChoice;
  return Names<StoreChoice>({{"buy", Buy}, {"cancel", Cancel}, {"decline", Decline}, {"crash", Crash}, {"forge", Forge}, {"slow", Slow}});
}

struct SimulatedStore {
  // Shows the product and tells what the player has chosen. Without anybody who asks, everything is bought.
  static inline std::function<void(const StoreProduct&, std::function<void(StoreChoice)>)> ask;
  static inline std::function<void()> crash = [] { std::_Exit(EXIT_FAILURE); };
};
