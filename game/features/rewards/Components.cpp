/*
 * Ties the rewards to the game's start and to the loading of a profile. The steps for ProfileLoad
 * build the chests, the wheel and the daily roll from their sections of the profile; the step for
 * StartUp then queues the daily window if there is a roll. Window and component classes are
 * registered under the names of their operations, together with a console command for chests.
 */
#include "engine/base/JsonMembers.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/StartUp.h"
#include "game/city/entities/EntityController.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/rewards/ChestsManager.h"
#include "game/features/rewards/DailyBonusWindow.h"
#include "game/features/rewards/FortuneWheelEntity.h"
#include "game/features/rewards/FortuneWheelRewardWindow.h"
#include "game/features/rewards/FortuneWheelWindow.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/RegisterWindow.h"

namespace {

// The wheel as quests and achievements know it.
class WheelOfTheQuests : public IWheelOfFortune {
 public:
  // Passes the end of a spin on as a single yes or no: whether it won cash. Without a current
  // award the answer is no. The lambda holds the wheel by reference, so the wheel has to outlive
  // its subscription.
  explicit WheelOfTheQuests(FortuneWheelController& wheel) {
    current = this;
    wheel.OnSpinWheelFinished.On(this, [this, &wheel] {
      auto* award = wheel.GetCurAward();
      OnSpinFinished.Raise(award && award->Type == FortuneWheelAwardType::cash);
    });
  }
};

void MakeWheel(ProfileLoad& load) {
  ShowAdData ads;
  Path root;
  // The ad settings are required, as the wheel is built with its part of them.
  JsonReader(*load.profile, root)("showAd", ads, Required);
  auto& wheel = load.Make<FortuneWheelController>(ObjectIn(*load.profile, "luckyWheel"), ads.luckyWheel);
  // Comes second because it subscribes to the wheel just made.
  load.Make<WheelOfTheQuests>(wheel);
  // Reaches the wheel buildings that are in the city at this moment, so the city has to be filled
  // before this step runs.
  for (Entity* entity : Player::City().Entities.Values()) {
    if (auto* building = dynamic_cast<FortuneWheelEntity*>(entity)) building->ShowSign();
  }
}

void MakeDailyRoll(ProfileLoad& load) {
  DailyRollAutoApi data;
  const Json& section = *load.profile->Find("dailyRollAuto");
  // A section that isn't an object is let through and leaves the data empty, which then makes no
  // roll.
  if (section.As<Json::Object>()) ReadJson(section, data);
  // No day means no roll either, and the check must come before the constructor, which takes the
  // day's value outright.
  if (data.CurrentDay && *data.CurrentDay <= DailyRoll::DaysTotal) load.Make<DailyRoll>(data);  // nobody could take that of a later one
}

void QueueDailyBonus(StartUp&) {
  // There is no roll if today's present has been taken, and then no window is queued.
  if (auto roll = DailyRoll::Current()) DailyBonusWindow::AddWindowToQueue(*roll);
}

}  // namespace

// The manager is made even if the profile has no such section; its constructor accepts null and
// stays without chests.
static const StepOf<ProfileLoad> chests("chests", [](ProfileLoad& load) { load.Make<ChestsManager>(ObjectIn(*load.profile, "chests")); });
static const StepOf<ProfileLoad> wheel("fortune wheel", MakeWheel);
static const StepOf<ProfileLoad> roll("daily roll", MakeDailyRoll);
static const StepOf<StartUp> bonus("DailyBonusWindow.AddWindowToQueue", QueueDailyBonus);

// The strings are names of their own beside the C++ ones: renaming a method here doesn't rename
// its operation.
static const AtStart components([] {
  ComponentClass::Register<FortuneWheelRotationHelper>("FortuneWheelRotationHelper");
  ComponentClass::Register<FortuneWheelRules>("FortuneWheelRules")
      .Operation("NextStep", &FortuneWheelRules::NextStep)
      .Operation("OnTap", &FortuneWheelRules::OnTap)
      .Operation("PrevStep", &FortuneWheelRules::PrevStep);
  RegisterWindow<FortuneWheelWindow>("FortuneWheelWindow")
      .Operation("OnSpin", &FortuneWheelWindow::OnSpin)
      .Operation("OnPrizeOk", &FortuneWheelWindow::OnPrizeOk)
      .Operation("OnShowHelp", &FortuneWheelWindow::OnShowHelp);
  RegisterWindow<FortuneWheelRewardWindow>("FortuneWheelRewardWindow").Operation("OkButton", &FortuneWheelRewardWindow::OkButton);
  ComponentClass::Register<DailyBonusDayElement>("DailyBonusDayElement").Operation("Receive", &DailyBonusDayElement::Receive);
  // The fifth day gets two operations of its own in place of Receive, as the player has to say
  // which present it is to be.
  ComponentClass::Register<DailyBonusFifthDayElement>("DailyBonusFifthDayElement")
      .Operation("ReceiveCash", &DailyBonusFifthDayElement::ReceiveCash)
      .Operation("ReceiveChip", &DailyBonusFifthDayElement::ReceiveChip);
  ComponentClass::Register<DailyBonusCasinoPanel>("DailyBonusCasinoPanel")
      .Operation("ReceiveCasino", &DailyBonusCasinoPanel::ReceiveCasino);
  RegisterWindow<DailyBonusWindow>("DailyBonusWindow");
  // Takes the same path as a purchase in the game, so a free chest is used up or the price is
  // paid. It needs a loaded profile, since the manager is made by a step of the load.
  DeveloperConsole::Register("chest", "opens a chest, free or for its price: chest 10", [](const std::string& id) {
    ChestsManager::Current()->TryToBuyChest(std::stoi(id), true);
    return id;
  });
});
