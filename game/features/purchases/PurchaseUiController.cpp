/*
 * Turns purchase results into windows and awards. OnPurchaseResult picks out those that nobody
 * else shows. A success goes to ShowWhatIsBought, where the awards are handed over as a window
 * closes, or directly when none may open; what the server had credited before goes to
 * ShowWhatIsThere, which announces it without giving it again. TrackBilling notes how far each one
 * gets.
 */
#include "game/features/purchases/PurchaseUiController.h"

#include "game/city/hud/AwardController.h"
#include "game/city/hud/RewardWindow.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/ActionData.h"
#include "game/config/BankDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/purchases/BankItems.h"
#include "game/profile/AwardsToCome.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/IconsManager.h"
#include "game/ui/WindowManager.h"

namespace {

// The thank-you window has room for one count, so it serves only a bank rate with exactly one
// resource. Everything else goes to the reward window, or is given without one while MayAnswer
// says no.
void ShowWhatIsBought(const std::string& productId, const std::vector<Resource>& resources, bool isOfEarlier) {
  auto& windows = Windows();
  auto* rate = DataBaseController::Instance().bankDB->GetRateByProductId(productId);
  if (!rate || resources.size() != 1) {
    if (!EntityActionManager::MayAnswer()) return AwardController::GiveInReach(resources);
    return windows.OpenWindowOnTop(RewardWindow::ForPurchase(resources));
  }
  // The function is copied along with the window's data, and the shared pointer lets all copies
  // take from the same awards. Step 23 is noted when they are given, not when the window opens.
  auto give = [productId, awards = std::make_shared<AwardsToCome>(resources)] {
    TrackBilling(productId, 23);
    AwardController::GiveInReach(awards->Take());
  };
  PurchaseSuccessfulWindow::Data thanks{Localization::Loc(rate->IAP_Name), BaseBankItem::IMAGES + rate->icon, resources[0], give};
  // Nobody waits for that of an earlier run, unless he lacks it for what he holds.
  if (isOfEarlier && windows.PlayersHand() == WindowManager::Hand::Free) windows.Enqueue<PurchaseSuccessfulWindow>(thanks);
  else PurchaseSuccessfulWindow::Thank(thanks);
}

// Used once no bank rate has been found. Of a period offer only the instant part counts, as the
// daily awards come by mail. An unknown product gives an empty list, and then no window is shown.
std::vector<Resource> AwardsOf(const std::string& productId) {
  if (auto* action = DataBaseController::Instance().GetDataByProductId(productId)) return action->awards;
  for (auto* offer : PeriodAwardController::Current()->Offers()) {
    if (offer->InAppId() == productId) return offer->InstantAward;
  }
  return {};
}

// An earlier run ended before the answer: all of it has been given, and nobody has said a word.
void ShowWhatIsThere(const std::string& productId) {
  auto* rate = DataBaseController::Instance().bankDB->GetRateByProductId(productId);
  auto awards = rate ? std::vector{Resource(AwardType::cash, rate->FinalPack())} : AwardsOf(productId);
  if (awards.empty()) return;
  auto thanks = RewardWindow::ForPurchase(awards);
  if (rate) thanks->Header = Localization::Loc(rate->IAP_Name);
  // Takes the awards out and drops them, so that closing this window has nothing left to give: the
  // player has them already.
  thanks->ToCome->Take();
  thanks->OkTextGetter = [] { return Localization::Loc("#OK"); };
  Windows().AddWindowToQueue(thanks);
}

}  // namespace

// Without a window OnClose is called on the spot, so that the awards aren't lost. It must be set,
// for calling an empty std::function throws.
void PurchaseSuccessfulWindow::Thank(const Data& data) {
  if (EntityActionManager::MayAnswer()) Windows().Open<PurchaseSuccessfulWindow>(data);
  else data.OnClose();
}

void PurchaseSuccessfulWindow::Init(Data given) {
  data = std::move(given);
  DataWindow::Init(data);
  Header->SetText(data.Header);
  IconsManager::SetIconToImage(PortraitImage.Get(), data.IconPath, false);
  CashCount->SetText(ChangingCounter::Format(data.Bought.count));
}

// The function is taken out before it is called, so a second close, even one from within it, gives
// nothing more.
void PurchaseSuccessfulWindow::OnClose() {
  if (auto onClose = std::exchange(data.OnClose, nullptr)) onClose();
}

void PurchaseUiController::StartTracking() {
  BillingController::Instance().OnPurchaseResult.On(this, &PurchaseUiController::OnPurchaseResult);
}

void PurchaseUiController::OnPurchaseResult(const std::string& productId, const PurchaseResult& result) {
  TrackBilling(productId, 21);
  if (result.Status == PurchaseStatus::Exists && result.IsRestoringPurchase) return ShowWhatIsThere(productId);
  // A purchase of an earlier run is shown whatever the window flag says, since its buyer's code no
  // longer waits. A fresh one with the flag off is left to whoever started it, and so are
  // failures.
  bool isOurs = result.IsRestoringPurchase || result.IsShowingDefaultSuccessWindow;
  if (result.Status != PurchaseStatus::Success || !isOurs) return;
  TrackBilling(productId, 22);
  ShowWhatIsBought(productId, result.Resources, result.IsRestoringPurchase);
}
