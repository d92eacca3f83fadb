/*
 * Plans the ways to other locations and to the locks of an expedition zone. The constructors fill
 * the step list right away, and a list left empty means there is nowhere to lead. Only the zone
 * script has a second stage: ShowObstacle adds its steps after the journey, or immediately if none
 * is needed.
 */
#include "game/features/tutorials/scripts/TravelTutorials.h"

#include "game/city/entities/EntityController.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/tutorials/IExplorer.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/features/tutorials/steps/RemoveObstacleStep.h"
#include "game/features/tutorials/steps/TravelSteps.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

TravelTutorial::TravelTutorial(const std::string& location) { TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), location); }

TravelTutorial::TravelTutorial(std::vector<std::string> locations) {
  // The current location goes first, or it might be chosen below and lead nowhere. Of an
  // expedition A and a regular B, B is taken; if all are expeditions, the first one left.
  std::erase(locations, MapController::Instance()->Map->CurrentLocation->id);
  if (locations.empty()) return;
  auto regular = std::ranges::find_if(locations, [](auto& id) { return !DataBaseController::Instance().GetLocationData(id).isExpedition; });
  TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), regular == locations.end() ? locations.front() : *regular);
}

RegularExpeditionTutorial::RegularExpeditionTutorial(const std::string& location) {
  CloseWindowsAutomaticly = false;
  Step(Pieces::OnHud(HudBehaviour::MAP_WINDOW_BUTTON_WAY));
  for (auto [isShown, words] : {std::pair(false, "#UFO_TUTOR_CORALINE_1"), {true, "#UFO_TUTOR_CORALINE_2"}}) {
    auto map = std::make_shared<MapWindowStep>(location, isShown);
    Step(map, Pieces::Words(words, AssistDataPosition::Top, HoleType::Arrow, "Coraline"));
  }
}

// What lies there is known only after the journey.
OpenExpeditionZoneTutorial::OpenExpeditionZoneTutorial(std::string locationId, int zoneId) {
  // Copies the id and captures the script itself, because it may run long after the constructor
  // has returned.
  auto show = [this, locationId, zoneId] { ShowObstacle(locationId, zoneId); };
  if (!TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), locationId, show)) show();
}

void OpenExpeditionZoneTutorial::ShowObstacle(const std::string& locationId, int zoneId) {
  // The first lock found in this location with a behaviour decides; the ids after it are not
  // looked at.
  for (int editorId : IExpeditions::Current().LocksOfZone(zoneId)) {
    auto* lock = Player::City().Entities.FirstOrDefault(
        [&](const Entity& one) { return one.EditorId == editorId && one.Location == locationId && one.EntityBehaviour; });
    if (!lock) continue;
    bool canReach = IExplorer::Current().CanReach(*lock);
    // What is out of reach goes to the removal steps even if it is no obstacle; only a reachable
    // lock of another kind is simply tapped.
    if (!canReach || dynamic_cast<ObstacleEntity*>(lock)) {
      return RemoveObstacleStep::AddRemoveObstacleStep(CurrentSteps(), *lock, canReach);
    }
    auto target = [lock = Ref(lock)] { return lock.Get(); };
    Step(std::make_shared<TStepToClickBuilding>(target, Vector2i(), TStepToClickBuilding::TriggerType::Any));
    return;
  }
}
