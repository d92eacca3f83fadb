/*
 * Counts the people of the city and the room for them by adding up its buildings anew at each
 * question. Only the share of the maximum that no building explains is stored, worked out once
 * from the server's total. When a building is finished, moved or stored, Tell compares both sums
 * with those last announced and raises an event for each that has changed. The checks use the same
 * sums to decide whether another building fits.
 */
#include "game/city/entities/Population.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"

namespace {

using Figure = std::optional<int> EntityBuildingData::*;
constexpr Figure people = &EntityBuildingData::populationIncrease, room = &EntityBuildingData::maxPopulationIncrease;

int ValueOf(const EntityData& data, Figure figure) { return data.buildingData ? (*data.buildingData.*figure).value_or(0) : 0; }

// While a home for 10 is upgraded to one for 25 it counts as 10. A new building has no predecessor
// and counts as 0 until it is finished.
int FinishedValueOf(const BuildingEntity& building, Figure figure) {
  if (building.IsBuildingFinished()) return ValueOf(*building.Data, figure);
  auto& upgraded = building.Data->buildingData->upgradesFrom;
  auto* old = upgraded ? DataBaseController::Instance().GetEntityData(*upgraded) : nullptr;
  return old ? ValueOf(*old, figure) : 0;
}

template <class Value>
int Sum(Value value) {
  int sum = 0;
  for (Entity* entity : Player::City().Entities.Values()) {
    auto* building = entity->Stored() ? nullptr : dynamic_cast<const BuildingEntity*>(entity);
    if (building) sum += value(*building);
  }
  return sum;
}
int SumOfFinished(Figure figure) {
  return Sum([figure](const BuildingEntity& building) { return FinishedValueOf(building, figure); });
}

}  // namespace

static const StepOf<ProfileLoad> population("population",
                                            [](ProfileLoad& load) { load.Make<Population>(load.player.Data().maxPopulation); });

// The city's entities must be there already, because their room is subtracted. With 120 from the
// server and 90 from buildings, 30 is kept; another finished building with room for 20 then makes
// Max 30 + 110 = 140.
Population::Population(int maxPopulation)
    : maxWithoutBuildings(maxPopulation - SumOfFinished(room)), toldCurrent(Count()), toldMax(maxPopulation) {
  auto& maps = *MapController::Instance();
  maps.Map->EntityPlaceManager->OnPlaceEntityToWarehouse.On(this, [this](const Ref<Entity>&) { Tell(); });
  if (maps.EntityActionManager) maps.EntityActionManager->EntityEndMoveObservable().On(this, &Population::Tell);
  Player::Events().OnBuildingFinished.On(this, [this](const Ref<BuildingEntity>&) { Tell(); });
}

int Population::Count() const { return SumOfFinished(people); }
int Population::Max() const { return maxWithoutBuildings + SumOfFinished(room); }

// Uses the new figure even during an upgrade, so that homes under construction have already
// claimed their room.
int Population::CurrentAndUnfinished() const {
  return Sum([](const BuildingEntity& building) { return ValueOf(*building.Data, people); });
}

void Population::Tell() {
  // The new number is stored before the event is raised, so a listener that leads back here
  // doesn't set it off again.
  if (int now = Count(); std::exchange(toldCurrent, now) != now) OnCurrentPopulationChange.Raise(now);
  if (int now = Max(); std::exchange(toldMax, now) != now) OnMaxPopulationChange.Raise(now);
}

// The room needed beyond what the building itself brings: 30 people and room for 10 give 20. It is
// negative if it brings more room than people, and 0 if it brings nobody.
int Population::GetNeedLimit(const EntityData& data) {
  int newcomers = ValueOf(data, people);
  return newcomers == 0 ? 0 : newcomers - ValueOf(data, room);
}

bool Population::CheckMaxPopulationIsEnoughFor(const EntityData& data) const {
  int need = 0;
  return GetNeedLimit(data) < 1 || CheckMaxPopulationIsEnoughFor(data, need);
}

bool Population::CheckMaxPopulationIsEnoughFor(const EntityData& data, int& need) const {
  int limit = GetNeedLimit(data);
  // With a limit of 20 and 100 people, including those still waiting for homes, need is 120, and a
  // Max of exactly 120 is enough.
  need = limit == 0 ? 0 : limit + CurrentAndUnfinished();
  return limit == 0 || Max() >= need;
}

bool Population::CheckPopulationIsEnoughFor(const EntityData& data, int& need) const {
  need = data.unlockData.needPopulation.value_or(0);
  return !data.unlockData.needPopulation || HavePopulation(need);
}
