/*
 * Takes a purchase from the store through the check on the server to whoever waits for its result.
 * InitiatePurchase() records the wait in purchaseResults, the store answers with a purchase or a
 * failure, and ProcesPurchaseResult() closes the entry. A delivered purchase stays in
 * pendingPurchases until the server accepts it and it is confirmed to the store, so it can be
 * asked about again after a restart. If the server can't reach the store, the purchase goes into a
 * queue and is tried again after growing waits. Init() has to succeed before anything can be
 * bought.
 */
#include "game/features/purchases/BillingController.h"

#include "engine/base/JsonMembers.h"
#include "engine/base/Waits.h"
#include "game/base/CrashReportHelper.h"
#include "game/base/DebugController.h"
#include "game/base/ISupport.h"
#include "game/base/MainController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/MarketDataDb.h"
#include "game/features/purchases/PurchaseRequests.h"
#include "game/net/Awards.h"
#include "game/net/NetworkController.h"
#include "game/ui/Analytics.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "platform/Device.h"

namespace {

constexpr const char* NETWORK = "NETWORK";  // the server could not reach the store
// The wait doubles with each try: 30, 60, 120 seconds and so on, until the server accepts a
// purchase.
constexpr double firstRetrySeconds = 30;

std::vector<std::string> ProductIds() {
  std::vector<std::string> ids;
  for (auto& product : MarketDataDb::Instance().db.elements) {
    if constexpr (BuildConfig::Platform == BuildPlatform::Android) ids.push_back(product.productIdAndroid);
    if constexpr (BuildConfig::Platform == BuildPlatform::iOs) ids.push_back(product.productIdIos);
  }
  // Products that aren't sold on this platform have an empty id, which the store must not be asked
  // for.
  std::erase(ids, "");
  return ids;
}

using Notes = std::vector<std::pair<std::string, std::string>>;

std::string GetProductString(const StoreProduct& product, const Notes& notes) {
  Json::Object text;
  text["receipt"] = product.receipt;
  text["availableToPurchase"] = product.isAvailable;
  text["definition.id"] = product.id;
  text["definition.type"] = "Consumable";
  text["definition.storeSpecificId"] = product.storeSpecificId;
  text["transactionID"] = product.transactionId;
  text["metadata.localizedDescription"] = product.description;
  // Written last, so a note with the same key replaces the value from the product.
  for (auto& [key, value] : notes) text[key] = value;
  return Json(std::move(text)).Write();
}

// A missing key and a value that isn't a boolean both count as false.
bool IsTrue(const Json::Object& answer, std::string_view key) {
  const Json* value = answer.Find(key);
  return value && value->AsBool() && *value->AsBool();
}

const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }

// At once to whoever waits for it in a window. Later it would only cover the next question about what he holds. An error screen has no windows.
void Tell(MessageWindowData message) {
  // The message is captured by value, because the callback may run long after this function has
  // returned.
  auto open = Callback<>::OfValues([message] {
    if (auto ui = UIController::Instance()) ui->WindowManager().Open<MessageWindow>(message);
  });
  if (EntityActionManager::MayAnswer()) open();
  else EntityActionManager::WhenHandIsFree(open);
}

}  // namespace

// Reports how far a purchase has come: 0 when it is asked for, 10 when it goes to the server, 15
// with the answer, 16 or 17 for a known or a new purchase, 20 when a waiting caller gets the
// result. Negative steps are refusals, failures and retries. Without a ready network the report is
// dropped.
void TrackBilling(const std::string& productId, int step, const std::string& result) {
  auto net = NetworkController::Instance();
  if (net && net->Initialized()) net->SendRequest(std::make_unique<LogProcessPaymentRequest>(productId, step, result), true, false);
}

// Subscribes before Init() starts the store, so that no early answer or delivery is missed.
BillingController::BillingController() {
  auto& store = AppStore::Instance();
  store.OnInitialized.On(this, &BillingController::OnStoreInitialized);
  store.OnInitializeFailed.On(this, &BillingController::OnStoreFailed);
  store.OnPurchased.On(this, &BillingController::ProcessPurchase);
  store.OnPurchaseFailed.On(this, &BillingController::OnPurchaseFailed);
}

void BillingController::Init() {
  buyStateSubject = {};
  // A subject that has failed can't deliver a later success, hence the new one. After a success
  // the old one is kept for those who subscribe late.
  if (!isInitialized) initialized = ReplaySubject<Unit>();  // an earlier failure is forgotten
  AppStore::Instance().Init(ProductIds());
}

