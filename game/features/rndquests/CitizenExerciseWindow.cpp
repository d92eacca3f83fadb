/*
 * Shows the quest of one slot from its start to the thanks, and lets the player drop it through a
 * second window. Init fills in what is known without a quest, then calls InitQuest at once or when
 * the slot's quest starts. A finished quest leads to OnQuestFinished, the award animation and
 * ShowWhatIsNext, which decides between the parent window, the promotion's window and neither.
 * Both windows close when the promotion is over.
 */
#include "game/features/rndquests/CitizenExerciseWindow.h"

#include "game/base/AnimationWaits.h"
#include "game/config/TimeFormatter.h"
#include "game/features/rndquests/CitizenQuestWindow.h"
#include "game/features/rndquests/RandomPromotionQuestObject.h"
#include "game/ui/WindowManager.h"

namespace {

void CloseWith(Promotion& promotion, BaseWindow& window) {
  promotion.OnStatusChanged.On(&window, [&promotion, &window] {
    if (PromotionStatusExt::IsOver(promotion.Status())) window.Close();
  });
}

std::shared_ptr<RandomQuestPromotion> Kept(RandomQuestPromotion& promotion) {
  // shared_from_this needs a promotion already owned by a shared_ptr. The window data then shares
  // that ownership.
  return std::dynamic_pointer_cast<RandomQuestPromotion>(promotion.shared_from_this());
}

}  // namespace

void CitizenExercisePromotionWindow::Open(RandomQuestPromotion& promotion, OrderSlot& slot, CitizenQuestPromotionWindow* parent) {
  Windows().OpenWindowOnTop(promotion.QuestWindowTemplatePath(), CitizenExerciseData{&slot, Kept(promotion), parent});
}

void CitizenExercisePromotionWindow::Init(CitizenExerciseData given) {
  data = std::move(given);
  BaseWindow::Init();
  auto& promotion = *data.promotion;
  // Opening this window is what starts a promotion that was merely showed.
  if (promotion.Status() == PromotionStatus::showed) promotion.Start();
  if (data.parentWindow && data.parentWindow->TabsEnabled()) {
    RectTransform::Put(Object(), RectTransform::PlaceOf(Object()) + Vector2(data.parentWindow->TabsOffset(), 0));
  }
  progress->Init(promotion, *this);
  if (auto& character = data.questSlot->Character) {
    if (character->Message()) message->SetAsLangKey(character->Message()->start);
    avatarNameTextField->SetText(character->Name());
    ShowPortrait(*avatarIcon, *character);
  }
  skipQuestButton->Object().SetActive(false);
  // An empty list hides the elements until the awards are known.
  InitAwardElements({}, awardElements);
  InitAwardElements({}, animAwardElements);
  CloseWith(promotion, *this);
  exercisesSpinner->SetActive(true);
  awardsPanel->SetActive(false);
  if (data.questSlot->IsActive()) return InitQuest();
  waiting = promotion.QuestManager().OnQuestStarted.On(this, [this](auto& quest) {
    // The event also comes for quests of other slots. Once the right one is here the subscription
    // ends, or a later quest in this slot would add its exercises to the same layout.
    if (quest->SlotId() != data.questSlot->Id()) return;
    waiting.End();
    InitQuest();
  });
}

void CitizenExercisePromotionWindow::InitQuest() {
  auto& promotion = *data.promotion;
  auto quest = data.questSlot->Quest();
  promotion.QuestManager().SetQuestProgressViewed(quest.get());
  exercisesSpinner->SetActive(false);
  awardsPanel->SetActive(true);
  int count = int(quest->Exercises().size());
  for (int i = 0; i < count; ++i) {
    // Two exercises use the normal template, three the short one. Moving each new object to the
    // end keeps them in index order.
    RandomPromotionQuestObject::Create(*exerciseLayout, *data.questSlot, promotion, count < 3 ? exerciseOriginal : exerciseOriginalShort, i,
                                       false)
        .Object()
        .SetAsLastSibling();
  }
  auto awards = RandomQuestPromotion::GetProgressAward(*quest);
  InitAwardElements(awards, awardElements);
  InitAwardElements(awards, animAwardElements);
  skipQuestButton->Object().SetActive(quest->CanRemove());
  // The promotion reports each finished quest, so the captured one tells whether it is ours.
  promotion.OnQuestFinished.On(this, [this, quest](const ProgressAwardPtr& award) {
    if (award->quest == quest) OnQuestFinished(award);
  });
  quest->OnDropped.On(this, [this](bool) { Close(); });
}

