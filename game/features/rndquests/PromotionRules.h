#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/CanvasGroup.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/rndquests/CitizenList.h"

class RandomQuestPromotionWindow;

// The rules of a promotion with tiles, step by step. What a step is about lies over the window: copies of the bar and of the gift, and the
// tiles and the clock themselves.
class RandomQuestRules : public Component {
 public:
  enum class StepType { Progress, Gift, Quests, Timer };
  static constexpr int STEPS_COUNT = 4;
  Event<> OnClosed;

  void Init(RandomQuestPromotion& shown) { promotion = &shown; }
  void Show(RandomQuestPromotionWindow& window);
  void NextStep();
  void PrevStep();
  void Close();
  bool IsOpen() const { return Object().IsActive(); }
  void SetProgressIcon(SpriteHandle icon);

  SceneObject& QuestsLayout() const { return questsLayout->Object(); }
  Label* ProgressText() const { return progressTextCopy.Get(); }  // as long as the rules are open

  template <class Fields>
  void Describe(Fields& f) {
    f("text", rulesTextField, Required);
    f("back", backButton, Required);
    f("nextText", nextButtonTitle, Required);
    f("progressPlace", progressLayout, Required);
    f("giftPlace", giftLayout, Required);
    f("questsPlace", questsLayout, Required);
    f("timerPlace", timerLayout, Required);
    f("progressIcon", progressItemIcon, Required);
    f("progressText", progressText, Required);
    f("gift", giftView, Required);
    f("quests", sourceQuestsLayout, Required);
    f("timer", sourceTimerLayout, Required);
  }

 private:
  void SetStep(int index);
  void SwapQuests();
  static void CopyScaleRotation(const SceneObject& from, SceneObject& to);

  Ref<RandomQuestPromotion> promotion;
  int currentStepIndex = 0;
  Ref<LocalizationComponent> rulesTextField, nextButtonTitle;
  Ref<Button> backButton;
  Ref<AnimationStates> progressLayout, giftLayout, questsLayout, timerLayout;  // one is seen at a time
  Ref<Label> progressTextCopy;

  // Of the window.
  Ref<Image> progressItemIcon;
  Ref<Label> progressText;
  Ref<Button> giftView;
  Ref<CanvasGroup> sourceQuestsLayout;
  Ref<SceneObject> sourceTimerLayout;
};

// The rules of a promotion with citizens: who they are, what they bring, how far that has come, and how much time is left.
class CitizenQuestRules : public Component {
 public:
  static constexpr int STEPS_COUNT = 4;
  Event<> OnClosed;

  void Init(const RandomQuestPromotion& promotion, const CitizenQuestPromotionWindow& window);
  void Show(const TimerPtr& promotionTimer);
  void NextStep() {
    if (currentStepIndex < STEPS_COUNT - 1) SetStep(currentStepIndex + 1);
  }
  void PrevStep() {
    if (currentStepIndex > 0) SetStep(currentStepIndex - 1);
  }
  void Close();
  bool IsOpen() const { return Object().IsActive(); }
  void SetProgressIcon(SpriteHandle icon);
  CitizenListController& ListController() { return listController; }

  template <class Fields>
  void Describe(Fields& f) {
    f("text", rulesTextField, Required);
    f("next", nextButton, Required);
    f("back", backButton, Required);
    f("complete", completeButton, Required);
    f("list", listController, Required);
    f("steps", stepsContainer, Required);
    f("quests", questAnimator, Required);
    f("progressPlace", progresAnimator, Required);
    f("timerPlace", timerAnimator, Required);
    f("progress", progresSource, Required);
    f("timer", timerSource, Required);
  }

 private:
  void SetStep(int index);

  std::string locTag;
  int currentStepIndex = 0;
  Ref<LocalizationComponent> rulesTextField;
  Ref<Button> nextButton, backButton, completeButton;
  CitizenListController listController;
  Ref<RectTransform> stepsContainer;
  Ref<AnimationStates> questAnimator, progresAnimator, timerAnimator;
  Ref<SceneObject> progresSource, timerSource, progressCopy, timerCopy;
};

// As long as the rules show the citizens, the window's own list makes room.
class CitizenQuestRulesFirstStepState : public StateBehaviour {
 public:
  void OnStateEnter(AnimationStates&) override { ShowListOfWindow(false); }

 protected:
  void ShowListOfWindow(bool isShown);

 private:
  Ref<CitizenQuestPromotionWindow> questWindow;
};
class CitizenQuestRulesSecondStepState : public CitizenQuestRulesFirstStepState {
 public:
  void OnStateExit(AnimationStates&) override { ShowListOfWindow(true); }  // the first step hides it again
};
