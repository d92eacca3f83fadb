/*
 * Walks the player through the rules of a promotion step by step, over the window it belongs to.
 * RandomQuestRules borrows the window's real quest tiles and its clock and clones the gift and the
 * progress item; CitizenQuestRules clones the progress and the timer. SetStep opens the part that
 * belongs to a step and closes the others. Close has to undo what Show did, so that the window
 * gets its own objects back and the next Show starts from step 0.
 */
#include "game/features/rndquests/PromotionRules.h"

#include "engine/input/EventSystem.h"
#include "game/features/rndquests/CitizenQuestWindow.h"
#include "game/features/rndquests/RandomQuestWindow.h"
#include "game/ui/IconsManager.h"
#include "game/ui/Utils.h"

void RandomQuestRules::Show(RandomQuestPromotionWindow& window) {
  Object().SetActive(true);
  window.CreateQuestObjects(QuestsLayout());
  // Needs the tiles that CreateQuestObjects has just made here, as it exchanges them with the
  // window's own.
  SwapQuests();
  giftView->Object().CloneInto(&giftLayout->Object());
  progressItemIcon->Object().CloneInto(&progressLayout->Object());
  progressTextCopy = progressText->Object().CloneInto(&progressLayout->Object()).Find<Label>();
  SetStep(0);
}

// The real tiles come here, and copies take their places in the window; or the other way round.
void RandomQuestRules::SwapQuests() {
  // Both lists are taken before anything moves, since SetParent changes the children. The tiles
  // are paired by index, so the window's row needs at least as many as this one.
  auto here = QuestsLayout().ChildList(), there = sourceQuestsLayout->Object().ChildList();
  for (size_t i = 0; i < here.size(); ++i) {
    here[i]->SetParent(&sourceQuestsLayout->Object());
    there[i]->SetParent(&QuestsLayout());
    // The tile that goes to the window takes on the pose of the one it replaces.
    CopyScaleRotation(*there[i], *here[i]);
  }
}

void RandomQuestRules::CopyScaleRotation(const SceneObject& from, SceneObject& to) {
  to.transform.SetLocalScale(from.transform.LocalScale());
  to.transform.SetLocalAngles(from.transform.LocalAngles());
  // Goes only as far as both trees have children; what one has in excess is left alone.
  for (size_t i = 0; i < std::min(from.Children().size(), to.Children().size()); ++i)
    CopyScaleRotation(*from.Children()[i], *to.Children()[i]);
}

void RandomQuestRules::SetStep(int index) {
  using enum StepType;
  // The former step is read before it is overwritten at the end; it decides whether the clock has
  // to go back.
  auto step = StepType(index), last = StepType(currentStepIndex);
  backButton->Object().SetActive(index > 0);
  nextButtonTitle->SetAsLangKey(index == STEPS_COUNT - 1 ? "#BINGO_FULL_RULES_CLOSE" : "#BINGO_FULL_RULES_NEXT");
  // Keys count from 1: step 0 reads the tutorial key with "_1" behind it.
  rulesTextField->SetAsLangKey(fmt::format("{}_{}", promotion->TutorialKey, index + 1));
  progressLayout->SetBool("close", step != Progress);
  giftLayout->SetBool("close", step != Gift);
  questsLayout->SetBool("close", step != Quests);
  timerLayout->SetBool("close", step != Timer);
  QuestsLayout().Find<CanvasGroup>()->SetBlocksRaycasts(step == Quests);
  // The window's row holds the copies now; it turns transparent while the real tiles are shown
  // here.
  sourceQuestsLayout->SetAlpha(step == Quests ? 0 : 1);
  // The clock is moved, not copied, so leaving this step in either direction has to return it.
  if (step == Timer) Utils::MoveAllChildren(*sourceTimerLayout, timerLayout->Object(), true);
  else if (last == Timer) Utils::MoveAllChildren(timerLayout->Object(), *sourceTimerLayout, true);
  currentStepIndex = index;
}

