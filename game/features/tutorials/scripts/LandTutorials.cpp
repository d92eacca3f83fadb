/*
 * Plans the steps that lead a player to an obstacle or to land. The constructors look at the city
 * as it is at that moment and fill the step list at once, either by adding steps or by taking over
 * those of another tutorial. A search that fails in one place widens step by step: from this
 * location to the others, from an obstacle on open land to the locked land below one, from land
 * here to a location that has some for sale.
 */
#include "game/features/tutorials/scripts/LandTutorials.h"

#include "game/city/entities/EntityController.h"
#include "game/city/map/ExpansionIds.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/features/tutorials/IExplorer.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/scripts/ShowTutorials.h"
#include "game/features/tutorials/scripts/TravelTutorials.h"
#include "game/features/tutorials/steps/LandSteps.h"
#include "game/features/tutorials/steps/RemoveObstacleStep.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbMap.h"

namespace {

ExpansionsManager& Land() { return *ExpansionsManager::Current(); }
const std::string& Here() { return MapController::Instance()->Map->CurrentLocation->id; }
int LandBelow(const Entity& entity) { return ExpansionIds::GetExpansionIdByPosition(entity.IsometricData->Position(), entity.Location); }

// Here first, then elsewhere.
Entity* FindAnywhere(EntitySearchEngine filter) {
  if (auto* here = filter.FindExisting()) return here;
  // The filter came in by value, so widening it here doesn't touch the one that Plan goes on to
  // use.
  filter.nearest = false;
  filter.location = {};
  // The old condition is copied into the new one before it is overwritten, so both must hold. An
  // empty one lets everything pass.
  filter.entityCondition = [isWanted = filter.entityCondition](const Entity& entity) {
    return TutorialLibraryHelper::CanBeReached(entity) && (!isWanted || isWanted(entity));
  };
  return filter.FindExisting();
}

}  // namespace

EntitySearchEngine ObstacleTutorial::CreateSearchFilter() {
  return {
      .location = Here(), .decorType = DecorType::Obstacle, .entityType = EntityType::Decor, .onUnlockedExpansion = true, .nearest = true};
}

// If anything will do, a bush is kinder than a rock that costs coins, too.
ObstacleTutorial::ObstacleTutorial(int obstacleId) {
  auto filter = CreateSearchFilter(), bush = filter;
  // One entry in the price marks the cheap kind. With id 0 this narrower filter wins if it finds
  // something in the current location; otherwise the filter stays open to any obstacle.
  bush.dataCondition = [](const EntityData& data) { return data.decorData->destroyPrice.size() == 1; };
  if (obstacleId) filter.dataCondition = [obstacleId](const EntityData& data) { return data.decorData->id == obstacleId; };
  else if (bush.FindExisting()) filter = bush;
  Plan(std::move(filter));
}

void ObstacleTutorial::Plan(EntitySearchEngine filter) {
  if (auto* obstacle = FindAnywhere(filter)) {
    TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), *obstacle);
    // The step asks for the view later, when the obstacle may be gone; the Ref then yields null
    // instead of a dangling pointer.
    auto view = [obstacle = Ref(obstacle)]() -> EntityBehaviour* { return obstacle ? obstacle->EntityBehaviour.Get() : nullptr; };
    Step(std::make_shared<RemoveObstacleStep>(view));
    return;
  }
  filter.onUnlockedExpansion = false;
  // Second round, for obstacles on land that isn't unlocked yet. The data condition stays, so an
  // obstacle asked for by id is still the one looked for, and the script turns into the one for
  // its land.
  filter.entityCondition = [](const Entity& entity) { return !Land().IsExpansionUnlocked(LandBelow(entity)); };
  if (auto* obstacle = FindAnywhere(filter)) ReplaceTutorial(ShowExpansionTutorial(LandBelow(*obstacle)));
}

