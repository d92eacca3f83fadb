#pragma once
#include <unordered_map>

#include "game/assets/AssetPath.h"
#include "game/assets/AssetType.h"
#include "game/base/Singleton.h"

// What has been loaded under which path in this session. An asset with a fixed path stays in memory; one with a
// computed path is found here for as long as it is in memory anyway.
class ResourcesCache : public Singleton<ResourcesCache> {
 public:
  std::shared_ptr<void> FindResource(const AssetPath& name, const AssetType& type) const;
  void RegisterResource(const AssetPath& name, const AssetType& type, std::shared_ptr<void> asset);
  void ForgetUnloaded();
  void Clear() { resourcesByName.clear(); }

 private:
  struct Entry {
    const AssetType* type;
    std::weak_ptr<void> asset;
    std::shared_ptr<void> kept;
  };
  std::unordered_map<std::string, Entry> resourcesByName;
};