void RandomQuestRules::NextStep() {
  EventSystem::IgnoreSecondTap();  // it would pass over the next step unread
  if (currentStepIndex == STEPS_COUNT - 1) Close();
  else SetStep(currentStepIndex + 1);
}

void RandomQuestRules::PrevStep() {
  if (currentStepIndex > 0) SetStep(currentStepIndex - 1);
}

void RandomQuestRules::Close() {
  SetStep(0);  // gives the clock back
  // Puts the real tiles back in the window before the layouts are emptied, so that only copies are
  // left to destroy.
  SwapQuests();
  for (auto& layout : {giftLayout, questsLayout, progressLayout}) Utils::DestroyAllChildren(layout->Object());
  Object().SetActive(false);
  OnClosed.Raise();
}

void RandomQuestRules::SetProgressIcon(SpriteHandle icon) {
  if (IsOpen()) IconsManager::FindSpinnerAndSetIcon(progressLayout->Object(), std::move(icon));
}

void CitizenQuestRules::Init(const RandomQuestPromotion& promotion, const CitizenQuestPromotionWindow& window) {
  locTag = promotion.TutorialKey;
  // Added to the present position, so a second Init would shift the steps once more.
  if (window.TabsEnabled()) stepsContainer->SetAnchoredPosition(stepsContainer->AnchoredPosition() + Vector2(window.TabsOffset(), 0));
}

void CitizenQuestRules::Show(const TimerPtr& promotionTimer) {
  Object().SetActive(true);
  progressCopy = &progresSource->CloneInto(&progresAnimator->Object());
  timerCopy = &timerSource->CloneInto(&timerAnimator->Object());
  timerCopy->SetActive(promotionTimer != nullptr);
  if (promotionTimer) timerCopy->FindInChildren<BaseTimer>()->SetTimer(promotionTimer);
  // Comes after the cloning, so the copies are in place when the animators get their flags.
  SetStep(0);
}

void CitizenQuestRules::SetStep(int index) {
  int last = std::exchange(currentStepIndex, index);
  nextButton->Object().SetActive(index < STEPS_COUNT - 1);
  backButton->Object().SetActive(index > 0);
  completeButton->Object().SetActive(index == STEPS_COUNT - 1);
  rulesTextField->SetAsLangKey(fmt::format("{}_{}", locTag, index + 1));
  // Steps 0 and 1 share the quest animator. Going from 0 to 1 fires nextStep and from 1 to 0
  // prevStep; coming back from 2 to 1 fires no trigger, but sets movingBackward and lifts close.
  if (index == 1 && last == 0) questAnimator->SetTrigger("nextStep");
  if (index == 1) questAnimator->SetBool("movingBackward", last > 1);
  if (index == 0 && last == 1) questAnimator->SetTrigger("prevStep");
  questAnimator->SetBool("close", index > 1);
  // The quest can be tapped only in the two steps that are about it.
  questAnimator->Object().GetOrAdd<CanvasGroup>().SetBlocksRaycasts(index <= 1);
  progresAnimator->SetBool("close", index != 2);
  timerAnimator->SetBool("close", index != 3);
}

void CitizenQuestRules::Close() {
  listController.Clear();
  for (auto& copy : {timerCopy, progressCopy}) copy->Destroy();
  // Set directly rather than through SetStep, so closing at step 1 doesn't fire prevStep.
  currentStepIndex = 0;
  Object().SetActive(false);
  OnClosed.Raise();
}

void CitizenQuestRules::SetProgressIcon(SpriteHandle icon) {
  // The copy exists only between Show and Close, so a closed guide ignores the icon.
  if (IsOpen()) IconsManager::FindSpinnerAndSetIcon(*progressCopy, std::move(icon));
}

void CitizenQuestRulesFirstStepState::ShowListOfWindow(bool isShown) {
  // Looked up on the first call and kept for the later ones.
  if (!questWindow) questWindow = Object().FindInParents<CitizenQuestPromotionWindow>();
  // On another tab the quest list is left as it is, so this can't bring it up there.
  if (questWindow && questWindow->IsQuestsTabSelected()) questWindow->ListController().SetActive(isShown);
}
