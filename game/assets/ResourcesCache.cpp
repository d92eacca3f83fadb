/*
 * Maps path texts to assets held weakly, with a strong hold added for fixed paths, so the others
 * vanish once their last user lets go.
 */
#include "game/assets/ResourcesCache.h"

#include "game/base/Logger.h"

std::shared_ptr<void> ResourcesCache::FindResource(const AssetPath& name, const AssetType& type) const {
  auto found = resourcesByName.find(name.Text());
  return found == resourcesByName.end() || found->second.type != &type ? nullptr : found->second.asset.lock();
}

void ResourcesCache::RegisterResource(const AssetPath& name, const AssetType& type, std::shared_ptr<void> asset) {
  if (!asset) return;
  auto& entry = resourcesByName[name.Text()];
  auto present = entry.asset.lock();
  // An expired entry may be replaced, but a living asset keeps its path: another one, even of a
  // different type, is logged and not registered.
  if (present && present != asset) {
    Logger::LogError("ResourcesHash: object '" + name.Text() + "' already exists - workaround to drop it out");
    return;
  }
  entry.type = &type;
  entry.asset = asset;
  if (name.IsFixed()) entry.kept = std::move(asset);
}

void ResourcesCache::ForgetUnloaded() {
  std::erase_if(resourcesByName, [](auto& entry) { return entry.second.asset.expired(); });
}
