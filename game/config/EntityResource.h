#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/rules/Resource.h"

struct EntityData;

// Buildings or decor that come as an item.
struct EntityResource {
  int count = 0;
  const EntityData* entityData = nullptr;  // null if the configuration has lost it

  static std::optional<EntityResource> From(const Resource& resource);  // nothing for what stands for no entity
  static std::vector<EntityResource> GetEntitiesFrom(const std::vector<Resource>& resources);

  bool IsAllowedInLocation(const std::string& location) const;
};
