/*
 * Shows the world map and guides the player on it. Init fills it for the player himself or, on a
 * visit, for a friend, and starts two routines over the same location elements: RemindOfPlace
 * makes the marker jump after a quiet spell, and Invite opens the panel of a place within reach.
 * Both heed markerAnimationEnabled, which SetTutorial clears and UnSetTutorial sets again, so that
 * neither competes with a tutorial.
 */
#include "game/features/locations/MapWindow.h"

#include "engine/input/Input.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/config/Localization.h"
#include "game/features/locations/ExpeditionsController.h"
#include "game/features/locations/ExpeditionsMap.h"
#include "game/features/tutorials/steps/TravelSteps.h"
#include "game/profile/ExperienceBar.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

void MapWindow::AddToQueue(bool isFriend) { Windows().AddWindowToQueue(TEMPLATE_PATH, isFriend); }

void MapWindow::Init(bool isFriend) {
  BaseWindow::Init();
  playerPanel->SetActive(!isFriend);
  friendPanel->Object().SetActive(isFriend);
  cashPanel->SetActive(!isFriend);
  expeditionsMap->Object().SetActive(!isFriend);
  if (!isFriend) expeditionsMap->Init();
  auto isJourney = [](auto& location) { return location->Data.isExpedition && location->IsOpened(); };
  ExpeditionEnergy->SetActive(!isFriend && std::ranges::any_of(Player::Locations().Locations(), isJourney));
  if (isFriend) {
    friendPanel->ShowFriend();
  } else {
    auto showLevel = [this] {
      levelCount->SetAsFunc([number = Player::Level().Value()] { return Localization::LocNumber(number); });
      ShowExperience(*levelProgressBar, *experienceField);
    };
    showLevel();
    cashCount->Init(AwardType::cash);
    // Copies showLevel into the handler, because the local one is gone once Init returns.
    Player::Level().OnExperienceChanged.On(this, [showLevel](int) { showLevel(); });
  }
  for (auto& element : locationsElements) element->Init(isFriend);
  MapController::Instance()->Map->OnLocationStartLoad.On(this, [this](const std::string&, bool) { Close(); });
  Start(RemindOfPlace());
  // The invitation waits for OnOpened, while the reminder above begins its count at once.
  if (!isFriend) OnOpened.On(this, [this] { Start(Invite()); });
}

// To the nearest place where he can go now. From an expedition that is home.
Routine MapWindow::Invite() {
  // Waits frame by frame until no element is animating, and only then reads their places and
  // states.
  auto isChanging = [](auto& element) { return element->IsAnimating(); };
  while (std::ranges::any_of(locationsElements, isChanging)) co_await NextFrame();
  if (!markerAnimationEnabled || TooltipPanelController::Instance().ActiveTooltip()) co_return;  // he is on his way
  auto here = std::ranges::find_if(locationsElements, [](auto& element) { return element->IsHere(); });
  Vector2 from = (here == locationsElements.end() ? locationsElements.front() : *here)->Place();
  auto distance = [&](auto& element) {
    bool canGo = !element->IsHere() && element->State() == LocationState::CanBeVisited;
    // The largest float stands for "can't go", so a place within reach comes before it; if even
    // the nearest has that value, nobody is invited.
    return canGo ? glm::distance(from, element->Place()) : std::numeric_limits<float>::max();
  };
  auto nearest = std::ranges::min_element(locationsElements, {}, distance);
  if (distance(*nearest) == std::numeric_limits<float>::max()) co_return;
  // Kept so that SetTutorial can close this panel again.
  invitation = *nearest;
  invitation->Invite();
}

Routine MapWindow::RemindOfPlace() {
  auto here = std::ranges::find_if(locationsElements, [](auto& element) { return element->IsHere(); });
  if (here == locationsElements.end()) co_return;
  Ref<LocationElement> element = *here;
  double quietSince = FrameTime::Unscaled();
  while (true) {
    co_await NextFrame();
    bool isBusy = std::ranges::any_of(locationsElements, [](auto& one) { return one->IsAnimating(); });
    // A press, a moving element or a tutorial starts the count anew. With a limit of 4 seconds, a
    // last press at 10 s brings the jump at about 14 s, and the next not before 18 s.
    if (Input::IsPressed() || isBusy || !markerAnimationEnabled) quietSince = FrameTime::Unscaled();
    if (FrameTime::Unscaled() - quietSince < userInactiveSeconds) continue;
    quietSince = FrameTime::Unscaled();
    element->TriggerMapMarkerJump();
  }
}

void MapWindow::SetTutorial(IWindowStep& step, int, TutorialStepInfo) {
  // The cast is to a reference, so a step of another type throws std::bad_cast.
  auto& journey = dynamic_cast<MapWindowStep&>(step);
  auto& destination = journey.Destination;
  // Must go off here, or Invite and RemindOfPlace, which may still be running, would act during
  // the tutorial.
  markerAnimationEnabled = false;
  if (invitation) invitation->CloseInvitation();
  if (ExpeditionsController::Instance()->IsRegularExpedition(destination))
    return expeditionsMap->SetTutorial(step, destination, journey.ShowLocation);
  auto element = std::ranges::find(locationsElements, destination, [](auto& one) { return one->Location(); });
  // Without an element for the destination there is nothing to point at, so the tutorial ends.
  if (element == locationsElements.end()) return step.EndCurrentTutorial();
  blinking = (*element)->MakeBlinking();
  (*element)->PointOut(step);
}

void MapWindow::UnSetTutorial(IWindowStep& step, int id, TutorialStepInfo alternative) {
  blinking.Kill();
  markerAnimationEnabled = true;
  BaseWindow::UnSetTutorial(step, id, alternative);
}
