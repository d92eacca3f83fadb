#pragma once
#include "game/features/tutorials/BaseTutorial.h"

class RandomQuestCivilianTooltip;
class UnitBehaviourBase;

// Leads to a citizen who walks through the city, and asks for a tap on his bubble. He stands still until the script is over.
class ShowCivilianTooltipTutorial : public BaseTutorial {
 public:
  ShowCivilianTooltipTutorial(RandomQuestCivilianTooltip& tooltip, bool canPass);
  ~ShowCivilianTooltipTutorial() override;

 private:
  Ref<UnitBehaviourBase> civilian;
};
