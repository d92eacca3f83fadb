/*
 * Sets up the window with the citizens' list, its rules and, where there is a league, the
 * leaderboard tab. Init wires the parts together and the rest is driven by events: the promotion
 * ending, the rules closing, or the league becoming active. The list and the rules share the item
 * template, and a tutorial lock is held from the opening of the rules until they close. A fetched
 * leaderboard is kept, so that later progress can refresh it.
 */
#include "game/features/rndquests/CitizenQuestWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/features/rndquests/ActionPanel.h"
#include "game/features/rndquests/LeaderboardTab.h"

void CitizenQuestPromotionWindow::Init(PromotionPtr shown) {
  PromotionMainWindow::Init(std::move(shown));
  if (actionPanel) actionPanel->Init(*this, *promotion);
  listController.Init(*this, *promotion, listItemTemplate);
  promotion->OnStatusChanged.On(this, [this] {
    if (PromotionStatusExt::IsOver(promotion->Status())) Close();
  });
  InitLeague();
  rules->Object().SetActive(false);
  rules->Init(*promotion, *this);
  rules->OnClosed.On(this, [this] {
    tutorialLock.UnlockAll();
    // The list comes back only if its tab is still chosen, or it would lie over the leaderboard.
    if (IsQuestsTabSelected()) listController.SetActive(true);
  });
  progress->OnIconLoaded.On(this, [this](const SpriteHandle& icon) { rules->SetProgressIcon(icon); });
  // Otherwise the tab is left as the template has it.
  if (isFirstOpening || IsAnythingNew()) SelectQuestsTab();
  ExplainRepeatedStage();
  // The rules wait until the window has finished opening.
  if (isFirstOpening) OnOpened.On(this, &CitizenQuestPromotionWindow::ShowRules);
}

bool CitizenQuestPromotionWindow::IsAnythingNew() const {
  auto& quests = promotion->QuestManager();
  // A resting or free slot counts as new too. That test comes first, so the quest is looked at
  // only in an active slot.
  return std::ranges::any_of(quests.Slots(),
                             [&](auto& slot) { return !slot->IsActive() || quests.IsQuestProgressUnviewed(slot->Quest().get()); });
}

void CitizenQuestPromotionWindow::OnProgressChanged() {
  if (leaderboard) leaderboard->Refresh();
  progress->Refresh();
}

void CitizenQuestPromotionWindow::SelectQuestsTab() {
  if (questsTab) questsTab->SetToggledOn(true);
}

// The back key leaves the rules first.
void CitizenQuestPromotionWindow::TryClose() {
  if (rules->IsOpen()) return rules->Close();
  PromotionMainWindow::TryClose();
}

void CitizenQuestPromotionWindow::ShowRules() {
  // A second press while the rules are open would fill their list twice.
  if (rules->IsOpen()) return;
  // Only the rules can be tapped until their OnClosed handler takes the lock off.
  tutorialLock.LockAllExcept({&rules->Object()});
  rules->ListController().Init(*this, *promotion, listItemTemplate);
  rules->Show(promotion->Timer());
}

// One that opens while the player looks on takes its lock off.
void CitizenQuestPromotionWindow::InitLeague() {
  auto* league = promotion->Leaderboards.get();
  // The panel is needed for either of the two, a league or the action panel.
  if (tabsPanel) tabsPanel->SetActive(league || actionPanel);
  if (!league || !leaderboardTab) return;
  // The tab is set up even before the league is active, and once more with true when it becomes
  // so.
  leaderboardTab->Init(*this, league->IsLeaderboardActive());
  if (league->IsLeaderboardActive()) return OnLeaderboardFetched(league->Leaderboard());
  league->LeaderboardActivated.On(this, [this, league] {
    // The league may start after the promotion has ended, and then the tab stays locked.
    if (!promotion->IsActive()) return;
    leaderboardTab->Init(*this, true);
    OnLeaderboardFetched(league->Leaderboard());
  });
}

void CitizenQuestPromotionWindow::OnLeaderboardFetched(LeaderboardPtr fetched) {
  leaderboard = std::move(fetched);
  // The tab is brought up to date even when no leaderboard came, so it has to cope with null.
  UpdateLeaderboardTab();
  if (!leaderboard) return;
  leaderboardPanel->Init(leaderboard, true);
  // Listening starts before the refresh is asked for, so its answer can't be missed.
  leaderboard->Refreshed.On(this, &CitizenQuestPromotionWindow::UpdateLeaderboardTab);
  leaderboard->Refresh();
  // The hint is shown once: the leaderboard is marked as viewed before it appears.
  if (promotion->Leaderboards->LeaderboardViewed()) return;
  promotion->Leaderboards->MarkViewed();
  ShowLeaderboardHint();
}

void CitizenQuestPromotionWindow::UpdateLeaderboardTab() {
  // The cast is to a reference and throws for another kind of promotion, so only a
  // RandomQuestChainPromotion may bring leaderboards here.
  leaderboardTab->UpdateTab(dynamic_cast<RandomQuestChainPromotion&>(*promotion), leaderboard.get());
}

TooltipPanel& CitizenQuestPromotionWindow::MakeHint(const std::string& path, const std::vector<Button*>& openButtons) {
  auto& hint = *ResourcesManager::Instance()->InstantiateTemplate<TooltipPanel>(path, leaderboardHintLayout.Get());
  hint.Init(openButtons);
  return hint;
}

void CitizenQuestPromotionWindow::ShowLeaderboardLockedHint(Button& button) { MakeHint(leaderboardLockedHintTemplate, {&button}); }

void CitizenQuestPromotionWindow::ShowLeaderboardHint() {
  auto& hint = MakeHint(leaderboardHintTemplate, {});
  // The hint's template must contain a button. Pressing it switches to the leaderboard and closes
  // the hint.
  hint.Object().FindInChildren<Button>()->OnClick.On(this, [this, &hint] {
    leaderboardTab->Toggle()->SetToggledOn(true);
    hint.Close();
  });
}
