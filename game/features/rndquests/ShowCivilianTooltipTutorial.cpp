#include "game/features/rndquests/ShowCivilianTooltipTutorial.h"

#include "game/city/units/UnitBehaviourBase.h"
#include "game/features/rndquests/CivilianTooltip.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/steps/LandSteps.h"

namespace {

class TapBubbleStep : public ClickUiStep {
 public:
  using ClickUiStep::ClickUiStep;

 protected:
  void OnStartStep() override {
    ClickUiStep::OnStartStep();
    if (!IsEnded()) CreateHole().SetTo(UIElement->Object(), {.canPass = CanPass});
  }
};

}  // namespace

ShowCivilianTooltipTutorial::ShowCivilianTooltipTutorial(RandomQuestCivilianTooltip& tooltip, bool canPass) : civilian(tooltip.Civilian()) {
  if (!civilian || !civilian->AI()) return;
  civilian->SetEnabled(false);
  Step(std::make_shared<MoveCameraStep>(Vector2i(civilian->AI()->GetPrecisePosition().place)));
  auto& tap = Step(std::make_shared<TapBubbleStep>(&tooltip.TapButton()));
  tap.CanPass = canPass;
  tap.lockVisual = true;
  tooltip.OnClosed.On(this, [] { TutorialController::Instance()->EndCurrentTutorial(true); });
}

ShowCivilianTooltipTutorial::~ShowCivilianTooltipTutorial() {
  if (civilian) civilian->SetEnabled(true);
}
