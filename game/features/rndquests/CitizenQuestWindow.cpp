#include "game/features/rndquests/CitizenQuestWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/units/UnitBehaviourBase.h"
#include "game/config/Localization.h"
#include "game/features/rndquests/CitizenExerciseWindow.h"
#include "game/profile/ProfileController.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

// ---- One citizen

void CitizenLayoutManager::Init(CitizenQuestPromotionWindow& of, RandomQuestPromotion& shownPromotion, OrderSlot& shown) {
  window = &of;
  promotion = &shownPromotion;
  slot = &shown;
  promotion->OnQuestProgress.On(this, [this](auto& quest) { if (quest == slot->Quest()) progressMark->SetActive(true); });
  UpdateState();
}

void CitizenLayoutManager::UpdateState() {
  bool isActive = slot->IsActive(), isResting = !isActive && !slot->IsFree();
  activeStateLayout->SetActive(isActive);
  cooldownLayout->SetActive(isResting);
  unknownLayout->SetActive(!isActive && !isResting);
  if (isActive) return ShowQuest(*slot->Quest());
  if (isResting) {
    cooldownTimer->SetTimer(slot->Timer());
    return skipCost->SetText(std::to_string(promotion->CooldownDataProvider().GetSkipCost(*slot)));
  }
  bool isKnown = unknownAvatar && slot->Character && slot->IsActivatingQuest;
  if (unknownAvatar) unknownAvatar->Object().SetActive(isKnown);
  if (isKnown) ShowPortrait(*unknownAvatar, *slot->Character);
}

void CitizenLayoutManager::ShowQuest(const RandomPromotionQuest& quest) {
  auto awards = RandomQuestPromotion::GetProgressAward(quest);
  if (!awards.empty()) IconsManager::SetResourceToIcon(outcomeImage.Get(), awards.front());
  outcomeText->SetText(awards.empty() ? "" : fmt::format("+{}", awards.front().count));
  if (slot->Character) ShowPortrait(*avatarIcon, *slot->Character);
  progressMark->SetActive(promotion->QuestManager().IsQuestProgressUnviewed(&quest));
}

void CitizenLayoutManager::OnShow() {
  progressMark->SetActive(false);
  CitizenExercisePromotionWindow::Open(*promotion, *slot, window.Get());
}

// Who walks through the city is looked for there.
void CitizenLayoutManager::OnShowUnknown() {
  auto* walker = slot->Character ? slot->Character->Unit() : nullptr;
  if (!walker) {
    promotion->ActivateQuestInFreeSlot(slot->Id());
    return CitizenExercisePromotionWindow::Open(*promotion, *slot, window.Get());
  }
  UIController::Instance()->WindowManager().CloseAllWindows([walker = Ref(walker)] {
    if (walker) MapController::Instance()->CameraBehaviour->ConstSpeedScrollCameraTo(Vector2(walker->Place().Position()));
  });
}

void CitizenLayoutManager::OnSpeedUp() {
  if (!slot->IsActive() && !slot->IsFree()) promotion->QuestManager().SpeedUpGetQuest(*slot, {});
}

// ---- The rules

void CitizenQuestRules::Show(const RandomQuestPromotion& promotion) {
  locTag = promotion.TutorialKey;
  Object().SetActive(true);
  SetStep(0);
}

void CitizenQuestRules::SetStep(int index) {
  currentStepIndex = index;
  nextButton->Object().SetActive(index < STEPS_COUNT - 1);
  completeButton->Object().SetActive(index == STEPS_COUNT - 1);
  backButton->Object().SetActive(index > 0);
  rulesTextField->SetAsLangKey(fmt::format("{}_{}", locTag, index + 1));
  for (size_t i = 0; i < stepPictures.size(); ++i) stepPictures[i]->SetActive(int(i) == index);
}

void CitizenQuestRules::Close() {
  Object().SetActive(false);
  OnClosed.Raise();
}

// ---- The window

