#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/rndquests/CivilianTooltip.h"
#include "game/features/rndquests/RandomQuestObject.h"

static const AtStart components([] {
  ComponentClass::Register<RandomQuestCivilianTooltip>("RandomQuestCivilianTooltip")
      .Operation("OnOpeningEnd", &AnimatedTooltip::OnOpeningEnd)
      .Operation("OnClosingEnd", &AnimatedTooltip::OnClosingEnd);
  ComponentClass::Register<RandomQuestCivilianTooltipState>("RandomQuestCivilianTooltipState")
      .Operation("UpdateNextExercise", &RandomQuestCivilianTooltipState::UpdateNextExercise);
  ComponentClass::Register<BingoExerciseObject>("BingoExerciseObject");

  // Tiles register themselves: ComponentClass::Register<BingoQuestObject>("BingoQuestObject").Extends<QuestTile>()
  ComponentClass::Of<QuestTile>()
      .Operation("OnClickHint", &QuestTile::OnClickHint)
      .Operation("OnHelpClick", &QuestTile::OnHelpClick)
      .Operation("OnGetQuestClick", &QuestTile::OnGetQuestClick)
      .Operation("OnCompleteClick", &QuestTile::OnCompleteClick);
});
