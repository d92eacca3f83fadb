#pragma once
#include "game/features/tutorials/BaseTutorial.h"
#include "game/features/tutorials/steps/WindowedTutorialStep.h"

class Promotion;

// Opens the window of an offer, and shows something there. Nothing if it isn't on offer now.
class PromotionTutorial : public BaseTutorial {
 public:
  PromotionTutorial(Promotion& promotion, std::shared_ptr<WindowedTutorialStep> inWindow);
};
