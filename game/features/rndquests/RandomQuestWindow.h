#pragma once
#include "game/features/rndquests/PromotionMainWindow.h"
#include "game/features/rndquests/PromotionRules.h"

class RandomPromotionQuestObject;

// The quests of a promotion in tiles. What a finished one brings flies to the bar.
class RandomQuestPromotionWindow : public PromotionMainWindow {
 public:
  using PromotionMainWindow::Init;
  void Init(PromotionPtr shown) override;
  void CreateQuestObjects(SceneObject& layout);  // a tile for each slot, in their order
  void ShowRules();
  void TryClose() override;

  template <class Fields>
  void Describe(Fields& f) {
    PromotionMainWindow::Describe(f);
    f("quests", questsLayout, Required);
    f("quest", itemTemplate, Required);
    f("rules", rules, Required);
  }

 private:
  Routine ShowRulesAfterFrame();
  RandomPromotionQuestObject& TileOf(int slotId, const SceneObject& layout) const;
  void OnQuestStarted(OrderSlot& slot);
  void OnQuestFinished(const ProgressAwardPtr& award);
  void UpdateProgress();

  Ref<SceneObject> questsLayout;
  std::string itemTemplate;
  Ref<RandomQuestRules> rules;
};

// With a row of lamps: one more burns after each stage.
class HalloweenPromotionWindow : public RandomQuestPromotionWindow {
 public:
  using RandomQuestPromotionWindow::Init;
  void Init(PromotionPtr shown) override;

  template <class Fields>
  void Describe(Fields& f) {
    RandomQuestPromotionWindow::Describe(f);
    f("lamps", lamps, Required);
  }

 private:
  std::vector<Ref<SceneObject>> lamps;  // each with its two looks
};
