/*
 * Teaches the player to visit friends and help in their towns, in short scripts of one to six
 * steps. Lessons met on a visit are started by key: FriendVisits raises an event, and
 * ArmLessonsOfVisits looks up the maker that belongs to it. The three lessons that begin in the
 * player's own interface are registered with TutorialController at start-up instead.
 * TStepHelpInFriendTown does the real work of a visit: it lets the player roam, counts his helps
 * and ends the tutorial when no more help is possible.
 */
#include "game/features/tutorials/scripts/FriendTownTutorials.h"

#include "game/base/AtStart.h"
#include "game/city/entities/Entity.h"
#include "game/city/entities/EntitySearchEngine.h"
#include "game/features/social/FriendVisits.h"
#include "game/features/social/SocialWindow.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"

namespace {

using enum AssistDataPosition;

constexpr const char* nextGoodFriend = "BottomPanel/MainPanel/NextGoodFriendButton";
constexpr const char* nextFriend = "BottomPanel/MainPanel/NextFriendButton";
constexpr const char* wayHome = "BottomPanel/MainPanel/HomeButton";
constexpr const char* waysOut[] = {wayHome, "BottomPanel/SocialButton", "BottomPanel/BigMapButton"};

Entity* NearestToHelp() {
  EntitySearchEngine engine{.entityType = EntityType::Building, .nearest = true, .belongsToFriend = true};
  // Asked for each candidate, so a building that can't be helped now is never pointed at, however
  // near it is.
  engine.entityCondition = [](const Entity& one) { return FriendVisits::Current()->CanHelpFriendBuilding(one); };
  return engine.FindExisting();
}

// The way on appears when the last help is over, and has to come to rest first.
std::shared_ptr<TutorialStep> UntilSettled(const char* button) {
  // The button is looked up when the step asks, as it may not be on the HUD when the script is
  // made. Null stands for no HUD, no button or no animation on it.
  return std::make_shared<WaitAnimationEndStep>([button]() -> AnimationStates* {
    auto* hud = UIController::Instance()->Hud();
    auto* found = hud ? hud->Object().Child(button) : nullptr;
    return found ? found->FindInChildren<AnimationStates>() : nullptr;
  });
}

std::shared_ptr<TutorialStep> OnHud(const char* way) { return Pieces::OnHud(way, EndCallbackType::individually); }

// Points at the way to the next friend but accepts the home button too, so that nobody is forced
// to travel on.
std::shared_ptr<TutorialStep> OnwardOrHome(const char* next) {
  auto step = Pieces::OnHud(next, EndCallbackType::individually);
  step->alternativeWay = wayHome;
  return step;
}

}  // namespace

void TStepHelpInFriendTown::OnStartStep() {
  MapTutorialStep::OnStartStep();
  auto& visits = *FriendVisits::Current();
  // Zero when nobody is being visited or the friend takes no help. The tutorial then ends before
  // any button or event is hooked up.
  maxHelps = visits.Visited() && visits.FriendCanAcceptHelp() ? visits.Visited()->HelpEnergyLeft : 0;
  if (maxHelps <= 0) return EndCurrentTutorial();
  for (const char* way : waysOut) {  // nobody has to stay
    auto* button = UIController::Instance()->Hud()->Object().Child(way);
    if (!button) continue;
    // The step locks the interface, so each way out has to be unlocked by itself. Taking one ends
    // the whole tutorial, not just this step.
    UILock->UnlockChild(*button);
    button->Find<Button>()->OnClick.On(Life(), [] { EndCurrentTutorial(); });
  }
  visits.OnFriendCanAcceptHelpChanged.On(Life(), [](bool canHelp) {
    if (!canHelp) EndCurrentTutorial();
  });
  Player::Events().OnHelpFriend.On(Life(), [this](int) {
    // Counts events, whichever building was helped. With HelpEnergyLeft at 3 when the step starts,
    // the third help finishes it.
    if (++currentHelps == maxHelps) Finish();
  });
}

HelpInFriendTownTutorial::HelpInFriendTownTutorial() {
  auto first = Pieces::Words("#MOBILE_TUTORIAL_HELP_FRIEND_4", Bottom, HoleType::Hand);
  first->SkipTutorialEnabled = first->SkipStepEnabled = true;
  Step(std::make_shared<TStepToClickBuilding>(NearestToHelp), first);
  // Every one of these steps reads the energy left anew when it starts, and the first to find none
  // ends the tutorial. Five is therefore the upper limit, not a number to be reached.
  for (int i = 0; i < 5; ++i) {
    auto words = Pieces::Words("#MOBILE_TUTORIAL_HELP_YOUR_FRIEND_2", TopRight);  // at the left stands whose city it is
    words->SkipTutorialEnabled = true;
    Step(std::make_shared<TStepHelpInFriendTown>(), words);
  }
}

