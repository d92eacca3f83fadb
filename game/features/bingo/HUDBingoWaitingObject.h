#pragma once
#include "game/profile/PriceTag.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/TooltipPanel.h"

// How long the next card takes, beside the button of the HUD, and what it costs not to wait.
class HUDBingoWaitingObject : public TooltipPanel {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Bingo/HUDBingoWaitingObject";

  static void Create(const TimerPtr& timer, Button& openButton);
  void OnSpeedUpClick();

  template <class Fields>
  void Describe(Fields& f) {
    f("cost", Cost, Required);
    f("timer", TimerBehaviour, Required);
  }

 private:
  Ref<PriceTag> Cost;
  Ref<::TimerBehaviour> TimerBehaviour;
};
