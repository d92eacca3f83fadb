/*
 * Fills the tile of a quest slot and the task row within it. Show picks the look from two things,
 * whether there is a quest and whether a timer runs, and OnTimer turns the wait into a spinner.
 * Derived tiles set the exercise and decide what completing, skipping and speeding up mean. Since
 * tiles are reused, old subscriptions are ended before new ones are made.
 */
#include "game/features/rndquests/RandomQuestObject.h"

#include "engine/base/EndAll.h"
#include "game/assets/ResourcesManager.h"
#include "game/features/quests/exercises/ExerciseTexts.h"
#include "game/ui/HintPanels.h"
#include "game/ui/ITutorials.h"
#include "game/ui/Utils.h"

BingoExerciseObject& BingoExerciseObject::Create(SceneObject& layout, Exercise& exercise, CountChange exerciseCountChange) {
  auto& row = *ResourcesManager::Instance()->InstantiateTemplate<BingoExerciseObject>(TEMPLATE_PATH, &layout);
  row.Init(exercise, std::move(exerciseCountChange));
  return row;
}

void BingoExerciseObject::Init(Exercise& shown, CountChange whenCountChanges) {
  // A row may be given another task; without this it would go on following the old one as well.
  ClearSubscriptions();
  exercise = &shown;
  exerciseCountChange = std::move(whenCountChanges);
  subscriptions = {shown.OnChanged.On(this, [this](bool) { UpdateCount(); }),
                   shown.OnCountVusialChanged.On(this, &BingoExerciseObject::OnCountVusialChanged)};
  SetIconByExerciseDescription(*Icon, shown.Description());
  // Fills the row at once, and so also calls the owner's callback once during Init.
  OnCountVusialChanged();
}

void BingoExerciseObject::ClearSubscriptions() { EndAll(subscriptions); }

void BingoExerciseObject::OnCountVusialChanged() {
  if (exerciseCountChange) exerciseCountChange();
  UpdateCount();
}

void BingoExerciseObject::UpdateCount() {
  if (!exercise) return;
  CountField->Object().Parent()->SetActive(!exercise->IsFinished());
  Utils::SetCounterColorsWithOutline(*CountField, exercise->Count(), exercise->Description().Target());
}

void QuestTile::OnCreate() {
  // Set before the button gets the skipper, which passes each skip on to this tile.
  skipper.tile = this;
  InitSkipButton(*skipButton);
}

void QuestTile::Show(const QuestSlot& slot, bool hasQuest) {
  slotId = slot.Id();
  timer = slot.Timer();
  Object().SetSiblingIndex(slotId);
  CanvasGroup().SetInteractable(true);
  MainProgressContainer->SetActive(hasQuest);
  WaitingContainer->SetActive(!hasQuest);
  WaitCircle->SetActive(false);
  skipButton->Subscribe();
  if (hasQuest) CheckIsCompleted();
  if (timer) {
    Timer->SetTimer(timer);
    timeout = timer->OnTimer.On(this, &QuestTile::OnTimer);
    WatingInfo->SetActive(true);
  }
  // Neither quest nor timer means that the next quest is awaited: the tile can't be clicked and
  // shows the spinner, as it does when a timer ends.
  if (hasQuest || timer) return;
  CanvasGroup().SetInteractable(false);
  OnTimer();
}

void QuestTile::OnTimer() {
  WaitingContainer->SetActive(false);
  WaitCircle->SetActive(true);
}

void QuestTile::ClearSubscriptions() {
  timeout.End();
  skipButton->Unsubscribe();
  ExerciseElement->ClearSubscriptions();
}

void QuestTile::UpdateSkip() {
  auto cost = exercise ? exercise->SkipCost() : std::nullopt;
  // No cost hides the button, while a cost of 0 still shows it.
  skipButton->Object().SetActive(cost.has_value());
  if (cost) skipButton->UpdatePrice(*cost, false);
}

void QuestTile::OnClickHint() {
  auto hint = exercise && HintButton ? GetActionHintText(exercise->Record()) : nullptr;
  if (hint) HintPanel::CreateHint(*HintButton, hint(), HintPanel::EXERCISE_TEMPLATE_PATH);
}

void QuestTile::OnHelpClick() {
  if (ITutorials::Current().IsActive()) return;  // it goes on by itself
  auto help = exercise ? exercise->GetHelpButtonAction() : nullptr;
  if (help) help();
}

void QuestTile::OnGetQuestClick() {
  // During the spinner there is no wait to pay for, so the click does nothing.
  if (timer && timer->IsActive()) OnSpeedUpClick();
}
