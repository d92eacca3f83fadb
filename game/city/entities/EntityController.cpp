/*
 * Holds the registry of a city's entities: fills it from the server's profile, changes it when the
 * player builds, stores, upgrades or loses something, and answers counts and searches. Loading
 * creates the entities first, because the later sections find theirs by scene id and give them
 * their progress. New entities pass through AddEntity and leave through DestroyEntity, which keep
 * the registry, the unique ids and the signals in step. The methods that place something need a
 * map to be open.
 */
#include "game/city/entities/EntityController.h"

#include "engine/base/Retire.h"
#include "game/base/JsonHelper.h"
#include "game/base/KnownRecords.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/BusinessEntity.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/ProductionEntity.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemsDB.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"

namespace {

// The server states every time as the moment when it comes, in its own seconds.
std::optional<Moment> TimeIn(const Json::Object& record, std::string_view name) {
  // A missing or unreadable time gives nothing, and the caller decides what that means.
  const Json* json = record.Find(name);
  int64_t timestamp = 0;
  if (!json || !json->Get(timestamp)) return {};
  return MainController::Instance()->TimeManager()->ServerTimestampToClientTime(timestamp);
}

// The members of a section that are records themselves, under their names. A missing section has none.
template <class Call>
void ForEachRecord(const Json::Object& profile, std::string_view section, Call call) {
  const Json* json = profile.Find(section);
  auto* records = json ? json->As<Json::Object>() : nullptr;
  if (!records) return;
  for (auto& [name, value] : *records) {
    // Wraps a single record and not the whole section, so that an error in one doesn't take its
    // neighbours along.
    if (auto* record = value.template As<Json::Object>()) ReadOrLeaveOut(section, [&] { call(name, *record); });
  }
}

const EntityData* UpgradeOf(const EntityData* data) {
  // Accepts null, so a config lookup can be passed straight in. Null as the result marks the end
  // of a chain of upgrades.
  if (!data || !data->buildingData || !data->buildingData->upgrade) return nullptr;
  return DataBaseController::Instance().GetEntityData(data->buildingData->upgrade->toEntityId);
}

bool IsReady(const Entity& entity) {
  auto* building = dynamic_cast<const BuildingEntity*>(&entity);
  // What isn't a building has nothing to finish and counts as ready.
  return !building || building->IsBuildingFinished();
}

}  // namespace

void EntityController::Load(const Json::Object& profile, bool isFriend) {
  const Json* entities = profile.Find("entities");
  if (!entities || !entities->As<Json::Array>()) throw DataError("entities", "expected a list");
  LoadEntities(*entities, isFriend);
  LoadNotReadyBuildings(profile);
  LoadReadyBuildings(profile);
  LoadProductions(profile);
  // The rest belongs to the player alone: item counts, the last purchases, unlocks and workshops.
  if (isFriend) return;

  // The inventory calls back into this object, so the callback must not be used after the
  // controller is gone. Upgraded versions count too.
  Player::Held().CountInCity = [this](int entityId) { return GetEntityCountIncludingItems(entityId, true); };
  lastBoughtEntities = Player::Vars().GetVar<std::vector<int>>("lastBoughtEntities");
  const Json* unlocks = profile.Find("unlocks");
  if (unlocks && unlocks->As<Json::Array>()) ReadJson(*unlocks, unlockedByCashEntities);
  LoadCraft(profile);
}

void EntityController::LoadEntities(const Json& collection, bool isFriend) {
  std::vector<std::string> unknown;
  auto load = [&](const Json& json) {
    auto* record = json.As<Json::Object>();
    if (!record) throw DataError("entities", "expected records");
    int entityId = JsonObjectExt::Get<int>(*record, "entityId");
    // Comes before the config lookup: an unknown entity with scene id 57 still makes GetNew return
    // 58 or more.
    Player::SceneIds().Check(JsonObjectExt::Get<int>(*record, "sceneId"));  // the server keeps what we leave out
    if (DataBaseController::Instance().GetEntityData(entityId)) {
      auto entity = Entity::CreateEntity(*record, isFriend);
      if (!entity) return;
      DataBaseController::Instance().GetLocationData(entity->Location);
      return void(AddEntity(std::move(entity)));
    }
    auto name = std::to_string(entityId);
    // Each unknown id is listed once, however many records have it.
    if (std::find(unknown.begin(), unknown.end(), name) == unknown.end()) unknown.push_back(name);
  };
  // The profile gives a list, the answer for a new location an object whose member names don't
  // matter here.
  if (auto* array = collection.As<Json::Array>()) {
    for (auto& json : *array) ReadOrLeaveOut("entities", [&] { load(json); });
  } else if (auto* object = collection.As<Json::Object>()) {
    for (auto& member : *object) ReadOrLeaveOut("entities", [&] { load(member.value); });
  }
  if (!isFriend && !unknown.empty()) Report::Error(fmt::format("#UNKNOWN_ENTITIES_LIST {}", fmt::join(unknown, ", ")));
}

