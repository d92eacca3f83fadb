/*
 * Shows one page at a time: opening resets to the first, each click swaps the current page for the
 * next, and a click on the last destroys the tooltip.
 */
#include "game/ui/PagedTooltip.h"

#include "engine/input/EventSystem.h"
#include "game/assets/AudioController.h"
#include "game/config/Localization.h"

void PagedTooltip::Init(Button& openButton) {
  TooltipPanel::Init({&openButton});
  currentPage = 0;
  for (auto& page : Pages) page->SetActive(page == Pages.front());
}

void PagedTooltip::OnNextClick() {
  if (IsLastPage()) return Object().Destroy();
  Pages[currentPage]->SetActive(false);
  Pages[++currentPage]->SetActive(true);
  // Checked again after the step, so the label changes on arriving at the last page.
  if (IsLastPage()) ButtonMsg->SetText(Localization::Loc("#BINGO_FULL_RULES_CLOSE"));
  EventSystem::IgnoreSecondTap();  // it would pass over the page unread
  AudioController::TryPlaySound(AudioClipType::GenericClick);
}
