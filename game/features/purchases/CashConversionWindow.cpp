/*
 * Shows the cash count before and after a recount, then lets the difference fly to the counter as
 * fake awards. CloseAction is where both ways out meet: it stores the server time under VAR and
 * closes the window.
 */
#include "game/features/purchases/CashConversionWindow.h"

#include "game/base/MainController.h"
#include "game/city/hud/AwardController.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyCounter.h"

void CashConversionWindow::Init(Data beforeAndAfter) {
  DataWindow::Init(beforeAndAfter);
  values = beforeAndAfter;
  CashBefore->SetText(ChangingCounter::Format(values[0]));
  CashAfter->SetText(ChangingCounter::Format(values[1]));
}

// The gems fly to their counter, where they have been counted already. Only what lands closes the window.
void CashConversionWindow::Convert() {
  for (auto* child : Object().ChildList()) child->SetActive(false);
  Object().Find<Graphic>()->SetEnabled(false);
  // From 100 to 250 the gain is 150. Without a gain nothing would fly, and nothing would land to
  // close the window, so it is closed directly.
  int gain = values[1] - values[0];
  if (gain <= 0) return CloseAction();
  AwardController::GiveFakeAwards({{AwardType::cash, gain}}, {this, &CashConversionWindow::CloseAction});
}

void CashConversionWindow::CloseAction() {
  int64_t now = MainController::Instance()->TimeManager()->ClientTimeToServerTimestampSec(Clock::Now());
  NetworkController::Instance()->Request().SetVar(VAR, Json(now));
  Close();
}
