/*
 * Builds a tutorial of two steps: the first opens the promotion's window, the second is the
 * caller's step inside it.
 */
#include "game/features/promotions/PromotionTutorial.h"

#include "game/features/promotions/Promotion.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/ui/WindowManager.h"

PromotionTutorial::PromotionTutorial(Promotion& promotion, std::shared_ptr<WindowedTutorialStep> inWindow) {
  // In other states no step is added, and the tutorial stays empty.
  if (promotion.Status() != PromotionStatus::showed && promotion.Status() != PromotionStatus::started) return;
  std::string path = promotion.WindowTemplatePath();
  // Asked before the first step can open the window, so it tells whether the player had it open
  // already.
  CloseWindowsAutomaticly = !Windows().IsWindowOpen(path);
  Step(Pieces::Do([path, promotion = promotion.shared_from_this()] {
    // Asked again when the step runs, as the window may have been opened or queued since.
    if (!Windows().IsWindowInQueueOrOpen(path)) promotion->ShowWindow();
  }));
  inWindow->lockVisual = false;
  Step(std::move(inWindow));
}
