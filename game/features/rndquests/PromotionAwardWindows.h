#pragma once
#include "game/city/hud/RewardWindow.h"
#include "game/features/rndquests/RandomQuestPromotion.h"

// The box of a stage: it appears, opens, and what is in it can be taken.
class RandomQuestAwardBehaviour : public Component {
 public:
  virtual void Init(PromotionPtr shown, BaseWindow& window, bool closeCutScene = false);
  void GetAward();

  // Called by the animation.
  void OnAppeared();
  void Close();

  void OnLateUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("back", back, Required);
    f("prize", prize, Required);
    f("front", front, Required);
    f("top", top, Required);
    f("animator", animator, Required);
    f("button", button, Required);
    f("spinner", waitingSpinner, Required);
    f("closesWindowFirst", closesCutScene);
  }

 protected:
  virtual const char* HideTrigger() const { return "hide"; }
  virtual bool ShowsLayers() const { return true; }
  void ShowLayers();
  int Stage() const { return stage; }

  Ref<AnimationStates> animator;
  bool closesCutScene = true;  // when the award has come, instead of with the box

 private:
  void OnCompleteGettingAward();
  void ShowLayer(SceneObject& layer, const char* prefix, bool isShown) const;

  PromotionPtr promotion;
  Ref<BaseWindow> promotionWindow;
  int stage = 0;  // whose award it is, also once the next one has begun
  bool appeared = false;
  Ref<SceneObject> back, prize, front, top;
  Ref<Button> button;
  Ref<WaitingSpinner> waitingSpinner;
};

// The same for chains of any theme: one box in the dress of its stage, and a panel for as many prizes as there are.
class UniversalQuestChainPromotionAward : public Component {
 public:
  void Init(PromotionPtr shown, BaseWindow& window);
  virtual void GetAward();

  // Called by the animation.
  void OnAppeared();
  void Close();

  template <class Fields>
  void Describe(Fields& f) {
    f("front", front, Required);
    f("back", back, Required);
    f("top", top, Required);
    f("fronts", fronts, Required);
    f("backs", backs, Required);
    f("tops", tops, Required);
    f("postfixes", stagesTriggerPostfix);
    f("bigImages", stagesBigImage);
    f("prizes", prizes, Required);
    f("ok", okButton, Required);
    f("spinner", waitingSpinner, Required);
    f("animator", animator, Required);
  }

 private:
  void StartTrigger(const std::string& defName);

  PromotionPtr promotion;
  Ref<BaseWindow> promotionWindow;
  size_t promotionStage = 0;
  Ref<Image> front, back, top;
  std::vector<SpriteHandle> fronts, backs, tops, stagesBigImage;  // one a stage
  std::vector<std::string> stagesTriggerPostfix;
  std::vector<AwardWindowPrize> prizes;
  Ref<Button> okButton;
  Ref<WaitingSpinner> waitingSpinner;
  Ref<AnimationStates> animator;
};

// Holds nothing but such a box.
template <class Award>
class AwardBoxWindow : public DataWindow<PromotionPtr> {
 public:
  using DataWindow::Init;
  void Init(PromotionPtr shown) override {
    BaseWindow::Init();
    awardManager->Init(std::move(shown), *this);
  }

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("award", awardManager, Required);
  }

 private:
  Ref<Award> awardManager;
};
using RandomQuestAwardWindow = AwardBoxWindow<RandomQuestAwardBehaviour>;
using UniversalQuestAwardWindow = AwardBoxWindow<UniversalQuestChainPromotionAward>;