RemoveSpecificObstacleTutorial::RemoveSpecificObstacleTutorial(int obstacleEditorId, const std::string& locationId) {
  auto* obstacle = Player::City().Entities.FirstOrDefault(
      [&](const Entity& one) { return one.EditorId == obstacleEditorId && one.Location == locationId; });
  // A true result from the travel helper ends the plan here, so the removal step is added only
  // where no trip was planned.
  if (!obstacle || TutorialLibraryHelper::AddTravelStepsIfNeeded(CurrentSteps(), *obstacle)) return;
  RemoveObstacleStep::AddRemoveObstacleStep(CurrentSteps(), *obstacle, IExplorer::Current().CanReach(*obstacle));
}

ShowManyExpansionsTutorial::ShowManyExpansionsTutorial(int needExpansionsCount) : needExpansionsCount(size_t(needExpansionsCount)) {
  auto& here = Here();
  // In a locked location no land can be bought, so open locations with land for sale come first.
  // If none turns up, the first expansion here is shown.
  if (LocationsController::LockObject(here).has_value()) {
    TravelWhereLandIsForSale(here, false);
    auto land = Land().GetExpansions(here);
    if (IsEmpty() && !land.empty()) ReplaceTutorial(ShowExpansionTutorial(land.front()->id));
    return;
  }
  auto expansions = GetExpansionsToUnlock(here);
  // Copied before the next line, because looking at other locations overwrites the field. The last
  // line of this constructor must mean a locked neighbour here, not one elsewhere.
  auto locked = expansionLockedByLevelOrBuilding;
  if (expansions.empty() && !locked) TravelWhereLandIsForSale(here, true);
  for (int id : expansions) Step(std::make_shared<UnlockExpansionStep>(id), TutorialAssistData::HoleOnly(HoleType::NoVisual));
  // If 3 are needed and 2 can be unlocked, a locked neighbour adds one more step after the two,
  // which shows what holds the player back.
  if (expansions.size() < this->needExpansionsCount && locked) Step(std::make_shared<ClickLockedExpansionStep>(*locked));
}

void ShowManyExpansionsTutorial::TravelWhereLandIsForSale(const std::string& here, bool canBeLocked) {
  for (auto& location : DataBaseController::Instance().locationsDB->db.locations) {
    if (location.id == here || location.isExpedition || location.comingSoon) continue;
    bool isLocked = LocationsController::LockObject(location.id).has_value();
    // The first fitting location in table order wins. A locked one counts by canBeLocked alone, an
    // open one only if it has land to unlock. Without a match the steps stay as they are.
    if (isLocked ? canBeLocked : !GetExpansionsToUnlock(location.id).empty()) return ReplaceTutorial(TravelTutorial(location.id));
  }
}

std::vector<int> ShowManyExpansionsTutorial::GetExpansionsToUnlock(const std::string& location) {
  std::vector<int> list;
  for (auto* own : Land().GetUnlockedExpansions(location)) CheckNeighbors(own->id, list);
  return list;
}

void ShowManyExpansionsTutorial::CheckNeighbors(int expansionId, std::vector<int>& list) {
  // Goes depth first through land that can be unlocked, as if it were already bought. Need 2, own
  // 5, with 6 beside it and 7 beside 6: the list becomes 6, 7, an order in which each one borders
  // on land owned by then.
  for (int neighbour : ExpansionIds::GetNeighbors(expansionId)) {
    if (list.size() >= needExpansionsCount) return;
    // Skipping what is listed or owned also keeps the recursion from running in circles between
    // neighbours.
    if (std::ranges::count(list, neighbour) || Land().IsExpansionUnlocked(neighbour)) continue;
    if (!Land().CanUnlock(neighbour)) {
      // Locked land is remembered but not walked through, so nothing behind it gets into the list
      // by this way.
      expansionLockedByLevelOrBuilding = neighbour;
      continue;
    }
    list.push_back(neighbour);
    CheckNeighbors(neighbour, list);
  }
}
