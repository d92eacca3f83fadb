#pragma once
#include "engine/ui/Label.h"
#include "game/city/tooltips/TooltipBase.h"

// A site that waits for a quest. It gets a tick once nothing is left but to hand in.
class QuestBuildingTooltip : public TooltipBase {
 public:
  void Prepare() override;

  template <class Fields>
  void Describe(Fields& f) {
    TooltipBase::Describe(f);
    f("text", text, Required);
    f("completedIcon", completedIcon, Required);
  }

 private:
  int questId = 0;
  Ref<Label> text;
  Ref<SceneObject> completedIcon;
};