void BillingController::OnStoreInitialized() {
  // Set before anyone is told, because the listeners ask for products and running purchases at
  // once and would get nothing otherwise.
  isInitialized = true;
  OnInitialized.Raise();
  initialized.Next({});
  initialized.Complete();
}

void BillingController::OnStoreFailed(const std::string& reason) {
  if (BuildConfig::Platform == BuildPlatform::Android && !SystemInfo::Instance().IsGooglePlayServicesAvailable()) {
    CrashReportHelper::Instance().AddMarker("billing-failed-no-google-services");
  }
  std::string message = "Billing initialization failed. Error: " + reason;
  Report::Warn(message);
  // Reaches the error handlers of those who wait for the store, such as the bank window. They stay
  // with this failure until Init() is called again.
  initialized.Fail(std::make_exception_ptr(std::runtime_error(message)));
}

// Forgets what belongs to the session but keeps pendingPurchases, which the next start goes
// through. Whoever still waits for a result gets none from here.
void BillingController::Clear() {
  purchaseResults.clear();
  buyStateSubject = {};
  purchasesAtSessionCount = 0;
  // A transaction left in this set would be skipped by ValidatePurchase() when the next start asks
  // for it.
  askedTransactions.clear();
  tryAgainTimeoutSeconds = 0;
  tryingAgain.Stop();
  tryAgainWithTimeoutPurchases.clear();  // they are pending, too, so the next start asks for them
}

const StoreProduct* BillingController::GetProduct(const std::string& productId) const {
  return isInitialized ? AppStore::Instance().Find(productId) : nullptr;
}

// Empty before the store is ready, so a caller has to ask again afterwards. The entry may also
// stem from a purchase of an earlier run.
std::optional<RequestResult<PurchaseResult>> BillingController::GetPurchaseResult(const std::string& productId) const {
  auto waiting = purchaseResults.find(productId);
  if (!isInitialized || waiting == purchaseResults.end()) return {};
  return waiting->second.result;
}

RequestResult<PurchaseResult> BillingController::InitiatePurchase(const std::string& productId, bool showDefaultSuccessWindow) {
  // A refusal is a finished result. It makes no entry in purchaseResults and raises no event, so a
  // purchase already running for the same product isn't disturbed.
  auto refuse = [&](PurchaseStatus status, int step, const std::string& why = "") {
    TrackBilling(productId, step, why);
    return RequestResult<PurchaseResult>({.Status = status, .IsShowingDefaultSuccessWindow = showDefaultSuccessWindow});
  };
  TrackBilling(productId, 0, "");
  if (!isInitialized) return refuse(PurchaseStatus::BillingNotInitialized, -1);
  // One entry per product: a second purchase would replace the wait of the first, whose caller
  // would never get an answer.
  if (purchaseResults.contains(productId)) return refuse(PurchaseStatus::PurchaseAlreadyInProgress, -2);
  if constexpr (BuildConfig::Store == Store::amazon) {
    // In this store a product is also refused while an earlier purchase of it is unconfirmed, even
    // if nobody waits for it.
    auto pending = std::ranges::find(pendingPurchases, productId, &StoreProduct::id);
    if (pending != pendingPurchases.end()) {
      Report::Error("[Purchases] BillingController: InitiatePurchase called for pending " + productId);
      return refuse(PurchaseStatus::PurchaseAlreadyInProgress, -3, GetProductString(*pending, {{"fail_reason", "have_pending_purchase"}}));
    }
  }
  // Remembered by product until ResultOf() reads and removes it.
  if (!showDefaultSuccessWindow) productIdsToNotShowDefaultSuccessWindow.insert(productId);
  RequestResult<PurchaseResult> result;
  // The entry and the events have to come before StartPurchase(), since an answer given at once
  // looks for the entry and would otherwise pass the caller by.
  purchaseResults.insert_or_assign(productId, Awaited{result});
  if (auto* product = GetProduct(productId)) Analytics::TrackCheckout(productId, product->price, product->currency, product->isAvailable);
  buyStateSubject.Next({productId, BuyState::Buying});
  OnPurchaseStarted.Raise(productId);
  AppStore::Instance().StartPurchase(productId);  // which may have an answer at once
  return result;
}

void BillingController::ProcessPurchase(const StoreProduct& purchase) {
  // The store may deliver a transaction again. The newest copy replaces the older one, so each
  // transaction is listed once.
  std::erase_if(pendingPurchases, [&](auto& one) { return one.transactionId == purchase.transactionId; });
  pendingPurchases.push_back(purchase);
  TryValidatePurchase(purchase);
}

// Before the game has loaded nobody would show the result. ProcessPendingPurchases() makes up for it.
void BillingController::TryValidatePurchase(const StoreProduct& purchase) {
  auto main = MainController::Instance();
  if (main && main->IsGameLoaded()) ValidatePurchase(purchase, false);
}

