/*
 * Fills a quest tile from a bingo slot and keeps it in step with the controller. Init runs when
 * the tile is created and again when its quest has ended, and shows either the quest or the price
 * of shortening the wait. While a quest is shown, subscriptions to the quest and the controller
 * choose the visible containers and lock the buttons. Clicks only start an action: the tile
 * changes for good when the matching event comes back.
 */
#include "game/features/bingo/BingoQuestObject.h"

#include "engine/base/EndAll.h"
#include "game/assets/AudioController.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/features/bingo/BingoWindow.h"
#include "game/features/quests/exercises/ExerciseTexts.h"

namespace {

BingoController& Bingo() { return *BingoController::Current(); }

}  // namespace

BingoQuestObject& BingoQuestObject::Create(SceneObject& layout, BingoController::Slot& slot, BingoWindow& window) {
  auto& tile = *ResourcesManager::Instance()->InstantiateTemplate<BingoQuestObject>(TEMPLATE_PATH, &layout);
  tile.Init(slot, window);
  return tile;
}

// Serves a fresh tile and one whose quest has just ended, so it also stops the spinner that Wait
// has started. Reuse has to come before the reads of the quest below.
void BingoQuestObject::Init(BingoController::Slot& shown, BingoWindow& owner) {
  window = &owner;
  waitingSpinner->SetWaiting(false);
  Reuse(shown, 0);
  // The ball is missing once CreatAndPlayBall has sent it away, and the tile may be filled again
  // after that.
  if (Ball) Ball->Object().SetActive(quest != nullptr);
  if (quest) ShowQuest();
  if (shown.Timer()) ShowPrice();
}

void BingoQuestObject::ShowQuest() {
  exercise = &quest->Exercise();
  // The description is copied into the function, which may be called again later and so doesn't
  // depend on the exercise.
  DescriptionField->SetAsFunc([description = exercise->Description()] { return GetDescriptionText(description); });
  ExerciseElement->Init(*exercise, [this] { UpdateSkip(); });
  UpdateSkip();
  if (Ball) Ball->SetIcon(quest->Letter);
  // Both buttons are switched on before CheckSameLetterQuests, because that method only ever
  // switches them off.
  RewardButton->SetInteractable(true);
  skipButton->Object().Find<Button>()->SetInteractable(true);
  CheckSameLetterQuests();
  subscriptions = {quest->OnCompleted.On(this, [this](bool) { CheckIsCompleted(); }),
                   Bingo().OnQuestFinished.On(
                       this, [this](BingoController::Slot*, int, const BingoController::QuestPtr& ended) { OnQuestEnded(ended); }),
                   Bingo().OnQuestDropped.On(this,
                                             [this](BingoController::Slot*, const BingoController::QuestPtr& ended, bool manually) {
                                               // Only a drop by hand refills the tile here.
                                               if (manually) OnQuestEnded(ended);
                                             }),
                   Bingo().OnQuestGetAward.On(this, [this](const BingoController::QuestPtr& other) {
                     if (other == quest && ProcessContainer->IsActive()) CheckIsCompleted();  // it was paid for
                     // Another quest of this letter may just have claimed the last free cell. If
                     // this tile's own quest is being rewarded, CheckIsCompleted has locked the
                     // whole tile already.
                     if (other != quest && other->Letter == quest->Letter && !quest->GettingAward()) CheckSameLetterQuests();
                   })};
}

void BingoQuestObject::ClearSubscriptions() {
  RandomQuestObject::ClearSubscriptions();
  EndAll(subscriptions);
}

// Needs a running timer in the slot, which Init checks before the call.
void BingoQuestObject::ShowPrice() { PriceCost->SetPrice({AwardType::cash, Bingo().SpeedUpCost(*slot->Timer())}); }

// Every tile hears of every ended quest, so the pointers are compared. The slot is fetched again
// by its id and may now hold a new quest or a timer.
void BingoQuestObject::OnQuestEnded(const BingoController::QuestPtr& ended) {
  if (ended == quest) Init(Bingo().SlotsController().GetSlot(SlotId()), *window);
}

