/*
 * Declares the hints that tell what the stages of a promotion bring. Each overrides the Init that
 * takes a promotion and pulls in the inherited overloads with a using declaration, as the override
 * would otherwise hide them.
 */
#pragma once
#include "game/features/promotions/SaleChainWindow.h"
#include "game/features/rndquests/PromotionHintRows.h"
#include "game/features/rndquests/PromotionProgress.h"

class StagesHint : public RandomQuestPromotionHint {
 public:
  using RandomQuestPromotionHint::Init;
  void Init(RandomQuestPromotion& promotion) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("awards", awards, Required);
  }

 private:
  // Held by the base type, so a template can mix any kinds of row; there should be one for each
  // stage, as further stages stay unseen.
  std::vector<Ref<RandomQuestPromotionHintAward>> awards;
};

// Only the buildings and decor of all stages, by name.
class SaleChainAlikeAwardHint : public RandomQuestPromotionHint {
 public:
  using RandomQuestPromotionHint::Init;
  void Init(RandomQuestPromotion& promotion) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("names", dropList, Required);
    f("namesRow", dropListItemOriginal, Required);
  }

 private:
  Ref<SceneObject> dropList;
  // The row from which the entries in dropList are made.
  Ref<SaleChainDropListItem> dropListItemOriginal;
};

// The last stage comes again and again.
class RepeatableStageHint : public RandomQuestPromotionHint {
 public:
  using RandomQuestPromotionHint::Init;
  void Init(RandomQuestPromotion& promotion) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("item", itemTemplate, Required);
    f("layout", layout, Required);
    f("text", tooltipText, Required);
  }

 private:
  std::string itemTemplate;
  Ref<SceneObject> layout;
  Ref<LocalizationComponent> tooltipText;
};
