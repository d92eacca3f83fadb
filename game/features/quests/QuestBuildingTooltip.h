#pragma once
#include "game/city/tooltips/StateTooltips.h"

// A site that waits for a quest. It gets a tick once nothing is left but to hand in.
class QuestBuildingTooltip : public TooltipBase {
 public:
  void Prepare() override;

  template <class Fields>
  void Describe(Fields& f) {
    TooltipBase::Describe(f);
    f("steps", steps, Required);
    f("completedIcon", completedIcon, Required);
  }

 private:
  int questId = 0;
  StepDots steps;
  Ref<SceneObject> completedIcon;
};
