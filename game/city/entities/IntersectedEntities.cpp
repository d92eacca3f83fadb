/*
 * Clears up entities that overlap in the open locations of the city. Each location gets an empty
 * grid, on which its entities are placed one after another, so that each is checked only against
 * those placed before it. Storable ones that collide go into the warehouse and are saved; what
 * can't be stored stays, and Tell reports both kinds in one error at the end.
 */
#include "engine/base/JsonMembers.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/Grid.h"
#include "game/city/map/LocationsController.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

// What was found where something else stands.
struct Intersected {
  Json::Array stored;
  std::vector<Entity*> left;  // can't be stored

  // The ground is the entity's, or the entity goes into the warehouse.
  void Settle(Entity& entity, Grid& grid) {
    auto others = grid.GetIntersectedEntities(entity);
    // The newcomer gives way if it can be stored. If a tree that can't be stored meets a storable
    // house, the house goes instead and the tree takes the ground.
    if (!others.empty() && entity.Data->mapData.isStorable) return Store(entity);
    bool stillMeets = false;
    for (Entity* other : others) {
      if (!other->Data->mapData.isStorable) {
        stillMeets = true;
        left.push_back(other);
        continue;
      }
      std::erase(left, other);
      grid.RemoveFromMap(*other);
      Store(*other);
    }
    if (stillMeets) left.push_back(&entity);
    // Placed even if it still meets something, so that later entities are checked against it too.
    grid.SetOnMap(entity, entity.IsometricData->Position());
  }

  // Doesn't touch the grid: whoever stores an entity that is already placed has to take it off
  // first.
  void Store(Entity& entity) {
    entity.SetStored(true);
    stored.push_back(entity.SceneId);
    Send<SaveEntityRequest>(entity);
  }

  void Tell() const {
    if (stored.empty() && left.empty()) return;
    Json::Array ids;
    for (auto entity = left.begin(); entity != left.end(); ++entity) {
      // Keeps the first mention only. For A, B, A the third search finds A at the front, not at
      // its own position, and skips it.
      if (std::find(left.begin(), entity, *entity) == entity) ids.push_back((*entity)->SceneId);
    }
    Json report = MakeObject({{"stored", stored}, {"intersected", std::move(ids)}});
    Report::Error("#INTERSECTED_ENTITIES " + report.Write());
  }
};

}  // namespace

void EntityController::FixIntersectedEntities() {
  Intersected intersected;
  for (auto& location : DataBaseController::Instance().locationsDB->db.locations) {
    if (location.isExpedition || !Player::Locations().IsOpen(location.id)) continue;
    Grid grid;
    grid.Init(location);
    for (Entity* entity : Entities.Values()) {
      if (entity->Location == location.id && !entity->Stored()) intersected.Settle(*entity, grid);
    }
  }
  intersected.Tell();
}
