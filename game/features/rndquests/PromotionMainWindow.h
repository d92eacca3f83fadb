#pragma once
#include "game/features/rndquests/PromotionProgress.h"
#include "game/ui/BaseTimer.h"

// What the main windows of these promotions have in common: the name, the time that is left, and the bar with its gift. Whoever opens one
// for the first time takes the promotion up.
class PromotionMainWindow : public DataWindow<PromotionPtr> {
 public:
  using DataWindow::Init;
  void Init(PromotionPtr shown) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("timer", timepressingTimer, Required);
    f("timerPanel", timerPanel, Required);
    f("progress", progress, Required);
  }

 protected:
  void ExplainRepeatedStage();  // once

  std::shared_ptr<RandomQuestPromotion> promotion;
  bool isFirstOpening = false;
  Ref<PromotionProgress> progress;

 private:
  Ref<LocalizationComponent> title;
  Ref<BaseTimer> timepressingTimer;
  Ref<SceneObject> timerPanel;
};
