#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/features/rndquests/RandomQuestPromotion.h"
#include "game/ui/BaseWindow.h"

// A story that begins in its middle.
struct PromotionCutSceneData : DefaultWindowInitializer<PromotionCutSceneData> {
  std::shared_ptr<RandomQuestPromotion> promotion;
  int FrameIndex;

  PromotionCutSceneData(std::shared_ptr<RandomQuestPromotion> of, int frameIndex);
};

// Somebody tells what is coming, sentence by sentence. A tap anywhere goes on.
class CutSceneWindow : public DataWindow<PromotionPtr>, public IWindowFromData<PromotionCutSceneData> {
 public:
  using Data = PromotionCutSceneData;
  struct FrameData {
    std::string CharacterId, MessageLocTag;
    bool GoToNextFrame = false;  // not so for the last one

    template <class Fields>
    void Describe(Fields& f) {
      f("character", CharacterId, Required);
      f("message", MessageLocTag, Required);
      f("goOn", GoToNextFrame);
    }
  };

  static std::string GetTemplatePath(const RandomQuestPromotion& of) { return of.WindowPath("CutSceneWindow"); }

  void Init(PromotionPtr shown) override;
  void Init(PromotionCutSceneData data) override;
  void Init() override;
  void OnUpdate() override;
  void OnClickNext();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("personage", personageImage, Required);
    f("name", nameTextField, Required);
    f("message", messageTextField, Required);
    f("bubble", bubbleAnimator, Required);
    f("frames", frames, Required);
  }

 protected:
  virtual void Begin() { SetFrame(initFrameIndex.value_or(0)); }
  virtual void OnCloseLastFrame() { Close(); }
  void SetFrame(int index);

  PromotionPtr promotion;
  std::optional<int> initFrameIndex;

 private:
  Routine ChangeFrameTo(int index);

  std::optional<int> currentFrameIndex;  // none while the bubble changes
  Ref<Image> personageImage;
  Ref<LocalizationComponent> nameTextField, messageTextField;
  Ref<AnimationStates> bubbleAnimator;
  std::vector<FrameData> frames;
};

inline PromotionCutSceneData::PromotionCutSceneData(std::shared_ptr<RandomQuestPromotion> of, int frameIndex)
    : DefaultWindowInitializer(CutSceneWindow::GetTemplatePath(*of)), promotion(std::move(of)), FrameIndex(frameIndex) {}

// The same, for a scene that ends with a button in it.
class CinemaCarCutSceneWindow : public DataWindow<PromotionPtr> {
 public:
  using DataWindow::Init;
  void Init(PromotionPtr shown) override;
  void ClickHandler();

 private:
  std::shared_ptr<RandomQuestChainPromotion> promotion;
};

// Tells the scene below that its animation has ended.
class ThanksgivingWindowAnimatorHelper : public Component {
 public:
  Event<> OnEnd;
  void OnClose() { OnEnd.Raise(); }  // called by the animation
};

// Two at a table: first one speaks of what is coming, and after each stage the other says thank you.
class ThanksgivingWindow : public DataWindow<PromotionPtr> {
 public:
  static constexpr const char* AWARD_PATH = "Prefabs/UI/Windows/RandomQuestsWindow/Thanksgiving/ThanksgivingAwardWindow";

  using DataWindow::Init;
  void Init(PromotionPtr shown) override;
  void OnClick();

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("left", characterLeftImage, Required);
    f("right", characterRightImage, Required);
    f("table", tableImage, Required);
    f("leftText", characterLeftText, Required);
    f("rightText", characterRightText, Required);
    f("animator", animator, Required);
  }

 private:
  using Images = std::vector<Ref<SceneObject>>;
  static void SetImage(const Images& images, int number);
  void CloseWindow();
  bool IsBeforeTheStart() const { return promotion->Status() == PromotionStatus::showed; }
  bool IsPlaying() const { return animator->IsInTransition() || animator->NormalizedTime() < 1; }

  PromotionPtr promotion;
  int clickNumber = 0;
  Images characterLeftImage, characterRightImage, tableImage;
  Ref<LocalizationComponent> characterLeftText, characterRightText;
  Ref<AnimationStates> animator;
};
