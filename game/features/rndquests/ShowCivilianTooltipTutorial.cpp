/*
 * Leads the player to a civilian on the map and has him tap the civilian's bubble. The constructor
 * lines up two steps: the first halts the civilian and scrolls to him, the second opens a hole
 * over the button of the bubble. Closing the tooltip ends the tutorial, and the destructor sets
 * the civilian moving again. Without a civilian no step is added.
 */
#include "game/features/rndquests/ShowCivilianTooltipTutorial.h"

#include "engine/base/Waits.h"
#include "game/city/units/UnitBehaviourBase.h"
#include "game/features/rndquests/CivilianTooltip.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/steps/InterfaceSteps.h"
#include "game/features/tutorials/steps/MapTutorialStep.h"

namespace {

// Whoever has only just come is let out of his door first.
class StopCivilianStep : public MapTutorialStep {
 public:
  explicit StopCivilianStep(UnitBehaviourBase& civilian) : civilian(&civilian) { CanPass = false; }

 protected:
  void OnStartStep() override {
    MapTutorialStep::OnStartStep();
    blockAll = true;
    SetBlockInput(true);
    waiting = TutorialController::Instance()->Start(Stop());
  }
  void OnEndStep() override {
    // A step that ends early must not leave the routine behind, or it would still halt the
    // civilian and scroll.
    waiting.Stop();
    MapTutorialStep::OnEndStep();
  }

 private:
  static constexpr double timeToAppear = 0.5;

  Routine Stop() {
    co_await Seconds(timeToAppear);
    // He may have vanished during the half second, and then the whole tutorial ends, not just this
    // step.
    if (!civilian) {
      EndCurrentTutorial();
      co_return;
    }
    civilian->SetEnabled(false);
    ScrollTo(Vector2(civilian->Place().Position()), {this, [this] { Finish(); }});
  }

  Ref<UnitBehaviourBase> civilian;
  Running waiting;
};

class TapBubbleStep : public ClickUiStep {
 public:
  using ClickUiStep::ClickUiStep;

 protected:
  void OnStartStep() override {
    ClickUiStep::OnStartStep();
    // The base class may end the step as it starts, and then no hole is wanted.
    if (!IsEnded()) CreateHole().SetTo(UIElement->Object(), {.canPass = CanPass});
  }
};

}  // namespace

ShowCivilianTooltipTutorial::ShowCivilianTooltipTutorial(RandomQuestCivilianTooltip& tooltip, bool canPass) : civilian(tooltip.Civilian()) {
  if (!civilian) return;
  Step(std::make_shared<StopCivilianStep>(*civilian));
  auto& tap = Step(std::make_shared<TapBubbleStep>(&tooltip.TapButton()));
  tap.CanPass = canPass;
  tap.lockVisual = true;
  tooltip.OnClosed.On(this, [] { TutorialController::Instance()->EndCurrentTutorial(true); });
}

ShowCivilianTooltipTutorial::~ShowCivilianTooltipTutorial() {
  // Runs however the tutorial ended, so a civilian who still exists isn't left standing.
  if (civilian) civilian->SetEnabled(true);
}
