/*
 * Answers a query whose set fields act as filters, either over the entities of one city or over
 * the records of the shop. Entities are narrowed by their own fields first, then by id, then by
 * record, state, land and the caller's conditions, and what is left is sorted by distance if that
 * was asked. Both searches go through IsWanted, so a rule about the record alone belongs there.
 * Nothing found gives an empty list or null.
 */
#include "game/city/entities/EntitySearchEngine.h"

#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/ProductionState.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/ExpansionIds.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

// An entity without a state fails both casts and makes nothing, so it never matches a productionId
// that was asked for.
std::optional<int> MadeIn(const Entity& entity) {
  if (auto* work = dynamic_cast<ProductionState*>(entity.State())) return work->CurrentProductionId();
  auto* queue = dynamic_cast<ProductionQueueState*>(entity.State());
  return queue ? queue->CurrentProductionId() : std::nullopt;
}

// What isn't a building fails for either wanted value, so asking for unfinished ones doesn't bring
// in decorations.
bool IsFinished(const Entity& entity, bool wanted) {
  auto* building = dynamic_cast<const BuildingEntity*>(&entity);
  return building && building->IsBuildingFinished() == wanted;
}

}  // namespace

EntityController& EntitySearchEngine::City() const {
  return belongsToFriend ? *FriendProfileController::Instance()->EntityController : Player::City();
}

bool EntitySearchEngine::IsWanted(const EntityData& data) const {
  if (data.mapData.isLocked || (entityType && data.type != *entityType)) return false;
  if (!entityId && buildingType && (!data.buildingData || data.buildingData->type != *buildingType)) return false;
  if (!entityId && decorType && (!data.decorData || data.decorData->type != *decorType)) return false;
  return !dataCondition || dataCondition(data);
}

// Without a filter on land the position isn't looked up at all.
bool EntitySearchEngine::IsOnItsLand(const Entity& entity) const {
  if (!onUnlockedExpansion && !expansionId) return true;
  int land = ExpansionIds::GetExpansionIdByPosition(entity.IsometricData->Position(), entity.Location);
  return (!onUnlockedExpansion || ExpansionsManager::Current()->IsExpansionUnlocked(land)) && (!expansionId || land == *expansionId);
}

std::vector<Entity*> EntitySearchEngine::FindExistingEntities() const {
  auto& city = City();
  if (sceneId) {
    auto* one = city.Entities.TryGetEntityBySceneId(*sceneId);
    return one ? std::vector{one} : std::vector<Entity*>();
  }
  std::vector<Entity*> found(city.Entities.Values().begin(), city.Entities.Values().end());
  std::erase_if(found, [this](Entity* one) {
    return (location && one->Location != *location) || (stored && one->Stored() != *stored) ||
           (productionId && MadeIn(*one) != productionId) || (finished && !IsFinished(*one, *finished));
  });
  if (entityId) {
    auto* data = DataBaseController::Instance().GetEntityData(*entityId);
    if (data && data->shopData && data->shopData->unique) {
      auto uniqueId = data->shopData->uniqueId;
      // The lookup replaces the whole list and may put a null into it. The next pass drops that
      // null before it reads anything, and its filters still apply to a unique entity.
      found = {uniqueId ? city.GetEntityByUniqueId(*uniqueId) : city.GetEntityByEntityId(*entityId, true)};
    } else std::erase_if(found, [this](Entity* one) { return one->Data->id != *entityId; });
  }
  std::erase_if(found, [&](Entity* one) {
    if (!one || !IsWanted(*one->Data) || (stateType && (!one->State() || !stateType(one->State()->StateType())))) return true;
    if ((enabled && one->Enabled() != *enabled) || (unlocked && city.IsSceneEntityUnlocked(*one) != *unlocked)) return true;
    return !IsOnItsLand(*one) || (entityCondition && !entityCondition(*one));
  });
  // With both given, the second sort decides, and the distance to the camera only orders those
  // that are equally far from nearestEntity.
  if (nearest) SortByDistance(found, MapController::Instance()->CameraBehaviour->IsometricPosition());
  if (nearestEntity) SortByDistance(found, nearestEntity->IsometricData->Position());
  // The partition is stable, so each half keeps its order by distance, but a near entity without
  // its road still comes after a far one that has it.
  std::ranges::stable_partition(found, &Entity::Enabled);  // what has no road comes last: it brings nothing
  return found;
}

void EntitySearchEngine::SortByDistance(std::vector<Entity*>& found, Vector2i from) {
  auto& here = MapController::Instance()->Map->CurrentLocation->id;
  auto isElsewhere = [&](Entity* one) { return one->Location != here; };
  // One entity in the location on show is enough to drop those of other locations. If there is
  // none here, all stay, though their distances are measured from a point in another location.
  if (!std::ranges::all_of(found, isElsewhere)) std::erase_if(found, isElsewhere);
  // Distances are cut to whole numbers: offsets of (3, 4) and (3, 5) both count as 5, and such
  // ties keep the order they had.
  std::ranges::stable_sort(found, {}, [from](Entity* one) {
    Vector2i way = one->IsometricData->Position() - from;
    return int(std::hypot(way.x, way.y));
  });
}

Entity* EntitySearchEngine::FindExisting() const {
  auto found = FindExistingEntities();
  return found.empty() ? nullptr : found.front();
}

const EntityData* EntitySearchEngine::FindInDB() const {
  for (auto* data : DataBaseController::Instance().Entities()) {
    bool isLeftOut = !data->shopData || (unlocked && City().IsEntityUnlocked(*data) != *unlocked);
    if (!isLeftOut && IsWanted(*data)) return data;
  }
  return nullptr;
}