ViewRecommendedFriendTown::ViewRecommendedFriendTown() {
  Step(OnHud("TopPanel/RecommendedFriendPanel/Background/BottomLayout/ButtonsLayout/FriendButton"),
       Pieces::Words("#MOBILE_TUTORIAL_GO_TO_RANDOM", Bottom, HoleType::NoVisual));
}

HelperGoesToNextHelpfulFriend::HelperGoesToNextHelpfulFriend() {
  // Pointing at the button while it still slides in would mark the wrong place.
  Step(UntilSettled(nextGoodFriend));
  Step(OnwardOrHome(nextGoodFriend), Pieces::Words("#MOBILE_TUTORIAL_HELP_ONE_MORE_FRIEND_2", Top));
}

HelperGoesToNextNonHelpfulFriend::HelperGoesToNextNonHelpfulFriend() {
  Step(UntilSettled(nextFriend));
  Step(OnwardOrHome(nextFriend), Pieces::Words("#MOBILE_TUTORIAL_HELP_ONE_MORE_FRIEND", Top));
}

HelperGoesHomeTutorial::HelperGoesHomeTutorial() { Step(OnHud(wayHome), Pieces::Words("#MOBILE_TUTORIAL_LEAVE_FRIENDS_CITY", Top)); }

HelpFriendTutorial::HelpFriendTutorial() {
  Step(Pieces::OnHud(HudBehaviour::SOCIAL_BUTTON_WAY));
  Step(Pieces::InWindow(SocialWindow::TEMPLATE_PATH, 0, TutorialStepInfo::helpFriendWithEnergy));
}

AddRandomFriendTutorial::AddRandomFriendTutorial() {
  Step(Pieces::OnHud(HudBehaviour::SOCIAL_BUTTON_WAY));
  Step(Pieces::InWindow(SocialWindow::TEMPLATE_PATH, 0, TutorialStepInfo::showFirstRecommendedFriend));
}

HelpWillTutorial::HelpWillTutorial() {
  auto& button = Step(Pieces::OnHud(HudBehaviour::SOCIAL_BUTTON_WAY), Pieces::Words("#MOBILE_TUTORIAL_HELP_FRIEND_1", Top));
  auto& list = Step(Pieces::InWindow(SocialWindow::TEMPLATE_PATH, 0, TutorialStepInfo::botCity),
                    Pieces::Words("#MOBILE_TUTORIAL_HELP_FRIEND_2", Top));  // at the lower left she would cover the button
  auto& journey = Step(std::make_shared<WaitLocationLoadStep>(true));
  // The steps are held by shared pointers, so these references stay good while further steps are
  // added.
  button.CanPass = list.CanPass = journey.CanPass = false;
}

template <class T>
static std::shared_ptr<BaseTutorial> Make() {
  return std::make_shared<T>();
}

// The subscription belongs to the controller. A key that isn't in the map is ignored, so a new
// lesson needs an entry here as well as its class.
void ArmLessonsOfVisits(InTimeTutorialController& controller) {
  static const std::map<std::string, std::shared_ptr<BaseTutorial> (*)()> lessons{
      {InTimeTutorialController::HELP_IN_FRIEND_TOWN, Make<HelpInFriendTownTutorial>},
      {InTimeTutorialController::VIEW_RECOMMENDED_FRIEND_TOWN, Make<ViewRecommendedFriendTown>},
      {InTimeTutorialController::HELPER_GOES_HOME, Make<HelperGoesHomeTutorial>},
      {InTimeTutorialController::HELPER_GOES_TO_NEXT_HELPFUL_FRIEND, Make<HelperGoesToNextHelpfulFriend>},
      {InTimeTutorialController::HELPER_GOES_TO_NEXT_NONHELPFUL_FRIEND, Make<HelperGoesToNextNonHelpfulFriend>}};
  FriendVisits::Current()->OnOneShotTutorial.On(&controller, [](const std::string& key) {
    auto lesson = lessons.find(key);
    if (lesson != lessons.end()) InTimeTutorialController::TryStartOneShotTutorial(key, lesson->second);
  });
}

static const AtStart entries([] {
  TutorialController::StartHelpFriends.make = Make<HelpFriendTutorial>;
  TutorialController::StartAddRandomFriend.make = Make<AddRandomFriendTutorial>;
  TutorialController::StartHelpingWill.make = Make<HelpWillTutorial>;
});