void EntityController::LoadNotReadyBuildings(const Json::Object& profile) {
  ForEachRecord(profile, "notReadyBuildings", [&](auto&, const Json::Object& record) {
    auto* building = dynamic_cast<BuildingEntity*>(Entities.TryGetEntityBySceneId(JsonObjectExt::Get<int>(record, "sceneId")));
    if (!building) return;
    // A building without steps is finished at once. This also keeps the clamp below valid, whose
    // upper bound would otherwise be -1.
    if (building->BuildingSteps().empty()) return building->InitBuildingFinished();
    // A saved step beyond the config is pulled back to the last: with 5 steps, 7 becomes 4.
    int step = std::clamp(JsonObjectExt::Get<int>(record, "currentBuildStep"), 0, int(building->BuildingSteps().size()) - 1);
    // A build time means that the step is running. Without one the step is either cooling down or
    // waiting, and a cooldown time is read only if the config gives this step a cooldown.
    if (auto end = TimeIn(record, "buildTimeStep")) return building->InitBuilding(step, end, false);
    bool coolsDown = building->BuildingSteps()[step].cooldown.has_value();
    building->InitBuilding(step, coolsDown ? TimeIn(record, "cdTimeStep") : std::nullopt, coolsDown);
  });
}

void EntityController::LoadReadyBuildings(const Json::Object& profile) {
  ForEachRecord(profile, "readyBuildings", [&](auto&, const Json::Object& record) {
    auto* building = dynamic_cast<BuildingEntity*>(Entities.TryGetEntityBySceneId(JsonObjectExt::Get<int>(record, "sceneId")));
    if (!building) return;
    building->InitBuildingFinished();
    // A house without a saved time gets the present moment as its end. The building is marked
    // finished first.
    if (auto* house = dynamic_cast<SimpleEntity*>(building)) house->InitSimple(TimeIn(record, "timeleft").value_or(Clock::Now()));
  });
}

// What factories and businesses are doing.
void EntityController::LoadProductions(const Json::Object& profile) {
  ForEachRecord(profile, "productions", [&](auto& sceneId, const Json::Object& record) {
    // The name of the record is the scene id as text.
    Entity* entity = Entities.TryGetEntityBySceneId(std::atoi(sceneId.c_str()));
    Moment end = TimeIn(record, "timeleft").value_or(Clock::Now());
    // A scene id that isn't in the registry gives null, both casts then give null too, and the
    // record has no effect.
    if (auto* factory = dynamic_cast<ProductionEntity*>(entity)) {
      int productionId = JsonObjectExt::Get<int>(record, "productionId");
      // Checked before the factory is touched, so a production that the config doesn't have never
      // reaches it.
      if (!factory->Data->buildingData->productions.contains(productionId)) throw DataError("productionId", "is unknown");
      factory->InitProduction(productionId, end);
    }
    if (auto* business = dynamic_cast<BusinessEntity*>(entity)) business->InitBusiness(end);
  });
}

static void LoadBenches(CraftEntity& workshop, const Json::Array& records) {
  std::vector<CraftEntity::Saved> productions;
  for (auto& slot : records) {
    auto* record = slot.As<Json::Object>();
    if (record)
      productions.push_back({JsonObjectExt::Get<int>(*record, "productionId"), TimeIn(*record, "endTime").value_or(Clock::Now())});
  }
  // Called once, after the whole list has been read, so an error on the way leaves the workshop as
  // it was.
  workshop.InitState(productions);
}

void EntityController::LoadCraft(const Json::Object& profile) {
  const Json* json = profile.Find("craft");
  auto* workshops = json ? json->As<Json::Object>() : nullptr;
  if (!workshops) return;
  for (auto& [sceneId, slots] : *workshops) {
    auto* workshop = dynamic_cast<CraftEntity*>(Entities.TryGetEntityBySceneId(std::atoi(sceneId.c_str())));
    auto* records = slots.As<Json::Array>();
    // Skips a scene id that isn't a workshop here and a value that isn't a list; the others are
    // still read.
    if (!workshop || !records) continue;
    ReadOrLeaveOut("crafts", [&] { LoadBenches(*workshop, *records); });
  }
}

void EntityController::AddLocation(const Json::Object& answer) {
  const Json* entities = answer.Find("entities");
  // An answer without new entities is no error, unlike in Load. The building sections are read
  // after the entities for the same reason as there.
  if (entities && entities->As<Json::Object>()) LoadEntities(*entities, false);
  LoadNotReadyBuildings(answer);
  LoadReadyBuildings(answer);
  UpdateNeeds();
}

