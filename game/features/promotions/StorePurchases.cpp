/*
 * Connects promotions to billing through one object, created at start and set as the current
 * IPurchases. Purchases go out to BillingController, and its events come back as a used action or
 * as OnPurchased.
 */
#include "game/base/AtStart.h"
#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/Neighbours.h"
#include "game/features/purchases/BillingController.h"

namespace {

// What promotions sell goes through the same counter as all else.
class StorePurchases : public IPurchases {
 public:
  StorePurchases() {
    current = this;
    auto& billing = BillingController::Instance();
    billing.OnPurchaseAccepted.On(this, [](const std::string& productId) {
      auto* action = DataBaseController::Instance().GetDataByProductId(productId);
      // A product without an action, or a time without a current events controller, is passed over
      // silently.
      if (auto* uses = ActionsEventsController::Current(); uses && action) uses->Use(action->id);
    });
    billing.OnPurchaseSuccess.On(this, [this](const std::string& productId, const Json::Object&) { OnPurchased.Raise(productId); });
  }

  int AtSessionCount() const override { return BillingController::Instance().PurchasesAtSessionCount(); }
  void Purchase(const std::string& productId) override { BillingController::Instance().InitiatePurchase(productId, true); }
};

}  // namespace

// Never deleted, so the billing handlers keep a living owner until exit.
static const AtStart purchases([] { static auto& kept = *new StorePurchases; (void)kept; });
