/*
 * Runs a tooltip from opening to destruction, deaf to taps while either animation plays; without
 * an animator it is open from Init on and is destroyed within Close().
 */
#include "game/city/tooltips/AnimatedTooltip.h"

void AnimatedTooltip::Init() {
  animator = Object().Find<AnimationStates>();
  canvasGroup = &Object().GetOrAdd<CanvasGroup>();
  canvasGroup->SetBlocksRaycasts(!animator);
  opened = !animator;
}

void AnimatedTooltip::OnOpeningEnd() {
  canvasGroup->SetBlocksRaycasts(true);
  opened = true;
  if (closingStarted) Close();
  else OnOpened.Raise(this);
}

void AnimatedTooltip::Close(bool withoutAnimation) {
  closingStarted = true;
  // A repeated call ends here, and so does one during the opening, which OnOpeningEnd makes good.
  if (!std::exchange(opened, false)) return;
  canvasGroup->SetBlocksRaycasts(false);
  OnStartClose.Raise(this);
  OnClose();
  if (animator && !withoutAnimation) animator->SetTrigger("close");
  else OnClosingEnd();
}

void AnimatedTooltip::OnClosingEnd() {
  OnClosed.Raise();
  Object().Destroy();
}