Entity* EntityController::AddEntity(std::unique_ptr<Entity> entity) {
  // A taken scene id gives null, and the entity passed in is destroyed with the argument. The test
  // is needed because Entities.Add would throw.
  if (Entities.HasEntityWithSceneId(entity->SceneId)) return nullptr;
  Entity* added = entity.get();
  Entities.Add(std::move(entity));
  Player::SceneIds().Check(added->SceneId);
  auto& shop = added->Data->shopData;
  if (shop && shop->unique && shop->uniqueId) uniqueEntitiesByUniqueId[*shop->uniqueId] = added;
  // Tells of the view's end, which can come while the entity stays in the registry.
  // OnEntityRemoved is the signal for leaving the registry.
  added->OnDestroyEventView.On(this, [this](const Ref<Entity>& gone) { OnEntityRemove.Raise(gone); });
  return added;
}

void EntityController::DestroyEntity(Entity& entity) {
  // Owns the entity through the rest of this method, since `entity` refers to the same object.
  // From here on a search by scene id no longer finds it.
  auto kept = Entities.RemoveBySceneId(entity.SceneId);
  auto& shop = entity.Data->shopData;
  if (shop && shop->uniqueId) uniqueEntitiesByUniqueId.erase(*shop->uniqueId);
  auto maps = MapController::Instance();
  if (maps && maps->Map) maps->Map->RemoveFromMap(entity);
  entity.Destroy();
  OnEntityRemoved.Raise(&entity);
  // Not deleted on the spot, because the call may come from the entity's own code, as when decor
  // has run out of time and was sold.
  Retire(std::move(kept));
}

void EntityController::ApplyBuild(std::unique_ptr<Entity> built) {
  // The scene id must be free: AddEntity gives null for a taken one, and the result is used
  // without a test.
  Entity* entity = AddEntity(std::move(built));
  MapController::Instance()->Map->EntityPlaceManager->PlaceEntity(*entity, false);
  // Raised after placing, so listeners find the entity already on the map.
  OnEntityAdd.Raise(entity);
}

void EntityController::ApplyBuildToWarehouse(std::unique_ptr<Entity> bought, bool initBuilding) {
  Entity* entity = AddEntity(std::move(bought));
  auto* building = dynamic_cast<BuildingEntity*>(entity);
  // Construction starts here only if the caller asks for it, and only for buildings.
  if (initBuilding && building) building->InitBuilding();
  MapController::Instance()->Map->EntityPlaceManager->TellStored(*entity);
  OnEntityAdd.Raise(entity);
}

void EntityController::ApplyBuildFromWarehouse(Entity& entity, std::unique_ptr<Entity> asItem) {
  if (!entity.Stored()) return Report::Error(fmt::format("Entity {} not in Warehouse!", entity.Data->id));
  // Cleared before placing, so the entity no longer counts as stored when the place manager gets
  // it.
  entity.SetStored(false);
  if (asItem) AddEntity(std::move(asItem));
  MapController::Instance()->Map->EntityPlaceManager->PlaceEntity(entity, true);
}

void EntityController::UpgradeEntity(int sceneId) {
  Entity* old = Entities.TryGetEntityBySceneId(sceneId);
  auto* upgrade = old ? UpgradeOf(old->Data) : nullptr;
  // Thrown before anything is sent or changed, both for an unknown scene id and for an entity
  // without an upgrade.
  if (!upgrade) throw std::invalid_argument(fmt::format("the entity {} can't become another one", sceneId));
  Send<UpgradeBuildingRequest>(sceneId, upgrade->id);
  // Made while the old one still exists, since its location, position and direction are copied
  // from it.
  auto next = Entity::CreateEntity(upgrade->id, *old);
  // The order matters: both have the same scene id, and AddEntity refuses one that is taken. A
  // shared unique id would also be erased again if the old one left last.
  DestroyEntity(*old);
  Entity* entity = AddEntity(std::move(next));
  MapController::Instance()->Map->EntityPlaceManager->PlaceEntity(*entity, false);
  if (auto* building = dynamic_cast<BuildingEntity*>(entity)) building->InitBuilding();
  if (auto* house = dynamic_cast<SimpleEntity*>(entity)) house->UpdateBonus();  // nobody has set it down, which would look for decor
}

