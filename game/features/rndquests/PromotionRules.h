#pragma once
#include "engine/draw/Sprite.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/rndquests/CitizenList.h"

class RandomQuestPromotionWindow;

// The rules of a promotion with tiles, step by step, with the window's own parts beside them.
class RandomQuestRules : public Component {
 public:
  Event<> OnClosed;

  void Init(RandomQuestPromotion& shown);
  void Show(RandomQuestPromotionWindow& window);
  void Close();
  bool IsOpen() const { return Object().IsActive(); }
  void SetProgressIcon(SpriteHandle icon);

  SceneObject& QuestsLayout() const { return *questsLayout; }
  Label* ProgressText() const { return progressText.Get(); }  // a copy, as long as the rules are open

  template <class Fields>
  void Describe(Fields& f) {
    f("text", rulesTextField, Required);
    f("quests", questsLayout, Required);
  }

 private:
  Ref<RandomQuestPromotion> promotion;
  Ref<LocalizationComponent> rulesTextField;
  Ref<SceneObject> questsLayout;
  Ref<Label> progressText;
};

// The rules in four steps. The last ones point at a copy of the bar and of the clock.
class CitizenQuestRules : public Component {
 public:
  static constexpr int STEPS_COUNT = 4;
  Event<> OnClosed;

  void Init(const RandomQuestPromotion& promotion, CitizenQuestPromotionWindow& window);
  void Show(TimerPtr promotionTimer);
  bool IsOpen() const { return Object().IsActive(); }
  void NextStep() { SetStep(std::min(currentStepIndex + 1, STEPS_COUNT - 1)); }
  void PrevStep() { SetStep(std::max(currentStepIndex - 1, 0)); }
  void Close();
  void SetProgressIcon(SpriteHandle icon);
  CitizenListController& ListController() { return listController; }

  template <class Fields>
  void Describe(Fields& f) {
    f("text", rulesTextField, Required);
    f("pictures", stepPictures, Required);
    f("next", nextButton, Required);
    f("back", backButton, Required);
    f("complete", completeButton, Required);
    f("list", listController);
  }

 private:
  void SetStep(int index);

  std::string locTag;
  int currentStepIndex = 0;
  Ref<LocalizationComponent> rulesTextField;
  std::vector<Ref<SceneObject>> stepPictures;  // what each step is about
  Ref<Button> nextButton, backButton, completeButton;
  CitizenListController listController;
};
