/*
 * Connects order boards, promotions and their windows to the rest of the game. The functions at
 * the top answer questions from elsewhere: which orders belong to a building, and which lesson
 * leads the player to them. They look up the current controllers on each call and return null when
 * they have no answer. Static objects and the start function below pass them on and register the
 * component classes, with the operations that can be called by name.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/Guide.h"
#include "game/config/ItemData.h"
#include "game/features/rndquests/ActionPanel.h"
#include "game/features/rndquests/CitizenExerciseWindow.h"
#include "game/features/rndquests/CitizenQuestWindow.h"
#include "game/features/rndquests/CivilianTooltip.h"
#include "game/features/rndquests/CraftChainButtons.h"
#include "game/features/rndquests/LeaderboardTab.h"
#include "game/features/rndquests/OrderboardWindow.h"
#include "game/features/rndquests/PromotionAwardWindows.h"
#include "game/features/rndquests/PromotionHints.h"
#include "game/features/rndquests/PromotionScenes.h"
#include "game/features/rndquests/RandomPromotionQuestObject.h"
#include "game/features/rndquests/RandomQuestWindow.h"
#include "game/features/rndquests/SeaBoat.h"
#include "game/features/rndquests/SeaOrderBoardProgressButton.h"
#include "game/features/rndquests/SeaOrderBoardWindow.h"
#include "game/features/rndquests/SeaOrderItem.h"
#include "game/features/rndquests/SeaOrderMapMark.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/HandlingTutorials.h"
#include "game/features/tutorials/scripts/LaterWays.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/HudBase.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

// Matches a building to the orders it stands for. The sea board comes from its own controller, the
// other board from the craft chain promotion. Any other building gets null, and so does a board
// whose controller or promotion isn't there at the moment.
IOrders* FindOrders(const BuildingEntity& building) {
  auto type = building.Data->buildingData->type;
  auto sea = SeaOrderBoardController::Current();
  if (type == BuildingType::SeaOrderBoard) return sea ? &sea->Board() : nullptr;
  // Promotions are looked up only for an Orderboard. For other types this stays null, and the null
  // runs through the next two lines to the result.
  auto promotions = type == BuildingType::Orderboard ? PromotionsController::Current() : nullptr;
  auto* chain = promotions ? promotions->GetPromotion<CraftChainPromotion>() : nullptr;
  return chain ? &chain->Board() : nullptr;
}

// Null as long as the captain has no board.
SceneObject* BoardButton() {
  // The HUD, the button in it and its visibility are checked in turn. A button that exists but is
  // switched off counts as none.
  auto* hud = UIController::Instance()->Hud();
  auto* shown = hud ? hud->Object().FindInChildren<SeaOrderBoardProgressButton>() : nullptr;
  return shown && shown->Object().IsActive() ? shown->Object().Child("Button") : nullptr;
}

// To the board itself, or from elsewhere to its button.
std::function<void()> WayToOrders(const HelpRequest& request) {
  // Topics other than sea orders get an empty function, and so does a city without the board.
  auto* board = request.topic == HelpTopic::SeaOrders ? Player::City().GetEntityBuildingByType(BuildingType::SeaOrderBoard) : nullptr;
  if (!board) return nullptr;
  return [board = Ref(board)] {
    // The way may be taken long after it was found. The board may be gone by then, and nothing
    // happens.
    if (!board) return;
    // A building can be pointed out only on the map being shown. From another location the lesson
    // leads to the HUD button instead.
    if (board->Location == MapController::Instance()->Map->CurrentLocation->id)
      return void(TutorialController::StartShowBuilding(board->Data->id));
    // The function itself is passed, not its result, so the button can be looked up when the
    // lesson needs it.
    TutorialController::Instance()->StartTutorial(std::make_shared<ButtonHudClickTutorial>(BoardButton, 90.f));
  };
}

// Who hasn't heard of the board yet is told of it first, when the lesson is over.
std::shared_ptr<BaseTutorial> WayToOrderOf(const SourceOfItem& wanted) {
  // This lesson can't open anything itself, so without a visible button there is none.
  if (wanted.item.source == ItemSource::SeaOrderBoard)
    return BoardButton() ? std::make_shared<ButtonHudClickTutorial>(BoardButton, 90.f) : nullptr;
  auto promotions = PromotionsController::Current();
  auto* chain = promotions && wanted.item.source == ItemSource::Orderboard ? promotions->GetPromotion<CraftChainPromotion>() : nullptr;
  bool isKnown = chain && chain->Status() == PromotionStatus::started;
  // Two statuses get past this line: started, and showed. No chain, or one in another status, ends
  // here with null.
  if (!isKnown && !(chain && chain->Status() == PromotionStatus::showed)) return nullptr;
  auto script = std::make_shared<BaseTutorial>();
  std::string path = OrderboardWindow::GetTemplatePath(chain->TemplatesPrefix);
  // If the order board is open already, the lesson must not close it on its way in.
  script->CloseWindowsAutomaticly = !Windows().IsWindowOpen(path);
  // The step runs later and must not keep the promotion alive, so it holds a weak pointer and
  // tries to lock it then. If the promotion is gone, nothing opens.
  script->Step(Pieces::Do([path, weak = chain->weak_from_this()] {
    auto board = std::dynamic_pointer_cast<CraftChainPromotion>(weak.lock());
    // A board that is open or waiting in the queue isn't opened a second time.
    if (board && !Windows().IsWindowInQueueOrOpen(path)) OrderboardWindow::Open(*board);
  }));
  // In the showed status the lesson ends with the opened window, as the player is yet to hear
  // about the board there.
  if (isKnown) script->Step(Pieces::InWindow(path, wanted.item.id));
  return script;
}

}  // namespace

// These objects are given the addresses of functions, so what they look up is decided when those
// are called, not when the objects are made.
static const StepOf<ProfileLoad> seaOrders("wait for the sea order board", &SeaOrderBoardController::Create);
static const Guide wayToOrders(&WayToOrders);
static const LaterWay<SourceOfItem> wayToOrderOf(&WayToOrderOf);

// Registers the classes under fixed names. The strings are separate from the C++ names, so
// renaming a class or method here leaves the registered name as it was, while changing a string
// breaks whatever refers to it.
static const AtStart components([] {
  // Both operations belong to the base class AnimatedTooltip but are registered for the bubble
  // itself.
  ComponentClass::Register<RandomQuestCivilianTooltip>("RandomQuestCivilianTooltip")
      .Operation("OnOpeningEnd", &AnimatedTooltip::OnOpeningEnd)
      .Operation("OnClosingEnd", &AnimatedTooltip::OnClosingEnd);
  // The bubble's animation calls this to move on to the next task. Without it a quest with several
  // tasks would stay on its first icon.
  ComponentClass::Register<RandomQuestCivilianTooltipState>("RandomQuestCivilianTooltipState")
      .Operation("UpdateNextExercise", &RandomQuestCivilianTooltipState::UpdateNextExercise);
  ComponentClass::Register<BingoExerciseObject>("BingoExerciseObject");

  // FindOrders joins a list of finders, and its null tells that a building isn't one of its own.
  IOrders::finders.push_back(&FindOrders);
  RegisterWindow<SeaOrderBoardWindow>("SeaOrderBoardWindow");
  RegisterWindow<SeaOrderSkipWindow>("SeaOrderSkipWindow").Operation("SkipQuest", &SeaOrderSkipWindow::SkipQuest);
  ComponentClass::Register<SeaOrderMapMark>("SeaOrderMapMark");
  ComponentClass::Register<SeaBoat>("SeaBoat");
  // These are the operations of a single order. OrderItem below builds on this class and lists
  // none of its own.
  ComponentClass::Register<SeaOrderItem>("SeaOrderItem")
      .Operation("Use", &SeaOrderItem::Use)
      .Operation("Drop", &SeaOrderItem::Drop)
      .Operation("SpeedUp", &SeaOrderItem::SpeedUp);
  ComponentClass::Register<SeaOrderBoardProgressButton>("SeaOrderBoardProgressButton");

  RegisterWindow<OrderboardWindow>("OrderboardWindow");
  // Use, Drop and SpeedUp are registered with SeaOrderItem, which this class extends.
  ComponentClass::Register<OrderItem>("OrderItem").Extends<SeaOrderItem>();
  ComponentClass::Register<OrderAward>("OrderAward").Extends<ResourceElement>();
  RegisterWindow<CraftCutSceneWindow>("CraftCutSceneWindow").Operation("OnClickCloseRules", &CraftCutSceneWindow::OnClickCloseRules);
  ComponentClass::Register<CraftButton>("CraftButton");
  ComponentClass::Register<OrderboardButton>("OrderboardButton");

  ComponentClass::Register<PromotionProgress>("PromotionProgress");
  RegisterWindow<RandomQuestPromotionWindow>("RandomQuestPromotionWindow").Operation("ShowRules", &RandomQuestPromotionWindow::ShowRules);
  // The method is the one of RandomQuestPromotionWindow, so a change to it affects both windows.
  RegisterWindow<HalloweenPromotionWindow>("HalloweenPromotionWindow").Operation("ShowRules", &RandomQuestPromotionWindow::ShowRules);
  // The operation CloseRules leads to the method Close, so a search for the registered name
  // doesn't find the method.
  ComponentClass::Register<RandomQuestRules>("RandomQuestRules")
      .Operation("NextStep", &RandomQuestRules::NextStep)
      .Operation("PrevStep", &RandomQuestRules::PrevStep)
      .Operation("CloseRules", &RandomQuestRules::Close);
  // The window calls ShowRules itself on a first opening. Through this operation it can be called
  // again at will, and a call while the rules are open does nothing.
  RegisterWindow<CitizenQuestPromotionWindow>("CitizenQuestPromotionWindow")
      .Operation("ShowRules", &CitizenQuestPromotionWindow::ShowRules);
  ComponentClass::Register<ActionPanel>("ActionPanel")
      .Operation("ShowOrderboard", &ActionPanel::ShowOrderboard)
      .Operation("ShowCraft", &ActionPanel::ShowCraft)
      .Operation("ShowQuests", &ActionPanel::ShowQuests);
  ComponentClass::Register<LeaderboardTab>("LeaderboardTab");
  // One handler for each look of the row: OnShow for a running quest, OnShowUnknown for a free
  // place and OnSpeedUp for a resting one.
  ComponentClass::Register<CitizenLayoutManager>("CitizenLayoutManager")
      .Operation("OnShow", &CitizenLayoutManager::OnShow)
      .Operation("OnShowUnknown", &CitizenLayoutManager::OnShowUnknown)
      .Operation("OnSpeedUp", &CitizenLayoutManager::OnSpeedUp);
  // The operation names are the same as for RandomQuestRules, but they lead to this class's own
  // methods.
  ComponentClass::Register<CitizenQuestRules>("CitizenQuestRules")
      .Operation("NextStep", &CitizenQuestRules::NextStep)
      .Operation("PrevStep", &CitizenQuestRules::PrevStep)
      .Operation("CloseRules", &CitizenQuestRules::Close);
  ComponentClass::Register<CitizenQuestRulesFirstStepState>("CitizenQuestRulesFirstStepState");
  ComponentClass::Register<CitizenQuestRulesSecondStepState>("CitizenQuestRulesSecondStepState");
  RegisterWindow<CitizenExercisePromotionWindow>("CitizenExercisePromotionWindow")
      .Operation("RemoveQuest", &CitizenExercisePromotionWindow::RemoveQuest);
  RegisterWindow<CitizenQuestSkipWindow>("CitizenQuestSkipWindow").Operation("SkipQuest", &CitizenQuestSkipWindow::SkipQuest);
  // No operations stand here, since the clicks of a tile are registered with QuestTile at the end
  // of this function.
  ComponentClass::Register<RandomPromotionQuestObject>("RandomPromotionQuestObject").Extends<QuestTile>();

  RegisterWindow<CutSceneWindow>("CutSceneWindow");
  RegisterWindow<CinemaCarCutSceneWindow>("CinemaCarCutSceneWindow").Operation("ClickHandler", &CinemaCarCutSceneWindow::ClickHandler);
  RegisterWindow<ThanksgivingWindow>("ThanksgivingWindow").Operation("OnClick", &ThanksgivingWindow::OnClick);
  // OnClose is both offered as an operation and marked with NeedsCall. The two strings must stay
  // the same when one is changed.
  ComponentClass::Register<ThanksgivingWindowAnimatorHelper>("ThanksgivingWindowAnimatorHelper")
      .Operation("OnClose", &ThanksgivingWindowAnimatorHelper::OnClose)
      .NeedsCall("OnClose");
  RegisterWindow<RandomQuestAwardWindow>("RandomQuestAwardWindow");
  RegisterWindow<UniversalQuestAwardWindow>("UniversalQuestAwardWindow");
  // OnAppeared and Close carry the NeedsCall mark, while GetAward is offered without it.
  ComponentClass::Register<RandomQuestAwardBehaviour>("RandomQuestAwardBehaviour")
      .Operation("OnAppeared", &RandomQuestAwardBehaviour::OnAppeared)
      .Operation("GetAward", &RandomQuestAwardBehaviour::GetAward)
      .Operation("Close", &RandomQuestAwardBehaviour::Close)
      .NeedsCall("OnAppeared")
      .NeedsCall("Close");
  // Marked in the same way as the award above, but with no GetAward operation.
  ComponentClass::Register<UniversalQuestChainPromotionAward>("UniversalQuestChainPromotionAward")
      .Operation("OnAppeared", &UniversalQuestChainPromotionAward::OnAppeared)
      .Operation("Close", &UniversalQuestChainPromotionAward::Close)
      .NeedsCall("OnAppeared")
      .NeedsCall("Close");
  ComponentClass::Register<NewYearHintAward>("NewYearHintAward");
  ComponentClass::Register<TillDateEntityAward>("TillDateEntityAward");
  ComponentClass::Register<EntityProductionHintAward>("EntityProductionHintAward");
  ComponentClass::Register<NewStadiumSkinHintAward>("NewStadiumSkinHintAward");
  // This hint and the two after it extend TooltipPanel, unlike the award hints before them, which
  // are registered without a base.
  ComponentClass::Register<StagesHint>("StagesHint").Extends<TooltipPanel>();
  ComponentClass::Register<SaleChainAlikeAwardHint>("SaleChainAlikeAwardHint").Extends<TooltipPanel>();
  ComponentClass::Register<RepeatableStageHint>("RepeatableStageHint").Extends<TooltipPanel>();

  // Tiles register themselves: ComponentClass::Register<BingoQuestObject>("BingoQuestObject").Extends<QuestTile>()
  ComponentClass::Of<QuestTile>()
      .Operation("OnClickHint", &QuestTile::OnClickHint)
      .Operation("OnHelpClick", &QuestTile::OnHelpClick)
      .Operation("OnGetQuestClick", &QuestTile::OnGetQuestClick)
      .Operation("OnCompleteClick", &QuestTile::OnCompleteClick);
});
