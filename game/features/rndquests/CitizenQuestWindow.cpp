#include "game/features/rndquests/CitizenQuestWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/config/EntityData.h"
#include "game/features/rndquests/CraftChainPromotion.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/profile/ProfileController.h"

// ---- The way to the chain's buildings

void ActionPanel::Init(CitizenQuestPromotionWindow& of, RandomQuestPromotion& shown) {
  window = &of;
  promotion = dynamic_cast<CraftChainPromotion*>(&shown);
}

void ActionPanel::ShowOrderboard() { ShowBuilding(BuildingType::Orderboard); }
void ActionPanel::ShowCraft() { ShowBuilding(BuildingType::Craft); }
void ActionPanel::ShowQuests() { window->SelectQuestsTab(); }

void ActionPanel::ShowBuilding(BuildingType type) const {
  int entityId = promotion ? promotion->GetEntityId(type) : 0;
  if (entityId > 0) TutorialController::StartShowBuilding(entityId);
}

// ---- The league's tab

// Whoever wasn't in the league yet, or has left it, has neither risen nor fallen.
void LeaderboardTab::Content::Update(int rank, std::optional<int> lastRankViewed) {
  int last = lastRankViewed.value_or(0);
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
  if (promotion.LastRankViewed() != rank) promotion.SetLastRankViewed(rank);
}

// ---- The window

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
    if (IsQuestsTabSelected()) listController.SetActive(true);
  });
  progress->OnIconLoaded.On(this, [this](const SpriteHandle& icon) { rules->SetProgressIcon(icon); });
  if (isFirstOpening || IsAnythingNew()) SelectQuestsTab();
  ExplainRepeatedStage();
  if (isFirstOpening) OnOpened.On(this, &CitizenQuestPromotionWindow::ShowRules);
}

bool CitizenQuestPromotionWindow::IsAnythingNew() const {
  auto& quests = promotion->QuestManager();
  return std::ranges::any_of(quests.Slots(), [&](auto& slot) { return !slot->IsActive() || quests.IsQuestProgressUnviewed(slot->Quest().get()); });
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
  if (rules->IsOpen()) return;
  tutorialLock.LockAllExcept({&rules->Object()});
  rules->ListController().Init(*this, *promotion, listItemTemplate);
  rules->Show(promotion->Timer());
}

// ---- The league

// One that opens while the player looks on takes its lock off.
void CitizenQuestPromotionWindow::InitLeague() {
  auto* league = promotion->Leaderboards.get();
  if (tabsPanel) tabsPanel->SetActive(league || actionPanel);
  if (!league || !leaderboardTab) return;
  leaderboardTab->Init(*this, league->IsLeaderboardActive());
  if (league->IsLeaderboardActive()) return OnLeaderboardFetched(league->Leaderboard());
  league->LeaderboardActivated.On(this, [this, league] {
    leaderboardTab->Init(*this, true);
    OnLeaderboardFetched(league->Leaderboard());
  });
}

void CitizenQuestPromotionWindow::OnLeaderboardFetched(LeaderboardPtr fetched) {
  leaderboard = std::move(fetched);
  UpdateLeaderboardTab();
  if (!leaderboard) return;
  leaderboardPanel->Init(leaderboard, true);
  leaderboard->Refreshed.On(this, &CitizenQuestPromotionWindow::UpdateLeaderboardTab);
  leaderboard->Refresh();
  if (promotion->Leaderboards->LeaderboardViewed()) return;
  promotion->Leaderboards->MarkViewed();
  ShowLeaderboardHint();
}

void CitizenQuestPromotionWindow::UpdateLeaderboardTab() {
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
  hint.Object().FindInChildren<Button>()->OnClick.On(this, [this, &hint] {
    leaderboardTab->Toggle()->SetToggledOn(true);
    hint.Close();
  });
}