void CitizenQuestPromotionWindow::Init(PromotionPtr shown) {
  BaseWindow::Init();
  promotion = std::dynamic_pointer_cast<RandomQuestPromotion>(shown);
  bool isFirst = promotion->Status() == PromotionStatus::showed;
  if (isFirst) promotion->Start();
  title->SetAsLangKey(promotion->HeaderKey);
  timerPanel->SetActive(promotion->Timer() != nullptr);
  if (promotion->Timer()) timepressingTimer->SetTimer(promotion->Timer());
  progress->Init(*promotion, *this);

  auto& quests = promotion->QuestManager();
  for (auto& slot : quests.Slots()) {
    auto* row = ResourcesManager::Instance()->InstantiateTemplate<CitizenLayoutManager>(listItemTemplate, listContent.Get());
    row->Init(*this, *promotion, *slot);
    rows.push_back(row);
  }
  quests.OnQuestStarted.On(this, [this](auto& quest) { UpdateRow(quest->SlotId()); });
  quests.OnTimerSet.On(this, [this](OrderSlot* slot) { UpdateRow(slot->Id()); });
  quests.OnFreeSlot.On(this, &CitizenQuestPromotionWindow::UpdateRow);
  promotion->OnQuestFinished.On(this, [this](const ProgressAwardPtr&) { progress->Refresh(); });
  promotion->OnStatusChanged.On(this, [this] {
    if (PromotionStatusExt::IsOver(promotion->Status())) Close();
  });

  InitLeague();
  rules->Object().SetActive(false);
  rules->OnClosed.On(this, [this] { tutorialLock.UnlockAll(); });
  if (isFirst) {
    OnOpened.On(this, &CitizenQuestPromotionWindow::ShowRules);
  } else if (promotion->Repeatable && promotion->IsLastStage() && !promotion->RepeatableTooltipShown) {
    promotion->MarkRepeatableTooltipShown();
    progress->ShowHint();
  }
}

void CitizenQuestPromotionWindow::UpdateRow(int slotId) {
  auto row = std::ranges::find(rows, slotId, [](auto& row) { return row->SlotId(); });
  if (row != rows.end() && IsOpeningOrOpened()) (*row)->UpdateState();
}

void CitizenQuestPromotionWindow::ShowRules() {
  if (rules->IsOpen()) return;
  rules->Show(*promotion);
  tutorialLock.LockAllExcept({&rules->Object()});
}

// ---- The league

void LeaderboardTab::Lock() {
  lockContainer->SetActive(true);
  container->SetActive(false);
}

void LeaderboardTab::UpdateTab(RandomQuestChainPromotion& promotion, const GroupLeaderboard* league) {
  if (!league) return Lock();
  int rank = league->GetRankByPlayerId(ProfileController::Instance()->PlayerId().value_or(0));
  auto last = promotion.LastRankViewed();
  lockContainer->SetActive(false);
  container->SetActive(rank > 0);
  rankLabel->SetText(std::to_string(rank));
  higherRankContainer->SetActive(last && *last > rank);
  lowerRankContainer->SetActive(last && *last < rank);
  if (last != rank) promotion.SetLastRankViewed(rank);
}

LeaderboardPtr CitizenQuestPromotionWindow::League() const {
  auto& league = promotion->Leaderboards;
  return league && league->IsLeaderboardActive() ? league->Leaderboard() : nullptr;
}

void CitizenQuestPromotionWindow::InitLeague() {
  if (!leaderboardTab) return;
  leaderboardTab->Lock();
  if (League()) return FollowLeague();
  if (promotion->Leaderboards) promotion->Leaderboards->LeaderboardActivated.On(this, &CitizenQuestPromotionWindow::FollowLeague);
}

void CitizenQuestPromotionWindow::FollowLeague() {
  auto league = League();
  league->Refreshed.On(this, [this, &group = *league] { leaderboardTab->UpdateTab(dynamic_cast<RandomQuestChainPromotion&>(*promotion), &group); });
  leaderboardPanel->Init(league, false);
  league->Refresh();
}

void CitizenQuestPromotionWindow::OnProgressChanged() {
  progress->Refresh();
  if (auto league = League()) league->Refresh();
}

void CitizenQuestPromotionWindow::ShowLeague() {
  if (!League()) return MessageWindow::MakeOkMessage(Localization::Loc("#MARKET_LEAGUE_LOCKED"));
  promotion->Leaderboards->MarkViewed();
  ShowTab(true);
}

void CitizenQuestPromotionWindow::ShowTab(bool ofLeague) {
  for (auto& part : questsOnly) part->SetActive(!ofLeague);
  for (auto& part : leagueOnly) part->SetActive(ofLeague);
}
