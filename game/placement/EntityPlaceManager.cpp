/*
 * Puts entities on the map and tells the server how a placement ended. PlaceEntity first gives the
 * entity its view, then its cells, and then lets ActionFinished choose the message by the action
 * that is still set on the entity. A move is saved, a new entity is bought, one from the warehouse
 * is saved as no longer stored, and one from an item uses up that item.
 */
#include "game/placement/EntityPlaceManager.h"

#include "game/assets/ResourcesManager.h"
#include "game/config/ConstantsDB.h"
#include "game/entities/BuildingEntity.h"
#include "game/entities/DecorEntity.h"
#include "game/map/Map.h"
#include "game/rules/records/DbLocations.h"
#include "game/net/BuildingRequests.h"
#include "game/net/NetworkController.h"
#include "game/profile/Inventory.h"
#include "game/profile/ProfileController.h"
#include "game/purchases/AwardController.h"
#include "game/shell/MainController.h"
#include "game/views/EntityBehaviour.h"

namespace {

// Two buildings of events on the map, which show themselves.
constexpr int ufoId = 3013, monsterId = 3014;

}  // namespace

// The second building is held back just when it is finished; until then it is shown like any other
// entity.
bool EntityPlaceManager::CanShowEntity(const Entity& entity) {
  if (entity.Data->id == ufoId) return false;
  auto* building = dynamic_cast<const BuildingEntity*>(&entity);
  return entity.Data->id != monsterId || !building || !building->IsBuildingFinished();
}

void EntityPlaceManager::TryShowEntity(Entity& entity, bool, bool visible) {
  if (CanShowEntity(entity)) ShowEntity(entity, visible);
}

void EntityPlaceManager::ShowEntity(Entity& entity, bool visible) {
  // The view is made once and reused afterwards. Initialize has to set entity.EntityBehaviour,
  // because the last line of this method dereferences it.
  if (!entity.EntityBehaviour) {
    auto* behaviour = ResourcesManager::Instance()->InstantiateTemplate<EntityBehaviour>("Prefabs/EntityBeh", &map.Object());
    behaviour->Initialize(entity, MoveEntityAction::None, visible);
  }
  if (entity.IsometricData->Action != MoveEntityAction::Moving) map.AddEntity(*entity.EntityBehaviour);
}

void EntityPlaceManager::PlaceEntityOnMap(Entity& entity) { map.SetOnMap(entity, entity.IsometricData->Position()); }

// An entity that CanShowEntity refuses gets no view here, but it still takes its cells and is
// reported.
void EntityPlaceManager::PlaceEntity(Entity& entity, bool fromWarehouse) {
  TryShowEntity(entity, false, true);
  PlaceEntityOnMap(entity);
  ActionFinished(entity, fromWarehouse);
}

// Reads the entity's current action, so it must run before that action is reset. The flag
// fromWarehouse matters just for the three placing actions, where it decides between saving and
// buying.
void EntityPlaceManager::ActionFinished(Entity& entity, bool fromWarehouse) {
  using enum MoveEntityAction;
  switch (entity.IsometricData->Action) {
    case None:
    case ContinuousSelecting: return;
    case Moving: return NetworkController::Instance()->Request().SaveEntity(entity);
    case MovingFromWarehouse: return MovingFromWarehouseFinished(entity);
    case Placing:
    case ContinuousPlacingCore:
    case ContinuousPlacingSub: return fromWarehouse ? MovingFromWarehouseFinished(entity) : Buy(entity);
    case FromItem: return UseItem(entity);
  }
}

// The entity is marked as placed, in the current location, before SaveEntity receives it.
void EntityPlaceManager::MovingFromWarehouseFinished(Entity& entity) {
  entity.SetStored(false);
  entity.Location = map.CurrentLocation->id;
  NetworkController::Instance()->Request().SaveEntity(entity);
}

// The awards arrive later with the answer, and an answer without them gives nothing. InitBuilding
// does not wait for that answer.
void EntityPlaceManager::Buy(Entity& entity) {
  auto onBought = BuyEntityRequest::OnResponse(this, [](int sceneId, const std::optional<std::vector<Resource>>& awards) {
    if (awards) AwardController::GiveBuildingAwards(*awards, sceneId, false);
  });
  NetworkController::Instance()->SendRequest(std::make_unique<BuyEntityRequest>(entity, std::move(onBought)), true, false);
  if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) building->InitBuilding();
}

void EntityPlaceManager::UseItem(Entity& entity) {
  auto& profile = *ProfileController::Instance();
  auto& network = NetworkController::Instance()->Request();
  // Takes the id and clears it in one step, so that a later placement cannot spend the same item
  // again. With no id set, value() throws before the inventory is touched.
  int itemId = std::exchange(FromItemId, std::nullopt).value();
  profile.inventory->AddItem(itemId, -1);
  if (auto* building = dynamic_cast<BuildingEntity*>(&entity)) building->InitBuilding();
  Vector2i cell = entity.IsometricData->Position();
  network.UseItem(itemId, cell.x, cell.y, entity.SceneId, entity.Location, entity.Direction(), entity.Data->id);
  entity.SetStored(false);
  auto* decor = dynamic_cast<DecorEntity*>(&entity);
  // The order of the tests matters: decorData is read just for an entity that is a DecorEntity.
  // Anything but temporary decor is done here.
  if (!decor || entity.Data->decorData->type != DecorType::Temporary) return;
  Moment end = Clock::Now() + ConstantsDB::DecorLifetime;
  // Despite the key's name, the value is the moment when the decor ends, in server seconds, not
  // the time that remains. The entity with SceneId 57 uses "decor_time_left_57". The decor itself
  // gets the same moment in client time.
  network.SetVar("decor_time_left_" + std::to_string(entity.SceneId), MainController::Instance()->TimeManager()->ClientTimeToServerTimestampSec(end));
  decor->SetDieTime(end);
}
