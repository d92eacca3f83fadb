#pragma once
#include <unordered_map>

#include "game/assets/AssetPath.h"
#include "game/assets/AssetType.h"
#include "game/shell/Singleton.h"

// Assets that stay in memory under their fixed paths, from one session to the next.
class ResourcesCache : public Singleton<ResourcesCache> {
 public:
  std::shared_ptr<void> FindResource(const AssetPath& name, const AssetType& type) const;
  void RegisterResource(const AssetPath& name, const AssetType& type, std::shared_ptr<void> asset);

 private:
  struct Entry {
    const AssetType* type;
    std::shared_ptr<void> asset;
  };
  std::unordered_map<std::string, Entry> resourcesByName;
};
