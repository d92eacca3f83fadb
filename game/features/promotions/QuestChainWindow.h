/*
 * Declares the window for a quest chain promotion and the row that shows one resource rate with an
 * optional end date. Both are bound by name: Describe hands each member to a visitor under a
 * string key, so the keys, not the member names, must match what supplies the fields.
 * PromotionWindow drives the window through the Fill and Refresh overrides, and both can reach the
 * promotion through Chain.
 */
#pragma once
#include "game/features/promotions/PromotionWindows.h"
#include "game/features/promotions/QuestChainPromotion.h"

namespace QuestChain {

// What the building brings that the award contains; until when, if it doesn't for ever.
class ResourceElement : public Component {
 public:
  void Init(const ResourceRate& rate, std::optional<Moment> tillDate);
  void ShowTooltip();

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
    f("count", count, Required);
    f("tillDate", tillDateField, Required);
    f("details", itemDetailsButton, Required);
    f("tooltip", tooltipTemplate, Required);
  }

 private:
  ResourceRate resourceRate;
  // Stays empty for a rate without an end.
  std::optional<Moment> tillDate;
  std::string tooltipTemplate;
  Ref<Image> image;
  Ref<Label> count;
  Ref<LocalizationComponent> tillDateField;
  Ref<Button> itemDetailsButton;
};

}  // namespace QuestChain

class QuestChainPromotionWindow : public PromotionWindow {
 public:
  void OnShow();

  template <class Fields>
  void Describe(Fields& f) {
    // The base class has fields of its own, which would stay unbound without this call.
    PromotionWindow::Describe(f);
    f("header", Header, Required);
    f("description", Desc, Required);
    f("pictureHolder", promoImagePlaceholder, Required);
    f("progress", progressBar, Required);
    f("count", currentCount, Required);
    f("timer", timer, Required);
    f("timerPanel", timerPanel, Required);
    f("showButton", showButton, Required);
    f("showText", CaptureButton, Required);
    f("inProgress", InProgressState, Required);
    f("complete", CompleteState, Required);
    f("yield", awardsLayout, Required);
    f("yieldRow", resourceElementTemplate, Required);
    f("yieldTime", ProductionTime, Required);
  }

 private:
  // Gives the shown promotion as its concrete type, so this window suits only promotions of that
  // class.
  QuestChainPromotion& Chain() const { return Shown<QuestChainPromotion>(); }
  void Fill() override;
  void Refresh() override;
  void ShowYield();
  void ShowProgress();

  Ref<LocalizationComponent> Header, Desc, CaptureButton, ProductionTime;
  Ref<SceneObject> promoImagePlaceholder, timerPanel, InProgressState, CompleteState, awardsLayout;
  Ref<QuestChain::ResourceElement> resourceElementTemplate;
  Ref<PartialSlider> progressBar;
  Ref<Label> currentCount;
  Ref<PromotionWindowTimer> timer;
  Ref<Button> showButton;
};
