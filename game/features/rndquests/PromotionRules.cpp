#include "game/features/rndquests/PromotionRules.h"

#include "game/ui/IconsManager.h"

void RandomQuestRules::Init(RandomQuestPromotion& shown) { promotion = &shown; }

void RandomQuestRules::Show(RandomQuestPromotionWindow&) {
  Object().SetActive(true);
  rulesTextField->SetAsLangKey(promotion->TutorialKey + "_1");
}

void RandomQuestRules::Close() {
  Object().SetActive(false);
  OnClosed.Raise();
}

void RandomQuestRules::SetProgressIcon(SpriteHandle icon) {
  if (IsOpen()) IconsManager::FindSpinnerAndSetIcon(Object(), std::move(icon));
}

void CitizenQuestRules::Init(const RandomQuestPromotion& promotion, CitizenQuestPromotionWindow&) { locTag = promotion.TutorialKey; }

void CitizenQuestRules::Show(TimerPtr) {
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

void CitizenQuestRules::SetProgressIcon(SpriteHandle icon) {
  if (IsOpen()) IconsManager::FindSpinnerAndSetIcon(Object(), std::move(icon));
}
