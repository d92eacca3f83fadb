#include "game/features/purchases/PurchaseUiController.h"

#include "game/city/hud/AwardController.h"
#include "game/city/hud/RewardWindow.h"
#include "game/config/BankDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/features/purchases/BankItems.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

void PurchaseSuccessfulWindow::Init(Data given) {
  data = std::move(given);
  DataWindow::Init(data);
  Header->SetText(data.Header);
  IconsManager::SetIconToImage(PortraitImage.Get(), data.IconPath, false);
  CashCount->SetText(std::to_string(data.Bought.count));
}

void PurchaseSuccessfulWindow::OnClose() {
  if (auto onClose = std::exchange(data.OnClose, nullptr)) onClose();
}

void PurchaseUiController::StartTracking() {
  BillingController::Instance().OnPurchaseResult.On(this, &PurchaseUiController::OnPurchaseResult);
}

void PurchaseUiController::OnPurchaseResult(const std::string& productId, const PurchaseResult& result) {
  TrackBilling(productId, 21);
  bool isOurs = result.IsRestoringPurchase || result.IsShowingDefaultSuccessWindow;
  if (result.Status != PurchaseStatus::Success || !isOurs) return;
  TrackBilling(productId, 22);
  auto& windows = UIController::Instance()->WindowManager();
  auto* rate = DataBaseController::Instance().bankDB->GetRateByProductId(productId);
  if (!rate || result.Resources.size() != 1) return windows.OpenWindowOnTop(RewardWindow::ForPurchase(result.Resources));
  windows.Enqueue<PurchaseSuccessfulWindow>({Localization::Loc(rate->IAP_Name), BaseBankItem::IMAGES + rate->icon, result.Resources[0],
                                             [productId, resources = result.Resources] {
                                               TrackBilling(productId, 23);
                                               AwardController::GiveInReach(resources);
                                             }});
}
