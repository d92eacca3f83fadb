/*
 * Decides what the player may have yet, tells listeners when that changes, and keeps the list of
 * items that building sites need. Whether something is unlocked is worked out anew on each
 * question; only what was unlocked by force is remembered here. When a level, quest, building or
 * location changes, the records that name it are collected, checked against all their conditions,
 * and announced through OnEntityUnlocked. Growth of the population has no such trigger here. The
 * needs are rebuilt when a building step starts or a building is finished, and the server hears of
 * them only if they differ.
 */
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/map/LocationsController.h"
#include "game/city/placement/IQuests.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"
#include "game/rules/records/DbLocations.h"

// One that the tables don't have can't, and locks what it would bring.
static bool CanBeVisited(const std::string& location) {
  // The tables are searched first, so that no model is asked for under an id that they don't have.
  auto& known = DataBaseController::Instance().locationsDB->db.locations;
  if (std::ranges::find(known, location, &DbLocation::id) == known.end()) return false;
  return Player::Locations().GetLocationModel(location).State() == LocationState::CanBeVisited;
}

// Registers the player's controller among the consumers while the profile loads, which makes its
// NeededItems known there.
static const StepOf<ProfileLoad> needs("needs of the buildings", [](ProfileLoad& load) {
  ConsumersManager::Current()->AddConsumers({load.player.entityController.get()});
});

// Each handler picks the records that name what has just changed, and UnlockedOf then drops those
// that another condition still locks. The change must therefore already be in effect when its
// event is raised, or the check would still see the old state.
void EntityController::Init() {
  Player::Level().OnLevelChanged.On(this, &EntityController::OnLevelChanged);
  IQuests::Current().OnQuestFinished.On(this, [this](int questId) {
    TellUnlocked(UnlockedOf([questId](const EntityData& data) { return data.unlockData.quest == questId; }));
  });
  Player::Events().OnBuildingFinished.On(this, &EntityController::OnBuildingFinished);
  Player::Events().OnBuildingStepStarted.On(this, [this](const Ref<BuildingEntity>&, int) { UpdateNeeds(); });
  Player::Locations().OnLocationStateChanged.On(this, [this](const Ref<LocationLockModel>& location) {
    if (location->State() != LocationState::CanBeVisited) return;
    TellUnlocked(UnlockedOf([&](const EntityData& data) { return data.unlockData.needLocation == location->Data.id; }));
  });
  // Sites that came with the profile raise no event here, so their needs are gathered once by
  // hand.
  UpdateNeeds();
}

bool EntityController::IsEntityUnlocked(int entityId, bool checkPopulation) const {
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  return data && IsEntityUnlocked(*data, checkPopulation);
}

// The first of these that decides gives the answer.
bool EntityController::IsEntityUnlocked(const EntityData& data, bool checkPopulation) const {
  auto& quests = IQuests::Current();
  auto& unlock = data.unlockData;
  // This lock beats everything below it, even an unlock that was paid for.
  if (data.mapData.isLocked) return false;
  if (std::ranges::find(unlockedByCashEntities, data.id) != unlockedByCashEntities.end()) return true;
  auto base = data.buildingData ? data.buildingData->upgradesFrom : std::nullopt;
  // An upgrade needs its finished base in the city. The second check keeps it unlocked once the
  // upgrade itself stands there, since the base is then gone from its place.
  if (base && !HaveEntity(*base, true, false, 1) && !HaveEntity(data.id, false, false, 1)) return false;
  auto holder = quests.GetQuestHolderIdByEntityId(data.id);
  // A quest that holds this entity opens it as soon as it is active, whatever location, level or
  // building the record asks for.
  if (holder && (quests.IsQuestActive(*holder) || quests.IsQuestFinished(*holder))) return true;
  if (!unlock.needLocation.empty() && !CanBeVisited(unlock.needLocation)) return false;
  if (unlock.level && Player::Level().Value() < *unlock.level) return false;
  // This answer is final: for a record that names a building, neither the population nor the quest
  // below is looked at.
  if (unlock.needBuilding) return HaveBuildingOrItsUpgrade(*unlock.needBuilding);
  if (checkPopulation && unlock.needPopulation && !Population::Current()->HavePopulation(*unlock.needPopulation)) return false;
  return !unlock.quest || quests.IsQuestFinished(*unlock.quest);
}

// An ordinary building that already stands in the city counts as unlocked, even if its record asks
// for more than the player has. Map objects, buildings of type NewResidence and things that aren't
// buildings must still meet their conditions.
bool EntityController::IsSceneEntityUnlocked(const Entity& entity, bool checkPopulation) const {
  auto& building = entity.Data->buildingData;
  bool isOrdinary = building && !building->isMapObject && building->type != BuildingType::NewResidence;
  return (isOrdinary && Entities.HasEntityWithSceneId(entity.SceneId)) || IsEntityUnlocked(*entity.Data, checkPopulation);
}