// Started shows the progress and Completed the reward side. In any other state both are hidden,
// and the main progress with them.
void BingoQuestObject::CheckIsCompleted() {
  bool isStarted = quest->State() == RandomQuestsState::Started, isCompleted = quest->State() == RandomQuestsState::Completed;
  ProcessContainer->SetActive(isStarted);
  CompleteContainer->SetActive(isCompleted);
  MainProgressContainer->SetActive(isStarted || isCompleted);
  if (checkMark) checkMark->SetActive(isCompleted);
  if (HintButton) HintButton->Object().SetActive(isStarted && GetActionHintText(quest->Exercise().Record()));
  if (!quest->GettingAward()) return;
  WaitCircle->SetActive(true);  // its number is on the way
  CanvasGroup().SetInteractable(false);
}

// Each quest that has been handed in and has no number yet uses up a free cell of its column.
void BingoQuestObject::CheckSameLetterQuests() {
  // With two free cells in the column and one quest of the letter being rewarded, 1 < 2 and the
  // buttons stay on. A second such quest makes it 2 < 2, which fails, and this tile can be neither
  // handed in nor skipped.
  auto free = std::ranges::count(Bingo().Table()->GetCellsByLetter(quest->Letter), false, &BingoCell::IsComplete);
  auto taking = std::ranges::count_if(Bingo().SlotsController().Quests(),
                                      [this](auto& one) { return one->Letter == quest->Letter && one->GettingAward(); });
  if (taking < free) return;
  RewardButton->SetInteractable(false);
  skipButton->Object().Find<Button>()->SetInteractable(false);
}

void BingoQuestObject::Wait() {
  CanvasGroup().SetInteractable(false);
  waitingSpinner->SetWaiting(true);
}

void BingoQuestObject::OnCompleteClick() {
  if (Bingo().MainBingoStatus() != MainBingoStatus::Playing) return;  // the last ball of its card is still flying
  // Wait comes before FinishQuest, so that whatever finishing raises, even at once, finds the tile
  // locked and can refill it without being locked again afterwards.
  Wait();
  quest->FinishQuest();
  AudioController::TryPlaySound(AudioClipType::GenericClick);
}

void BingoQuestObject::OnSpeedUpClick() {
  Bingo().SpeedUpGetQuest(SlotId(), {this, [this](PayResult result) {
                                       // Without payment nothing has been changed yet, so the tile
                                       // simply goes on showing its price.
                                       if (result != PayResult::Success) return;
                                       WaitingContainer->SetActive(false);
                                       WaitCircle->SetActive(true);
                                       CanvasGroup().SetInteractable(false);
                                     }});
}

void BingoQuestObject::InitSkipButton(ExerciseSkipButton& button) {
  button.Init(&skipper, [this](std::function<TooltipPanel*()> ask) { window->CreateTooltip(ask, false, true); });
}

// The question closes when the event moves on.
void BingoQuestObject::Skip(std::optional<int> boosterId) {
  if (Bingo().MainBingoStatus() != MainBingoStatus::Playing || quest->State() == RandomQuestsState::Finished) return;
  auto change = StreamOf(&Bingo(), &BingoController::OnMainStatusChanged);
  // The stream's results need no handling here, since the tile follows the events subscribed to in
  // ShowQuest. Errors are only reported.
  quest->ObserveSkipQuest(boosterId).TakeUntil(change).On(
      this, [] {}, {}, [](std::exception_ptr error) { Report::Error(error); });
}

void BingoQuestObject::OnClickRemoveQuest() {
  window->CreateTooltip(
      [this]() -> TooltipPanel* {
        auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<BingoRemoveQuestTooltip>(removeQuestTooltipTemplate,
                                                                                                   &removeQuestButton->Object());
        if (tooltip) tooltip->Init(*removeQuestButton, quest);
        return tooltip;
      },
      false, true);
}

void BingoQuestObject::CreatAndPlayBall(int number, SceneObject& parent, Vector2 target, Callback<> onEnd, Vector2 middle) {
  // Without a ball there is nothing to wait for, but the caller still gets its callback.
  if (!Ball) return onEnd();
  auto* ball = Ball.Get();
  ball->Object().SetActive(true);
  // The ball moves under the given parent and the tile lets go of it, so refilling the tile can't
  // hide or change a ball in flight. A second call finds no ball and ends at once.
  ball->Object().SetParent(&parent);
  Ball = nullptr;
  ball->Play(number, target, std::move(onEnd), middle);
}
