/*
 * Fills the three kinds of hint from the promotion's Awards: prepared rows, one a stage; the names
 * of the entities in all stages; or the items of the last stage alone. Each also calls the
 * inherited Init with an empty button list.
 */
#include "game/features/rndquests/PromotionHints.h"

#include "game/config/ActionData.h"
#include "game/config/DataBaseController.h"

void StagesHint::Init(RandomQuestPromotion& promotion) {
  for (size_t i = 0; i < awards.size(); ++i) {
    bool isUsed = i < promotion.Awards.size();
    // With five rows and three stages, rows 3 and 4 are hidden.
    awards[i]->Object().SetActive(isUsed);
    if (isUsed) awards[i]->Init(promotion, int(i));
  }
  Init(std::vector<Button*>());
}

void SaleChainAlikeAwardHint::Init(RandomQuestPromotion& promotion) {
  Init(std::vector<Button*>());
  for (int id : promotion.Awards) {
    auto entities = EntityResource::GetEntitiesFrom(DataBaseController::Instance().GetNonNullActionData(id).awards);
    SaleChainDropListItem::AddMultiple(entities, *dropListItemOriginal, *dropList);
  }
  dropList->SetActive(true);
}

void RepeatableStageHint::Init(RandomQuestPromotion& promotion) {
  Init(std::vector<Button*>());
  // back() needs a promotion with at least one stage.
  for (auto& award : DataBaseController::Instance().GetNonNullActionData(promotion.Awards.back()).awards) {
    ResourceElement::Create(itemTemplate, *layout, award, ResourceElementType::big);
  }
  auto* chain = dynamic_cast<RandomQuestChainPromotion*>(&promotion);
  if (chain && !chain->RepeatableTooltipKey.empty()) tooltipText->SetAsLangKey(chain->RepeatableTooltipKey);
}
