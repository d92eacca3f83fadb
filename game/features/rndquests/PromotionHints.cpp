#include "game/features/rndquests/PromotionHints.h"

#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/ui/IconsManager.h"

const std::vector<Resource>& RandomQuestPromotionHintAward::AwardsOf(const RandomQuestPromotion& promotion, int stage) {
  return DataBaseController::Instance().GetNonNullActionData(promotion.Awards.at(size_t(stage))).awards;
}

void RandomQuestPromotionHintAward::Init(RandomQuestPromotion& promotion, int index) {
  titleTextField->Set({"#REWARD_COUNT", index + 1});
  if (resourceCountTextField) resourceCountTextField->SetText(std::to_string(promotion.GetNeedResource()));
  if (resourceIconImage) IconsManager::SetResourceToIcon(resourceIconImage.Get(), promotion.NeedResource());
  doneState->SetActive(index < promotion.Stage);
  currentState->SetActive(index == promotion.Stage);
  nextState->SetActive(index > promotion.Stage);
}

void NewYearHintAward::Init(RandomQuestPromotion& promotion, int index) {
  RandomQuestPromotionHintAward::Init(promotion, index);
  auto& awards = AwardsOf(promotion, index);
  for (size_t i = 0; i < resourceViews.size(); ++i) {
    auto& view = resourceViews[i];
    bool isUsed = i < awards.size();
    view.iconImage->Object().SetActive(isUsed);
    if (view.countTextField) view.countTextField->Object().SetActive(isUsed);
    if (!isUsed) continue;
    IconsManager::SetResourceToIcon(view.iconImage.Get(), awards[i]);
    if (view.countTextField) view.countTextField->SetText(fmt::format("+{}", awards[i].count));
    if (view.nameField) view.nameField->SetText(Localization::GetResourceLoc(awards[i].Kind(), awards[i].count));
  }
}

void StagesHint::Init(RandomQuestPromotion& promotion) {
  for (size_t i = 0; i < awards.size(); ++i) {
    bool isUsed = i < promotion.Awards.size();
    awards[i]->Object().SetActive(isUsed);
    if (isUsed) awards[i]->Init(promotion, int(i));
  }
  Init(std::vector<Button*>());
}

void RepeatableStageHint::Init(RandomQuestPromotion& promotion) {
  Init(std::vector<Button*>());
  for (auto& award : DataBaseController::Instance().GetNonNullActionData(promotion.Awards.back()).awards) {
    ResourceElement::Create(itemTemplate, *layout, award, ResourceElementType::big);
  }
  auto* chain = dynamic_cast<RandomQuestChainPromotion*>(&promotion);
  if (chain && !chain->RepeatableTooltipKey.empty()) tooltipText->SetAsLangKey(chain->RepeatableTooltipKey);
}