void BillingController::ProcessPendingPurchases() {
  if (DebugController::Instance().AbortPurchases == AbortPurchases::BeforeValidation) return;
  // A copy, because an answer may confirm a purchase and remove it from the list during the loop.
  auto pending = pendingPurchases;
  for (auto& purchase : pending) ValidatePurchase(purchase, true);
}

// Once: the store may deliver again what the start is asking about, and the player would be thanked twice.
void BillingController::ValidatePurchase(const StoreProduct& purchase, bool wasRestart) {
  // The insertion fails if the question is still open. The answer removes the id again, which lets
  // a retry pass.
  if (!askedTransactions.insert(purchase.transactionId).second) return;
  bool isAwaited = purchaseResults.contains(purchase.id);
  TrackBilling(purchase.id, 10,
               GetProductString(purchase, {{"wasRestart", TrueOrFalse(wasRestart)}, {"in_purchaseResults", TrueOrFalse(isAwaited)}}));
  if (!isAwaited) {
    // Nobody has asked for this purchase in this run. The entry makes the product count as being
    // bought and keeps a second purchase of it from starting before the answer.
    purchaseResults.insert({purchase.id, {.isOfEarlierRun = true}});
    buyStateSubject.Next({purchase.id, BuyState::Buying});
  }
  auto* action = DataBaseController::Instance().GetDataByProductId(purchase.id);
  // The purchase is captured by value, as the caller's object may be gone when the answer comes.
  auto onAnswer = [this, purchase](const Answer& answer) { OnServerValidationResponse(purchase, *answer); };
  auto& net = *NetworkController::Instance();
  // The action is optional: a product that belongs to none is sent without an id.
  net.Request().PaymentProcess(
      {.productId = purchase.id, .receipt = purchase.receipt, .currency = purchase.currency, .price = purchase.price},
      action ? std::optional(action->id) : std::nullopt, {this, onAnswer});
  net.SendCurrentBatch();  // the player waits for it
}

void BillingController::OnServerValidationResponse(const StoreProduct& purchase, const Json::Object& answer) {
  // Comes first for every outcome, or a retry would be taken for a question still open.
  askedTransactions.erase(purchase.transactionId);
  TrackBilling(purchase.id, 15, Json(answer).Write());
  if (!IsTrue(answer, "success")) {
    TrackBilling(purchase.id, -4, "");
    return VerificationError(purchase, answer);
  }
  // The connection works again, so the next failure starts with the short wait.
  tryAgainTimeoutSeconds = 0;
  if (DebugController::Instance().AbortPurchases == AbortPurchases::AfterValidation) return;
  // Only now may the store forget the purchase. Confirmed earlier, it would be lost if the server
  // had refused it or never answered.
  ConfirmPendingPurchase(purchase);
  Analytics::TrackPurchase(purchase.id, purchase.price, purchase.currency, purchase.transactionId);
  // The server has counted this transaction before. The waiting caller is released, but there are
  // no resources and neither OnPurchaseAccepted nor OnPurchaseSuccess is raised.
  if (IsTrue(answer, "exists")) {
    TrackBilling(purchase.id, 16, "");
    return ProcesPurchaseResult(purchase.id, ResultOf(purchase.id, PurchaseStatus::Exists));
  }
  OnPurchaseAccepted.Raise(purchase.id);
  // Has to be made while the entry still exists, because ResultOf() reads from it whether this is
  // a restored purchase. ProcesPurchaseResult() removes it.
  PurchaseResult success = ResultOf(purchase.id, PurchaseStatus::Success);
  success.Resources = Awards::Read(answer);
  TrackBilling(purchase.id, 17, "");
  ProcesPurchaseResult(purchase.id, success);
  OnPurchaseSuccess.Raise(purchase.id, answer);
}

void BillingController::VerificationError(const StoreProduct& purchase, const Json::Object& answer) {
  // Not a final answer: the entry stays, so the product still counts as being bought and the
  // caller goes on waiting.
  if (TextIn(answer, "code") == NETWORK) return TryAgain(purchase);

  auto onResult = Callback<bool>::OfValues([](bool isOk) {
    if (isOk) ISupport::Current().OnShowConversationClick();
  });
  Tell({.LabelText = Localization::Loc("#PAYMENT_ERROR"),
        .OnResult = onResult,
        .OkYesButtonText = Localization::Loc("#MOBILE_CONTACT_US"),
        .CloseButton = true});
  // The wait ends, but the purchase isn't confirmed. It stays pending, and the next start asks the
  // server again.
  ProcesPurchaseResult(purchase.id, ResultOf(purchase.id, PurchaseStatus::PurchaseVerificationFailed));
}