void CitizenExercisePromotionWindow::InitAwardElements(const std::vector<Resource>& awards, const Elements& elements) {
  for (size_t i = 0; i < elements.size(); ++i) {
    // With 2 awards and 3 elements the third element is hidden.
    elements[i]->Object().SetActive(i < awards.size());
    if (i < awards.size()) elements[i]->Init(awards[i], ResourceElementType::quest);
  }
}

void CitizenExercisePromotionWindow::OnQuestFinished(const ProgressAwardPtr& award) {
  auto& character = data.questSlot->Character;
  if (character && character->Message()) finishMessage->SetAsLangKey(character->Message()->finish);
  // The window stops taking taps on its own buttons during the thanks, so the quest cannot be
  // removed then.
  Object().GetOrAdd<CanvasGroup>().SetBlocksRaycasts(false);
  isThanking = true;
  OnStartClose.On(this, &CitizenExercisePromotionWindow::ShowWhatIsNext);  // a tap beside the window cuts the thanks short
  Start(ThankAndClose(award));
}

// The award counts before the thanks begin, so that the stage may end meanwhile.
Routine CitizenExercisePromotionWindow::ThankAndClose(ProgressAwardPtr award) {
  // The coroutine would otherwise hold its share of the award until the animation is over.
  award.reset();
  anim->SetTrigger("Award");
  Routine played = PlayedThrough(anim);
  co_await std::move(played);
  ShowWhatIsNext();
  // The player may have begun closing the window during the animation.
  if (State() == WindowState::Opened) Close();
}

void CitizenExercisePromotionWindow::ShowWhatIsNext() {
  // Both the end of the animation and OnStartClose lead here; the flag lets the first through and
  // stops the second.
  if (!std::exchange(isThanking, false)) return;
  progress->Refresh();
  auto& promotion = *data.promotion;
  bool isStageOver = promotion.Status() == PromotionStatus::canTakeAward;
  if (data.parentWindow && isStageOver) data.parentWindow->Close();
  else if (data.parentWindow) data.parentWindow->OnProgressChanged();
  bool isShownByItself = isStageOver && promotion.IsAutoShowEnabled;
  // Opened from the map with the stage still running, the promotion's window is shown. With a
  // parent it is already there, and only its progress is refreshed. When the stage is over the
  // parent closes and the window is shown anew, unless the promotion shows itself.
  bool isNeeded = isStageOver || (!data.parentWindow && !PromotionStatusExt::IsOver(promotion.Status()));
  if (isNeeded && !isShownByItself) promotion.ShowWindow();
}

void CitizenExercisePromotionWindow::RemoveQuest() {
  if (data.questSlot->IsActive()) Windows().Open<CitizenQuestSkipWindow>({data.promotion, data.questSlot});
}

void CitizenQuestSkipWindow::Init(CitizenQuestSkipData given) {
  BaseWindow::Init();
  quest = given.slot->Quest();
  // The quest may be gone before the window opens, and the rest of Init reads from it.
  if (!quest) return Close();
  if (auto& character = given.slot->Character) {
    if (character->Message()) message->SetAsLangKey(character->Message()->remove);
    avatarNameTextField->SetText(character->Name());
    ShowPortrait(*avatarIcon, *character);
  }
  // The full cooldown of the deleted state, shown before the player decides.
  auto rest = quest->Cooldowns().GetCooldown(RandomQuestsState::Deleted).Duration();
  time->SetText(TimeFormatter::RunningTimeToString(rest, RunningTimeFormat::MMSS, StaticTimeFormat::SHORT));
  CloseWith(*given.promotion, *this);
}

void CitizenQuestSkipWindow::SkipQuest() {
  // The quest may have ended while the question stood open; then there is nothing to drop.
  if (!quest->IsOver()) quest->Drop(true);
  Close();
}
