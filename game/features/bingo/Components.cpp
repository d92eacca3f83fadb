/*
 * Connects the bingo with the rest of the game through static objects that register themselves
 * before the game runs. Two steps of the profile load make the controller and set it going, a step
 * of the reminder adds the text for the next card, and a start function registers the components,
 * the window and a console command. The steps work on BingoController::Current(), so the one that
 * makes the controller has to run before the one that uses it.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/Reminder.h"
#include "game/config/Localization.h"
#include "game/features/bingo/BingoButton.h"
#include "game/features/bingo/BingoQuestObject.h"
#include "game/features/bingo/BingoTutorials.h"
#include "game/features/bingo/BingoWindow.h"
#include "game/features/bingo/HUDBingoWaitingObject.h"
#include "game/features/quests/Neighbours.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/RegisterWindow.h"

namespace {

// The cards as achievements know them.
class CardsOfTheQuests : public IBingoCards {
 public:
  // Becomes the current set of cards for the base class and passes each completed card on as
  // OnCompleted.
  explicit CardsOfTheQuests(BingoController& bingo) {
    current = this;
    bingo.OnBingoTableCompleted.On(this, [this] { OnCompleted.Raise(); });
  }
};

}  // namespace

// The controller is made first, as the argument, because the cards subscribe to it in their
// constructor.
static const StepOf<ProfileLoad> bingo("bingo", [](ProfileLoad& load) { load.Make<CardsOfTheQuests>(load.Make<BingoController>()); });
static const StepOf<ProfileLoad> needs("needs of the bingo", [](ProfileLoad&) {
  ConsumersManager::Current()->AddConsumers({BingoController::Current()});
  // The lessons listen before Init, so that they are subscribed to any quest that Init reports as
  // ready.
  ArmLessonsOfBingo();
  BingoController::Current()->Init();
});

static const StepOf<Reminder> nextCard("NewBingoCardReadyLocalNotification", [](Reminder& reminder) {
  auto bingo = BingoController::Current();
  auto* timer = bingo ? bingo->Timer().get() : nullptr;
  // The text is set only if the card will be ready within the delay: with 40 left and a delay of
  // 60 it is, with 90 left it is not. Without a controller or an active timer the reminder stays
  // as it was.
  if (timer && timer->IsActive() && timer->TimeLeft() < reminder.delay) reminder.text = Localization::Loc("#MOBILE_NOTIF_BINGO");
});

// The names are plain strings, so renaming a class or method in C++ does not change them, and
// whatever refers to them by name keeps working only while they stay the same.
static const AtStart components([] {
  ComponentClass::Register<BingoButton>("BingoButton").Operation("OnClick", &BingoButton::OnClick);
  ComponentClass::Register<BingoButtonPlace>("BingoButtonPlace");
  ComponentClass::Register<HUDBingoWaitingObject>("HUDBingoWaitingObject")
      .Extends<TooltipPanel>()
      .Operation("OnSpeedUpClick", &HUDBingoWaitingObject::OnSpeedUpClick);
  ComponentClass::Register<BingoCellObject>("BingoCellObject");
  ComponentClass::Register<BingoTableObject>("BingoTableObject");
  ComponentClass::Register<BingoTableSet>("BingoTableSet").Operation("ChooseEnd", &BingoTableSet::ChooseEnd);
  ComponentClass::Register<ChooseBingoTables>("ChooseBingoTables");
  ComponentClass::Register<FlyingBall>("FlyingBall").Operation("OnPlayEnd", &FlyingBall::OnPlayEnd);
  ComponentClass::Register<BingoAwardElement>("BingoAwardElement").Operation("OnClick", &BingoAwardElement::OnClick);
  ComponentClass::Register<BingoRewardHelpPanel>("BingoRewardHelpPanel").Extends<TooltipPanel>();
  ComponentClass::Register<HelpPanelWithBonus>("HelpPanelWithBonus");
  ComponentClass::Register<BingoRemoveQuestTooltip>("BingoRemoveQuestTooltip")
      .Extends<TooltipPanel>()
      .Operation("OnClickRemove", &BingoRemoveQuestTooltip::OnClickRemove)
      .Operation("OnClickCancel", &BingoRemoveQuestTooltip::OnClickCancel);
  ComponentClass::Register<BingoQuestObject>("BingoQuestObject")
      .Extends<QuestTile>()
      .Operation("OnClickRemoveQuest", &BingoQuestObject::OnClickRemoveQuest);
  RegisterWindow<BingoWindow>("BingoWindow")
      .Operation("OnShowRewards", &BingoWindow::OnShowRewards)
      .Operation("OnShowHelp", &BingoWindow::OnShowHelp)
      .Operation("OnTakeReward", &BingoWindow::OnTakeReward);
  // Needs a loaded profile, since the current controller is used without a check; the empty string
  // means that the command has nothing to print.
  DeveloperConsole::Register("bingo", "completes the card", [](const std::string&) {
    BingoController::Current()->CheatComplete();
    return std::string();
  });
});
