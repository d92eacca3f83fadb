/*
 * Ties promotion windows to what follows them: a button swaps its owner for the linked promotion,
 * and an award picks its animation by stage.
 */
#include "game/unused/PromotionParts.h"

#include "game/features/promotions/PromotionsController.h"

void OpenLinkedPromoWindow::Init(IOwner& owner) {
  auto promotion = owner.GetModel<PromotionPtr>();
  if (promotion->LinkedPromo.empty())
    throw std::logic_error("OpenLinkedPromoWindow: Start: missing linkedPromo in config of promo: " + promotion->ToString());
  Object().Find<Button>()->OnClick.On(this, [&owner, wanted = promotion->LinkedPromo] {
    // Looked up on each click, and before the owner closes, since closing may take this button and
    // its captures along.
    auto* linked = PromotionsController::Current()->GetPromotionByTemplatesPrefix(wanted);
    owner.CloseOwner();
    if (linked) linked->ShowWindow();
  });
}

void NewYearAwardAnimationHelper::Init(PromotionPtr shown, BaseWindow& window, bool closeCutScene) {
  RandomQuestAwardBehaviour::Init(std::move(shown), window, closeCutScene);
  closesCutScene = closeCutScene;
  // IsFinal reads the stage, so the base class is initialized first.
  animator->SetTrigger(IsFinal() ? "startFinal" : "start");
}

void StaticCutSceneWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  promotion = std::move(shown);
}
