#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/rndquests/CivilianTooltip.h"
#include "game/features/rndquests/RandomQuestObject.h"
#include "game/features/rndquests/SeaOrderBoardProgressButton.h"
#include "game/features/rndquests/SeaOrderBoardWindow.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/placement/Guide.h"
#include "game/ui/RegisterWindow.h"

namespace {

IOrders* FindOrders(const BuildingEntity& building) {
  auto* board = SeaOrderBoardController::Current();
  return board && building.Data->buildingData->type == BuildingType::SeaOrderBoard ? &board->Board() : nullptr;
}

std::function<void()> WayToOrders(const HelpRequest& request) {
  if (request.topic != HelpTopic::SeaOrders || !SeaOrderBoardController::Current()) return nullptr;
  return &SeaOrderBoardWindow::Create;
}

}  // namespace

static const StepOf<ProfileLoad> seaOrders("wait for the sea order board", &SeaOrderBoardController::Create);
static const Guide wayToOrders(&WayToOrders);

static const AtStart components([] {
  ComponentClass::Register<RandomQuestCivilianTooltip>("RandomQuestCivilianTooltip")
      .Operation("OnOpeningEnd", &AnimatedTooltip::OnOpeningEnd)
      .Operation("OnClosingEnd", &AnimatedTooltip::OnClosingEnd);
  ComponentClass::Register<RandomQuestCivilianTooltipState>("RandomQuestCivilianTooltipState")
      .Operation("UpdateNextExercise", &RandomQuestCivilianTooltipState::UpdateNextExercise);
  ComponentClass::Register<BingoExerciseObject>("BingoExerciseObject");

  IOrders::finders.push_back(&FindOrders);
  RegisterWindow<SeaOrderBoardWindow>("SeaOrderBoardWindow");
  RegisterWindow<SeaOrderSkipWindow>("SeaOrderSkipWindow").Operation("SkipQuest", &SeaOrderSkipWindow::SkipQuest);
  ComponentClass::Register<SeaOrderMapMark>("SeaOrderMapMark");
  ComponentClass::Register<SeaOrderItem>("SeaOrderItem")
      .Operation("Use", &SeaOrderItem::Use)
      .Operation("Drop", &SeaOrderItem::Drop)
      .Operation("SpeedUp", &SeaOrderItem::SpeedUp);
  ComponentClass::Register<SeaOrderBoardProgressButton>("SeaOrderBoardProgressButton");

  // Tiles register themselves: ComponentClass::Register<BingoQuestObject>("BingoQuestObject").Extends<QuestTile>()
  ComponentClass::Of<QuestTile>()
      .Operation("OnClickHint", &QuestTile::OnClickHint)
      .Operation("OnHelpClick", &QuestTile::OnHelpClick)
      .Operation("OnGetQuestClick", &QuestTile::OnGetQuestClick)
      .Operation("OnCompleteClick", &QuestTile::OnCompleteClick);
});
