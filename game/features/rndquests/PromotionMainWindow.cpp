/*
 * Sets up the shared parts of a promotion's main window and starts a promotion that has only been
 * shown so far.
 */
#include "game/features/rndquests/PromotionMainWindow.h"

void PromotionMainWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  promotion = std::dynamic_pointer_cast<RandomQuestPromotion>(shown);
  if (promotion->Status() == PromotionStatus::showed) {
    promotion->Start();
    isFirstOpening = promotion->Explain();
  }
  title->SetAsLangKey(promotion->HeaderKey);
  timerPanel->SetActive(promotion->Timer() != nullptr);
  if (promotion->Timer()) timepressingTimer->SetTimer(promotion->Timer());
  progress->Init(*promotion, *this);
}

void PromotionMainWindow::ExplainRepeatedStage() {
  // Marked as shown before the hint opens, so later calls stop at this check.
  if (!promotion->Repeatable || !promotion->IsLastStage() || promotion->RepeatableTooltipShown) return;
  promotion->MarkRepeatableTooltipShown();
  progress->ShowHint();
}
