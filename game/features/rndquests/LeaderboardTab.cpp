/*
 * Shows the player's place in the league on a tab, with a sign for a rise or a fall since the last
 * look. Init sets the locked or open state; UpdateTab shows the loader until there is a league,
 * then fills each of the contents. The last rank seen is kept in the promotion.
 */
#include "game/features/rndquests/LeaderboardTab.h"

#include "game/features/rndquests/CitizenQuestWindow.h"
#include "game/profile/ProfileController.h"

// Whoever wasn't in the league yet, or has left it, has neither risen nor fallen.
void LeaderboardTab::Content::Update(int rank, std::optional<int> lastRankViewed) {
  int last = lastRankViewed.value_or(0);
  // A smaller number is a better place: from 5 to 3 shows the higher sign, from 3 to 5 the lower
  // one. Equal ranks, or a 0 on either side, show neither.
  bool hadPlace = rank > 0 && last > 0;
  container->SetActive(true);
  rankLabel->SetText(std::to_string(rank));
  higherRankContainer->SetActive(hadPlace && last > rank);
  lowerRankContainer->SetActive(hadPlace && last < rank);
}

void LeaderboardTab::Init(CitizenQuestPromotionWindow& window, bool isEnabled) {
  lockContainer->SetActive(!isEnabled);
  loaderContainer->SetActive(false);
  disabledButton->Object().SetActive(!isEnabled);
  disabledButton->OnClick.SetListener(&window, [this, &window] { window.ShowLeaderboardLockedHint(*disabledButton); });
  for (auto& content : contentList) content.container->SetActive(isEnabled);
  Toggle()->SetInteractable(isEnabled);
}

void LeaderboardTab::UpdateTab(RandomQuestChainPromotion& promotion, const GroupLeaderboard* league) {
  Toggle()->SetInteractable(league);
  loaderContainer->SetActive(!league);
  if (!league) {
    for (auto& content : contentList) content.container->SetActive(false);
    return;
  }
  int rank = league->GetRankByPlayerId(ProfileController::Instance()->PlayerId().value_or(0));
  for (auto& content : contentList) content.Update(rank, promotion.LastRankViewed());
  // Stored only after the contents are updated, or the old and new rank would be equal and no sign
  // would appear.
  if (promotion.LastRankViewed() != rank) promotion.SetLastRankViewed(rank);
}
