#include "game/assets/ResourcesCache.h"

#include "game/shell/Logger.h"

std::shared_ptr<void> ResourcesCache::FindResource(const AssetPath& name, const AssetType& type) const {
  auto found = name.IsFixed() ? resourcesByName.find(name.Text()) : resourcesByName.end();
  return found == resourcesByName.end() || found->second.type != &type ? nullptr : found->second.asset;
}

void ResourcesCache::RegisterResource(const AssetPath& name, const AssetType& type, std::shared_ptr<void> asset) {
  if (!asset || !name.IsFixed()) return;
  bool isNew = resourcesByName.try_emplace(name.Text(), Entry{&type, std::move(asset)}).second;
  if (!isNew) Logger::LogError("ResourcesHash: object '" + name.Text() + "' already exists - workaround to drop it out");
}