// The check runs when somebody connects, not when the stream is made, so an unlock that happened
// in between is still reported at once.
Stream<Unit> EntityController::ObserveEntityUnlocked(int entityId, bool checkPopulation) {
  auto isIt = [entityId](int unlocked) { return unlocked == entityId; };
  auto later = StreamOf(this, &EntityController::OnEntityUnlocked).Where(isIt).SelectUnit().First();
  return Stream<Unit>([=, this](const Observer<Unit>& observer) {
    (IsEntityUnlocked(entityId, checkPopulation) ? Stream<Unit>::From({{}}) : later).Connect(observer);
  });
}

// An upgrade puts a building with another id in the old one's place. If 10 is needed and has
// become 11, the first check finds no 10, and the second one accepts the 11.
bool EntityController::HaveBuildingOrItsUpgrade(int entityId) const {
  if (HaveEntity(entityId, true, false, 1)) return true;
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  auto upgrade = data && data->buildingData ? data->buildingData->upgrade : std::nullopt;
  return upgrade && HaveEntity(upgrade->toEntityId, false, true, 1);
}

// Collects the ids without raising anything, so the list is complete before the first listener can
// change the city. The population isn't checked here.
template <class Test>
std::vector<int> EntityController::UnlockedOf(Test test) const {
  std::vector<int> unlocked;
  for (auto* data : DataBaseController::Instance().Entities()) {
    if (test(*data) && IsEntityUnlocked(*data)) unlocked.push_back(data->id);
  }
  return unlocked;
}

void EntityController::TellUnlocked(const std::vector<int>& unlocked) {
  for (int id : unlocked) OnEntityUnlocked.Raise(id);
}

// Several levels can come at once: from 3 to 5 the loop looks at records for 4 and then 5. If the
// level hasn't risen, nothing is told.
void EntityController::OnLevelChanged(int level, int oldLevel) {
  std::vector<int> unlocked;
  while (++oldLevel <= level) {
    auto here = UnlockedOf([oldLevel](const EntityData& data) { return data.unlockData.level == oldLevel; });
    unlocked.insert(unlocked.end(), here.begin(), here.end());
  }
  TellUnlocked(unlocked);
}

void EntityController::OnBuildingFinished(const Ref<BuildingEntity>& building) {
  int id = building->Data->id;
  TellUnlocked(UnlockedOf([id](const EntityData& data) {
    return data.unlockData.needBuilding == id || (data.buildingData && data.buildingData->upgradesFrom == id);
  }));
  // A finished building asks for no more items, so its part has to leave the list.
  UpdateNeeds();
}

void EntityController::TryToUnlockEntityByCash(int entityId, Callback<PayResult> callback, PayData payData) {
  auto* data = DataBaseController::Instance().GetEntityData(entityId);
  payData.entityId = entityId;
  // A new level may come while the player still thinks about it.
  payData.isWanted = [self = Ref(this), data] { return self && !self->IsEntityUnlocked(*data, true); };
  // The test for null must come first, because isWanted reads the record. An unknown id, a record
  // without a price and an entity that is already unlocked all end as Cancelled, with nothing
  // spent.
  if (!data || !data->unlockData.unlockCost || !payData.isWanted()) return callback(PayResult::Cancelled);
  auto onPaid = [this, entityId, callback](PayResult result) {
    // Only a successful payment unlocks, but the caller hears of each result, and on success only
    // after the unlock is in effect.
    if (result == PayResult::Success) {
      NetworkController::Instance()->Request().UnlockBuilding(entityId);
      ForceEntityUnlock(entityId);
    }
    callback(result);
  };
  Resource price(AwardType::cash, *data->unlockData.unlockCost);
  Player::Currencies().TryToUseResources({price}, Callback<PayResult>(this, onPaid), std::move(payData));
}

// Neither takes a price nor tells the server; that is up to the caller. The id is stored once, but
// the event is raised on each call.
void EntityController::ForceEntityUnlock(int entityId) {
  if (std::ranges::find(unlockedByCashEntities, entityId) == unlockedByCashEntities.end()) unlockedByCashEntities.push_back(entityId);
  OnEntityUnlocked.Raise(entityId);
}

// The items that building sites ask for. The server lets them drop more often.
void EntityController::UpdateNeeds() {
  // The old needs must be merged before the list is cleared, or there would be nothing to compare
  // the new ones with.
  auto old = ConsumersManager::MergeResources(neededItems);
  neededItems.clear();
  for (Entity* entity : Entities.Values()) {
    auto* building = dynamic_cast<BuildingEntity*>(entity);
    // A site that is still locked, also for want of people, asks for nothing.
    if (!building || building->IsBuildingFinished() || !IsSceneEntityUnlocked(*building, true)) continue;
    for (auto& part : building->BuildStep().price) {
      if (part.IsItem()) neededItems.push_back({part, CashSpendType::BuildingStepPrice, 0, 0, 0, building->Data->id});
    }
  }
  OnNeedsUpdated.Raise();
  auto needs = ConsumersManager::MergeResources(neededItems);
  // The order doesn't matter: the same needs found in another order send no request. Listeners in
  // the game have been told by then in either case.
  if (std::ranges::is_permutation(needs, old)) return;
  auto request = std::make_unique<SaveNeedItemsRequest>(SaveNeedItemsRequest::Category::entity, needs);
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
}
