#include "game/config/EntityResource.h"

#include "game/base/Report.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/rules/records/DbLocations.h"

std::optional<EntityResource> EntityResource::From(const Resource& resource) {
  auto* item = DataBaseController::Instance().GetItemData(resource);
  if (!item || !item->entityId) return {};
  auto* entity = DataBaseController::Instance().GetEntityData(*item->entityId);
  if (!entity) Report::Error(fmt::format("item {} has nonexistent entity {}", item->id, *item->entityId));
  return EntityResource{resource.count, entity};
}

std::vector<EntityResource> EntityResource::GetEntitiesFrom(const std::vector<Resource>& resources) {
  std::vector<EntityResource> entities;
  for (auto& resource : resources) {
    if (auto entity = From(resource)) entities.push_back(*entity);
  }
  return entities;
}

bool EntityResource::IsAllowedInLocation(std::string location) const {
  if (location.empty()) location = MapController::Instance()->Map->CurrentLocation->id;
  return entityData && entityData->mapData.IsAllowedInLocation(location);
}