void EntityController::AddLastBought(const EntityData& data) {
  constexpr size_t LAST_BOUGHT_ENTITIES_NUMBER = 3;
  if (!data.shopData || data.shopData->shopPage == ShopPage::NEW || data.shopData->shopPage == ShopPage::mapobjects) return;
  // Removing the id first avoids duplicates and keeps a repeated purchase from pushing another one
  // out. From 5, 8, 2, buying 8 gives 8, 5, 2, while buying 9 drops the 2 and gives 9, 5, 8.
  std::erase(lastBoughtEntities, data.id);
  if (lastBoughtEntities.size() == LAST_BOUGHT_ENTITIES_NUMBER) lastBoughtEntities.pop_back();
  lastBoughtEntities.insert(lastBoughtEntities.begin(), data.id);
  Player::Vars().SaveVar("lastBoughtEntities", lastBoughtEntities);
}

Entity* EntityController::GetEntityByEntityId(int entityId, bool upgrades) const {
  // The earliest added entity of this id wins. Otherwise the search climbs to the next upgrade
  // until one is found or the chain ends, so the config's chain must not form a circle.
  if (auto* found = Entities.TryGetFirstOrDefaultEntityById(entityId)) return found;
  auto* next = upgrades ? UpgradeOf(DataBaseController::Instance().GetEntityData(entityId)) : nullptr;
  return next ? GetEntityByEntityId(next->id, true) : nullptr;
}

Entity* EntityController::GetEntityByUniqueId(int uniqueId) const {
  auto found = uniqueEntitiesByUniqueId.find(uniqueId);
  // Can be null even for a known id, as the map holds a Ref and doesn't own the entity.
  return found == uniqueEntitiesByUniqueId.end() ? nullptr : found->second.Get();
}

Entity* EntityController::GetEntityBuildingByType(BuildingType type) const {
  Entity* first = nullptr;
  for (Entity* entity : Entities.Values()) {
    if (!entity->Data->buildingData || entity->Data->buildingData->type != type) continue;
    // A second match is reported and ends the search; the caller still gets the first.
    if (first) {
      Report::Error(fmt::format("EntityController: GetEntityByType: {} returns more than one entity", NameOf(type)));
      break;
    }
    first = entity;
  }
  return first;
}

int EntityController::GetEntityCount(int entityId, bool finished, bool upgrades) const {
  auto& list = Entities.GetEntitiesById(entityId);
  int count = int(std::count_if(list.begin(), list.end(), [&](Entity* one) { return !finished || IsReady(*one); }));
  auto* next = upgrades ? UpgradeOf(DataBaseController::Instance().GetEntityData(entityId)) : nullptr;
  // With two entities of an id and one of its upgrade, the result is 3 with `upgrades` and 2
  // without. The `finished` filter applies along the whole chain.
  return next ? count + GetEntityCount(next->id, finished, true) : count;
}

int EntityController::GetEntityCount(ShopPage page, bool finished) const {
  return int(std::count_if(Entities.Values().begin(), Entities.Values().end(), [&](Entity* one) {
    return one->Data->shopData && one->Data->shopData->shopPage == page && (!finished || IsReady(*one));
  }));
}

int EntityController::GetEntityCountIncludingItems(int entityId, bool upgrades) const {
  // The item is looked up for this id alone, so items of its upgrades aren't counted. Unfinished
  // and stored entities are, because they are in the registry.
  auto itemId = DataBaseController::Instance().itemsDB->GetItemWithEntity(entityId);
  int held = itemId ? Player::Held().GetItemCount(*itemId) : 0;
  return GetEntityCount(entityId, false, upgrades) + held;
}

int EntityController::CountEntitiesAtInventory(int entityId) const {
  int count = 0;
  for (auto* item : Player::Held().GetItemsByType(ItemType::ExteriorItem)) {
    // One item can stand for several pieces, so its count is added and not just 1.
    if (item->data->entityId == entityId) count += item->count;
  }
  return count;
}

int EntityController::CountEntitiesAtWarehouse(int entityId) const {
  auto& list = Entities.GetEntitiesById(entityId);
  auto stored = std::count_if(list.begin(), list.end(), [](Entity* one) { return one->Stored(); });
  // The warehouse has two sources: entities in the registry marked as stored, and pieces held as
  // inventory items.
  return int(stored) + CountEntitiesAtInventory(entityId);
}

std::vector<Entity*> EntityController::EntitiesIn(const std::string& location) const {
  // A list of its own, so the caller may add or destroy entities while walking it. Stored ones are
  // included.
  std::vector<Entity*> found;
  std::copy_if(Entities.Values().begin(), Entities.Values().end(), std::back_inserter(found),
               [&](Entity* one) { return one->Location == location; });
  return found;
}

bool EntityController::CanBuildMore(const EntityData& data) const {
  // No limit means yes. With a limit of 2, one on the map and one in the inventory already make 2,
  // and the answer is no. Upgraded ones use up the limit of the id they came from.
  return !data.buildingCountLimit || GetEntityCountIncludingItems(data.id, true) < *data.buildingCountLimit;
}
