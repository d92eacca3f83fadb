/*
 * Turns resources into the buildings or decor they stand for, going from the resource to its item
 * and from the item's entityId to the entity.
 */
#include "game/config/EntityResource.h"

#include "game/base/Report.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"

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
    // Resources without an entity drop out, so the result can be shorter than the input and
    // positions don't match.
    if (auto entity = From(resource)) entities.push_back(*entity);
  }
  return entities;
}

bool EntityResource::IsAllowedInLocation(const std::string& location) const {
  // An entry whose entity is null is allowed nowhere.
  return entityData && entityData->mapData.IsAllowedInLocation(location);
}
