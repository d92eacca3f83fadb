/*
 * Ties purchases and daily awards to the life of the game, through steps run at start, at profile
 * load and at session end, and registers their windows and components by name. The presenter
 * belongs to one session: one step makes it, another lets it listen for purchase results, and the
 * session's end destroys it. The billing controller outlives it and is only cleared.
 */
#include "engine/base/Waits.h"
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/base/SessionEnd.h"
#include "game/base/StartUp.h"
#include "game/features/purchases/BankShop.h"
#include "game/features/purchases/BankWindow.h"
#include "game/features/purchases/CashConversionWindow.h"
#include "game/features/purchases/PurchaseUiController.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/ITutorials.h"
#include "game/ui/RegisterWindow.h"

namespace {

// The sign on the HUD that something has changed among the daily awards. A new player has other things to learn first. On the offers themselves it
// says that they are new.
class BankBadge : public Component {
 public:
  // Nothing is set before the tutorial stream fires. From then on each change of the flag goes
  // through show, and the last call applies the present value without waiting for a change.
  void OnStart() override {
    ITutorials::Current().StartTutorFinishedObservable().On(this, [this] {
      auto& period = *PeriodAwardController::Current();
      auto& unseen = period.BankOfferChangeUnseen;
      // With untilBought set, a single bought offer keeps the badge off, even while a change is
      // unseen.
      auto show = [this, &period](bool to) { badge->SetActive(to && (!untilBought || period.BoughtOffers().empty())); };
      unseen.Changes().On(this, show);
      show(unseen);
    });
  }

  template <class Fields>
  void Describe(Fields& f) {
    f("badge", badge, Required);
    f("untilBought", untilBought);
  }

 private:
  Ref<SceneObject> badge;
  bool untilBought = false;
};

std::unique_ptr<PurchaseUiController> presenter;  // of this session

// The profile must hold a list of exactly two whole numbers, before and after, such as [100, 250].
// If it is absent or has another form, no window is queued and the start goes on.
void ShowConversion(StartUp& start) {
  const Json* json = start.profile->Find(CashConversionWindow::VAR);
  auto* values = json ? json->As<Json::Array>() : nullptr;
  std::array<int, 2> amounts{};
  if (!values || values->size() != 2 || !(*values)[0].Get(amounts[0]) || !(*values)[1].Get(amounts[1])) return;
  Windows().Enqueue<CashConversionWindow>(amounts);
}

// The timers wait for the player's OnInit: a controller just made knows of no bought offers, so
// StartExecuting would find nothing to do here.
void MakePeriodAwards(ProfileLoad& load) {
  load.Make<BankShop>();
  auto& awards = load.Make<PeriodAwardController>();
  load.player.OnInit.On(&awards, &PeriodAwardController::StartExecuting);
}

// Holds the load until the state has come. SetData runs inside the stream, before the value gets
// here, so the offers are in place once the wait ends.
Routine AwaitPeriodAwards(Ref<ProfileLoad>) {
  Result<bool> answer;
  auto& awards = *PeriodAwardController::Current();
  awards.SetDataObservable().On(&awards, [answer] { answer.Give(true); });
  NetworkController::Instance()->SendCurrentBatch();  // the player waits for it
  co_await answer;
}

}  // namespace

static const StepOf<StartUp> billing("BillingController.Init", [](StartUp&) { BillingController::Instance().Init(); });
static const StepOf<StartUp> conversion("CashConversionWindow.Init", ShowConversion);
static const StepOf<StartUp> pending("BillingController.ProcessPendingPurchases",
                                     [](StartUp&) { BillingController::Instance().ProcessPendingPurchases(); });
static const StepOf<StartUp> present("PurchaseUiController", [](StartUp&) { presenter = std::make_unique<PurchaseUiController>(); });
// Uses the presenter without a check, so the step that makes it must have run before.
static const StepOf<StartUp> tracking("PurchaseUiController.StartTracking", [](StartUp&) { presenter->StartTracking(); });
static const StepOf<ProfileLoad> periodAwards("period awards", MakePeriodAwards);
static const StepOf<ProfileLoad> awaitPeriodAwards("wait for the period awards", AwaitPeriodAwards);
static const StepOf<SessionEnd> noPresenter("PurchaseUiController.Dispose", [](SessionEnd&) { presenter.reset(); });
static const StepOf<SessionEnd> clear("BillingController.Clear", [](SessionEnd&) { BillingController::Instance().Clear(); });

// The registered name need not be that of the class: ExchageItem goes by "ExchangeItem".
static const AtStart components([] {
  RegisterWindow<BankWindow>("BankWindow");
  RegisterWindow<PurchaseSuccessfulWindow>("PurchaseSuccessfulWindow");
  RegisterWindow<CashConversionWindow>("CashConversionWindow").Operation("Convert", &CashConversionWindow::Convert);
  ComponentClass::Register<BankItem>("BankItem");
  ComponentClass::Register<SpecialBankItem>("SpecialBankItem").Extends<BankItem>();
  ComponentClass::Register<ExchageItem>("ExchangeItem");
  ComponentClass::Register<BuyInAppButton>("BuyInAppButton");
  ComponentClass::Register<PeriodAwardItem>("PeriodAwardItem");
  ComponentClass::Register<BankBadge>("BankBadge");
});