void BillingController::TryAgain(const StoreProduct& purchase) {
  TrackBilling(purchase.id, -10, "");
  // Zero means that no wait is running up. Otherwise the doubled value from the last try is kept.
  if (tryAgainTimeoutSeconds == 0) tryAgainTimeoutSeconds = firstRetrySeconds;
  tryAgainWithTimeoutPurchases.push_back(purchase);
  auto main = MainController::Instance();
  // One routine serves the whole queue; if it is still running, it finds the new purchase there by
  // itself.
  if (main && tryingAgain.IsOver()) tryingAgain = main->Start(TryAgainProcessPurchasesRoutine());
}

// Takes one purchase after each wait. With two in the queue the first is tried after 30 seconds
// and the second 60 seconds later. If a try fails after the queue has run empty, TryAgain() starts
// the routine anew with the longer wait.
Routine BillingController::TryAgainProcessPurchasesRoutine() {
  while (!tryAgainWithTimeoutPurchases.empty()) {
    co_await Seconds(tryAgainTimeoutSeconds);
    // The queue may have been emptied during the wait.
    if (tryAgainWithTimeoutPurchases.empty()) co_return;
    auto purchase = std::move(tryAgainWithTimeoutPurchases.front());
    tryAgainWithTimeoutPurchases.pop_front();
    // Doubled before the try, so that a success can still set it back to zero.
    tryAgainTimeoutSeconds *= 2;
    TryValidatePurchase(purchase);
  }
}

void BillingController::ConfirmPendingPurchase(const StoreProduct& purchase) {
  AppStore::Instance().Confirm(purchase);
  std::erase_if(pendingPurchases, [&](auto& one) { return one.transactionId == purchase.transactionId; });
}

void BillingController::OnPurchaseFailed(const StoreProduct& product, PurchaseFailureReason reason) {
  TrackBilling(product.id, -3, GetProductString(product, {{"fail_reason", std::string(NameOf(reason))}}));
  // Whoever cancelled knows it already and needs no message. The result is OtherError all the
  // same, and only ErrorReason tells the cases apart.
  if (reason != PurchaseFailureReason::UserCancelled) {
    Tell({.LabelText = Localization::Loc("#UNKNOWN_STORE_ERROR_DESC"),
          .HeaderText = Localization::Loc("#UNKNOWN_STORE_ERROR_HEADER"),
          .OkYesButtonText = Localization::Loc("#OK"),
          .CloseButton = true});
  }
  PurchaseResult result = ResultOf(product.id, PurchaseStatus::OtherError);
  result.ErrorReason = reason;
  ProcesPurchaseResult(product.id, result);
}

// Not a mere reading: it uses up the note that the caller shows its own success window. Call it
// once per result, before the entry is removed.
PurchaseResult BillingController::ResultOf(const std::string& productId, PurchaseStatus status) {
  auto shownByCaller = productIdsToNotShowDefaultSuccessWindow.find(productId);
  bool isDefault = shownByCaller == productIdsToNotShowDefaultSuccessWindow.end();
  if (!isDefault) productIdsToNotShowDefaultSuccessWindow.erase(shownByCaller);
  auto waiting = purchaseResults.find(productId);
  // Restored means that no caller of this run waits: there is no entry, or ValidatePurchase() made
  // it.
  bool isRestored = waiting == purchaseResults.end() || waiting->second.isOfEarlierRun;
  return {.Status = status, .IsRestoringPurchase = isRestored, .IsShowingDefaultSuccessWindow = isDefault};
}

// Bought is followed by Idle at once, so a listener sees the success as a passing state.
// OnPurchaseResult is raised while the entry still exists, and a listener that asks for the
// product then still finds it being bought.
void BillingController::ProcesPurchaseResult(const std::string& productId, const PurchaseResult& result) {
  bool isSuccess = result.Status == PurchaseStatus::Success;
  if (isSuccess) buyStateSubject.Next({productId, BuyState::Bought});
  buyStateSubject.Next({productId, BuyState::Idle});
  OnPurchaseResult.Raise(productId, result);
  purchasesAtSessionCount += isSuccess;
  // Taken out before the caller is told, so that it can buy the same product again straight from
  // its answer.
  auto waiting = purchaseResults.extract(productId);
  // A failure may concern a product that nobody waits for; the events above are all it gets.
  if (waiting.empty()) return;
  if (!waiting.mapped().isOfEarlierRun) TrackBilling(productId, 20, "");
  waiting.mapped().result.OnResult(result);
}
