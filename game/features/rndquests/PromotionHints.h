#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/features/rndquests/PromotionProgress.h"

// One stage in a hint: what it wants, and whether it is done, running or still to come.
class RandomQuestPromotionHintAward : public Component {
 public:
  virtual void Init(RandomQuestPromotion& promotion, int index);

  template <class Fields>
  void Describe(Fields& f) {
    f("title", titleTextField, Required);
    f("resource", resourceIconImage);
    f("resourceCount", resourceCountTextField);
    f("done", doneState, Required);
    f("next", nextState, Required);
    f("current", currentState, Required);
  }

 protected:
  static const std::vector<Resource>& AwardsOf(const RandomQuestPromotion& promotion, int stage);

 private:
  Ref<LocalizationComponent> titleTextField;
  Ref<Image> resourceIconImage;
  Ref<Label> resourceCountTextField;
  Ref<SceneObject> doneState, nextState, currentState;
};

// With the gifts themselves.
class NewYearHintAward : public RandomQuestPromotionHintAward {
 public:
  struct ResourceView {
    Ref<Image> iconImage;
    Ref<Label> countTextField, nameField;

    template <class Fields>
    void Describe(Fields& f) {
      f("icon", iconImage, Required);
      f("count", countTextField);
      f("name", nameField);
    }
  };

  void Init(RandomQuestPromotion& promotion, int index) override;

  template <class Fields>
  void Describe(Fields& f) {
    RandomQuestPromotionHintAward::Describe(f);
    f("views", resourceViews, Required);
  }

 private:
  std::vector<ResourceView> resourceViews;
};

class StagesHint : public RandomQuestPromotionHint {
 public:
  using RandomQuestPromotionHint::Init;
  void Init(RandomQuestPromotion& promotion) override;

  template <class Fields>
  void Describe(Fields& f) { f("awards", awards, Required); }

 private:
  std::vector<Ref<RandomQuestPromotionHintAward>> awards;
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
