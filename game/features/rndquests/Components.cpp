#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/rndquests/CivilianTooltip.h"

static const AtStart components([] {
  ComponentClass::Register<RandomQuestCivilianTooltip>("RandomQuestCivilianTooltip")
      .Operation("OnOpeningEnd", &AnimatedTooltip::OnOpeningEnd)
      .Operation("OnClosingEnd", &AnimatedTooltip::OnClosingEnd);
  ComponentClass::Register<RandomQuestCivilianTooltipState>("RandomQuestCivilianTooltipState")
      .Operation("UpdateNextExercise", &RandomQuestCivilianTooltipState::UpdateNextExercise);
});
