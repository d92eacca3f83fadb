#pragma once
#include "engine/ui/Slider.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/rndquests/RandomQuestPromotion.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/BaseWindow.h"

// What the stages of a promotion bring. A tap beside it closes it.
class RandomQuestPromotionHint : public TooltipPanel {
 public:
  using TooltipPanel::Init;
  virtual void Init(RandomQuestPromotion& promotion) = 0;
};

// How far the player has come, and the gift that waits at the end of the bar. A tap on any of it says what the gifts are.
class PromotionProgress : public Component {
 public:
  Event<SpriteHandle> OnIconLoaded;  // later than the window has opened

  void Init(RandomQuestPromotion& shown, BaseWindow& of);
  void Refresh();
  void ShowCount(Label& text) const;
  void ShowHint();
  Vector2 ItemPlace() const { return Vector2(progressItemIcon->Place().Position()); }  // awards land here

  template <class Fields>
  void Describe(Fields& f) {
    f("slider", progressSlider, Required);
    f("text", progressText, Required);
    f("icon", progressItemIcon, Required);
    f("gift", giftView);
    f("gifts", giftTemplates);
    f("stageAwards", stageAwardViews);
    f("hints", hintButtons);
    f("hintPlace", progressPanel, Required);
  }

 private:
  void ShowGift();

  std::shared_ptr<RandomQuestPromotion> promotion;
  Ref<BaseWindow> window;
  std::optional<TutorialLockHelper> lock;
  Ref<RandomQuestPromotionHint> promotionHint;
  Ref<Slider> progressSlider;
  Ref<Label> progressText;
  Ref<Image> progressItemIcon;
  Ref<SceneObject> giftView;
  std::vector<Ref<Button>> hintButtons;
  std::vector<std::string> giftTemplates;         // one a stage
  std::vector<Ref<SceneObject>> stageAwardViews;  // and what lies in it
  Ref<SceneObject> progressPanel;
};

// The face of whoever asks, as large as it is drawn.
void ShowPortrait(Image& image, const CharacterSlot& character);
