/*
 * Declares the rows a stage hint is built from: a base that shows the state of one stage, and four
 * variants that add the awards as plain resources, a building with a timed yield, a building with
 * all its yield, or a skin. Whoever holds a row needs only the base type, since Init is virtual.
 * Each variant's Describe passes through the base's first, so the fields of the base are bound for
 * it as well.
 */
#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/features/rndquests/RandomQuestPromotion.h"
#include "game/profile/ResourceElement.h"

struct EntityData;

// One stage in a hint: what it wants, and whether it is done, running or still to come.
class RandomQuestPromotionHintAward : public Component {
 public:
  // The index counts from 0 and is also the position in the promotion's Awards; the title shows it
  // plus 1. Overrides call this one first.
  virtual void Init(RandomQuestPromotion& promotion, int index);

  template <class Fields>
  void Describe(Fields& f) {
    f("title", titleTextField, Required);
    // Neither this nor the count is required; Init checks both for null before it fills them.
    f("resource", resourceIconImage);
    f("resourceCount", resourceCountTextField);
    f("done", doneState, Required);
    f("next", nextState, Required);
    f("current", currentState, Required);
  }

 protected:
  // Hands out a reference, not a copy, and throws when the stage lies outside the promotion's
  // Awards.
  static const std::vector<Resource>& AwardsOf(const RandomQuestPromotion& promotion, int stage);
  // A result that isn't null has buildingData and at least one production, which the rows read
  // without checking again.
  static const EntityData* BuildingOf(const RandomQuestPromotion& promotion, int stage);  // its first award; null is reported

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
  // Their number is the most awards a row can show.
  std::vector<ResourceView> resourceViews;
};

// With a building that brings something special for a while, and until when.
class TillDateEntityAward : public RandomQuestPromotionHintAward {
 public:
  // When BuildingOf finds nothing, only the part of the base class is filled.
  void Init(RandomQuestPromotion& promotion, int index) override;

  template <class Fields>
  void Describe(Fields& f) {
    RandomQuestPromotionHintAward::Describe(f);
    f("entity", entityImage, Required);
    f("loot", resourceImage, Required);
    f("lootCount", countTextField, Required);
    f("time", timeTextField, Required);
    f("till", tillDateTextField);
    f("showsThumb", setThumbToImage);
  }

 private:
  Ref<Image> entityImage, resourceImage;
  Ref<Label> countTextField;
  Ref<LocalizationComponent> timeTextField, tillDateTextField;
  // When false, Init leaves entityImage as the template has it.
  bool setThumbToImage = true;
};

// With a building and all that it brings.
class EntityProductionHintAward : public RandomQuestPromotionHintAward {
 public:
  void Init(RandomQuestPromotion& promotion, int index) override;

  template <class Fields>
  void Describe(Fields& f) {
    RandomQuestPromotionHintAward::Describe(f);
    f("item", resourceElementTemplate, Required);
    f("entity", entityImage, Required);
    f("layout", layout, Required);
    f("time", productionTime, Required);
  }

 private:
  // Names the template from which one element is created in the layout for each loot of the
  // production.
  std::string resourceElementTemplate;
  Ref<Image> entityImage;
  Ref<SceneObject> layout;
  Ref<LocalizationComponent> productionTime;
};

// With a new look for a building, and what comes along.
class NewStadiumSkinHintAward : public RandomQuestPromotionHintAward {
 public:
  void Init(RandomQuestPromotion& promotion, int index) override;

  template <class Fields>
  void Describe(Fields& f) {
    RandomQuestPromotionHintAward::Describe(f);
    f("entity", entityImage, Required);
    f("other", resourceImage, Required);
    f("otherCount", countTextField, Required);
    f("name", label, Required);
  }

 private:
  // The resource picture and its count belong to the first award that isn't of the skin's kind;
  // with no such award they are left untouched.
  Ref<Image> entityImage, resourceImage;
  Ref<Label> countTextField;
  Ref<LocalizationComponent> label;
};
