#pragma once
#include <deque>
#include <map>
#include <set>

#include "game/base/RequestResult.h"
#include "game/base/Singleton.h"
#include "game/net/NetResponse.h"
#include "game/rules/Resource.h"
#include "platform/AppStore.h"

enum class PurchaseStatus {
  BillingNotInitialized,
  PurchaseAlreadyInProgress,
  PurchaseVerificationFailed,
  EmptyPayment,
  OtherError,
  Success,
  Exists  // the server had credited it already
};

struct PurchaseResult {
  PurchaseStatus Status{};
  std::optional<PurchaseFailureReason> ErrorReason{};  // what the store said, with OtherError
  std::vector<Resource> Resources{};                   // what the server grants, with Success
  bool IsRestoringPurchase = false;                    // nobody waited for it: a purchase of an earlier run
  bool IsShowingDefaultSuccessWindow = true;
};

enum class BuyState { Idle, Buying, Bought };
struct BuyData {
  std::string ProductId;
  BuyState State = BuyState::Idle;
};

// Tells those who look after payments how far a purchase has come. Steps that end it are below zero.
void TrackBilling(const std::string& productId, int step, const std::string& result = "");

// Sells for real money. The store takes the payment, the game's server checks the receipt, and only then the store may forget the purchase.
//
// It lives as long as the program: what has been paid for in one session is credited in the next. Awards are given by whoever shows the
// success, and by nobody else.
class BillingController : public Singleton<BillingController>, public Living {
 public:
  Event<> OnInitialized;
  Event<std::string> OnPurchaseStarted;
  Event<std::string> OnPurchaseAccepted;  // by the server; those who count purchases have done so before anybody sees the result
  Event<std::string, PurchaseResult> OnPurchaseResult;
  Event<std::string, Json::Object> OnPurchaseSuccess;  // with the server's answer

  BillingController();

  void Init();   // at every start
  void Clear();  // at the end of a session

  RequestResult<PurchaseResult> InitiatePurchase(const std::string& productId, bool showDefaultSuccessWindow);
  std::optional<RequestResult<PurchaseResult>> GetPurchaseResult(const std::string& productId) const;  // of one under way
  // The server has rejected the receipt, and is asked again at the next start. What there is only once isn't sold a second time before that.
  bool IsPaidFor(const std::string& productId) const { return std::ranges::count(pendingPurchases, productId, &StoreProduct::id); }
  bool IsUnderWay(const std::string& productId) const { return GetPurchaseResult(productId) || IsPaidFor(productId); }
  const StoreProduct* GetProduct(const std::string& productId) const;
  void ProcessPendingPurchases();  // once the game has loaded

  bool IsInitialized() const { return isInitialized; }
  Stream<Unit> InitializedObservable() const { return initialized; }  // fails with the store
  Stream<BuyData> BuyingState() const { return buyStateSubject; }
  int PurchasesAtSessionCount() const { return purchasesAtSessionCount; }

 private:
  void OnStoreInitialized();
  void OnStoreFailed(const std::string& reason);
  void ProcessPurchase(const StoreProduct& purchase);
  void OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason);
  void TryValidatePurchase(const StoreProduct& purchase);
  void ValidatePurchase(const StoreProduct& purchase, bool wasRestart);
  void OnServerValidationResponse(const StoreProduct& purchase, const Json::Object& answer);
  void VerificationError(const StoreProduct& purchase, const Json::Object& answer);
  void TryAgain(const StoreProduct& purchase);
  Routine TryAgainProcessPurchasesRoutine();
  void ConfirmPendingPurchase(const StoreProduct& purchase);
  PurchaseResult ResultOf(const std::string& productId, PurchaseStatus status);
  void ProcesPurchaseResult(const std::string& productId, const PurchaseResult& result);

  bool isInitialized = false;
  ReplaySubject<Unit> initialized;
  Subject<BuyData> buyStateSubject;
  struct Awaited {
    RequestResult<PurchaseResult> result;
    bool isOfEarlierRun = false;
  };
  std::map<std::string, Awaited> purchaseResults;  // by product: none is sold again before it is clear what has become of the last one
  std::vector<StoreProduct> pendingPurchases;      // paid for and not confirmed
  std::set<std::string> askedTransactions;         // the server hasn't answered yet
  std::deque<StoreProduct> tryAgainWithTimeoutPurchases;
  double tryAgainTimeoutSeconds = 0;
  Running tryingAgain;
  std::multiset<std::string> productIdsToNotShowDefaultSuccessWindow;
  int purchasesAtSessionCount = 0;
};
