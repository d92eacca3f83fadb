/*
 * Shows the slots of a promotion as rows and keeps each row in step with its slot. The list
 * controller makes a row per slot from a template and hands it the window, the promotion and the
 * slot, which the other methods rely on, so Init comes first. From then on events of the quest
 * manager and the promotion make the row redraw itself as active, resting or unknown. Its click
 * handlers lead on to the exercise window, to a request for a quest, or to the citizen in the
 * city.
 */
#include "game/features/rndquests/CitizenList.h"

#include "game/assets/ResourcesManager.h"
#include "game/features/rndquests/CitizenExerciseWindow.h"
#include "game/features/rndquests/CitizenQuestWindow.h"
#include "game/features/rndquests/ShowCivilianTooltipTutorial.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/ui/IconsManager.h"
#include "game/ui/Utils.h"

void CitizenLayoutManager::Init(CitizenQuestPromotionWindow& of, RandomQuestPromotion& shownPromotion, OrderSlot& shown) {
  window = &of;
  promotion = &shownPromotion;
  slot = &shown;
  auto& quests = promotion->QuestManager();
  // Events come for all slots, so a row reacts only to its own id. While the window is neither
  // opening nor open the redraw is skipped.
  auto update = [this](int slotId) {
    if (slotId == slot->Id() && window && window->IsOpeningOrOpened()) UpdateState();
  };
  // These events carry a quest, a slot and a bare id, and all are brought down to the slot id
  // before the check.
  quests.OnQuestStarted.On(this, [update](auto& quest) { update(quest->SlotId()); });
  quests.OnTimerSet.On(this, [update](OrderSlot* resting) { update(resting->Id()); });
  quests.OnFreeSlot.On(this, update);
  promotion->OnQuestProgress.On(this, [this](auto& quest) {
    // Progress only switches the mark on. It goes off again in OnShow or with the next full
    // update.
    if (quest == slot->Quest()) progressMark->SetActive(true);
  });
  UpdateState();
}

void CitizenLayoutManager::UpdateState() {
  // Exactly one layout is on: a slot neither active nor free is resting, and one that is free but
  // not active is unknown.
  bool isActive = slot->IsActive(), isResting = !isActive && !slot->IsFree();
  activeStateLayout->SetActive(isActive);
  cooldownLayout->SetActive(isResting);
  unknownLayout->SetActive(!isActive && !isResting);
  if (isActive) return ShowQuest(*slot->Quest());
  if (isResting) {
    cooldownTimer->SetTimer(slot->Timer());
    return skipCost->SetPrice({AwardType::cash, promotion->CooldownDataProvider().GetSkipCost(*slot)});
  }
  // The template may lack this image. A face appears in the unknown state only while a quest is
  // being requested for a citizen already chosen.
  bool isKnown = unknownAvatar && slot->Character && slot->IsActivatingQuest;
  if (unknownAvatar) unknownAvatar->Object().SetActive(isKnown);
  if (isKnown) ShowPortrait(*unknownAvatar, *slot->Character);
}

void CitizenLayoutManager::ShowQuest(const RandomPromotionQuest& quest) {
  auto awards = RandomQuestPromotion::GetProgressAward(quest);
  if (!awards.empty()) IconsManager::SetResourceToIcon(outcomeImage.Get(), awards.front());
  // Only the first award is shown: a count of 5 reads "+5", and with no award the text is emptied.
  outcomeText->SetText(awards.empty() ? "" : fmt::format("+{}", awards.front().count));
  if (slot->Character) ShowPortrait(*avatarIcon, *slot->Character);
  progressMark->SetActive(quest.CanComplete() || promotion->QuestManager().IsQuestProgressUnviewed(&quest));
}

void CitizenLayoutManager::OnShow() {
  // Looking at the quest takes the mark off, unless it is ready to be completed.
  progressMark->SetActive(slot->CanComplete());
  CitizenExercisePromotionWindow::Open(*promotion, *slot, window.Get());
}

// Who walks through the city is looked for there.
void CitizenLayoutManager::OnShowUnknown() {
  // With no citizen out in the city there is nobody to point at, so the quest is requested from
  // here and its window opens at once.
  if (!slot->Character || !slot->Character->Unit()) {
    promotion->ActivateQuestInFreeSlot(slot->Id());
    return CitizenExercisePromotionWindow::Open(*promotion, *slot, window.Get());
  }
  window->Close();
  auto* bubble = promotion->TooltipOf(*slot);
  // A citizen may walk about without a bubble; then the window just closes and no lesson starts.
  if (bubble) TutorialController::Instance()->StartTutorial(std::make_shared<ShowCivilianTooltipTutorial>(*bubble, true));
}

void CitizenLayoutManager::OnSpeedUp() {
  // A click may come after the rest has ended, when there is nothing left to shorten.
  if (!slot->IsActive() && !slot->IsFree()) promotion->QuestManager().SpeedUpGetQuest(*slot, {});
}

void CitizenListController::Init(CitizenQuestPromotionWindow& window, RandomQuestPromotion& promotion,
                                 const std::string& listItemTemplate) {
  for (auto& slot : promotion.QuestManager().Slots()) {
    auto* row = ResourcesManager::Instance()->InstantiateTemplate<CitizenLayoutManager>(listItemTemplate, listContent.Get());
    // Slot 0 keeps the template's name, while slot 2 gets " (2)" added, so the rows can be told
    // apart by name.
    if (slot->Id()) row->Object().name += fmt::format(" ({})", slot->Id());
    row->Init(window, promotion, *slot);
  }
}

void CitizenListController::Clear() { Utils::DestroyAllChildren(*listContent); }
