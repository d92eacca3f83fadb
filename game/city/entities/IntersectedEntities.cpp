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

void EntityController::FixIntersectedEntities() {
  Json::Array stored;
  std::vector<Entity*> intersected;
  auto store = [&](Entity& entity) {
    entity.SetStored(true);
    stored.push_back(entity.SceneId);
    Send<SaveEntityRequest>(entity);
  };

  auto& locations = Player::Locations();
  for (auto& location : DataBaseController::Instance().locationsDB->db.locations) {
    if (location.isExpedition || !locations.IsOpen(location.id)) continue;
    Grid grid;
    grid.Init(location);
    for (Entity* entity : Entities.Values()) {
      if (entity->Location != location.id || entity->Stored()) continue;
      auto others = grid.GetIntersectedEntities(*entity);
      if (!others.empty() && entity->Data->mapData.isStorable) {
        store(*entity);
        continue;
      }
      bool stillMeets = false;
      for (Entity* other : others) {
        if (!other->Data->mapData.isStorable) {
          stillMeets = true;
          intersected.push_back(other);
          continue;
        }
        std::erase(intersected, other);
        grid.RemoveFromMap(*other);
        store(*other);
      }
      if (stillMeets) intersected.push_back(entity);
      grid.SetOnMap(*entity, entity->IsometricData->Position());
    }
  }

  if (stored.empty() && intersected.empty()) return;
  Json::Array left;
  for (size_t i = 0; i < intersected.size(); ++i) {
    bool isFirst = std::find(intersected.begin(), intersected.begin() + long(i), intersected[i]) == intersected.begin() + long(i);
    if (isFirst) left.push_back(intersected[i]->SceneId);
  }
  Json::Object report;
  report["stored"] = std::move(stored);
  report["intersected"] = std::move(left);
  Report::Error("#INTERSECTED_ENTITIES " + Json(std::move(report)).Write());
}
