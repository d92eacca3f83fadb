/*
 * Answers loads in a set order: the session's cache, then the bundles, then what ships with the
 * program. Asynchronous loads of one path and type share a running load, kept in currentRequests
 * until it completes, while each caller gets a separate request that completes after his callback
 * has run. Sub-managers hand their loads to the parent and collect the asynchronous requests, so
 * that these can be awaited together.
 */
#include "game/assets/ResourcesManager.h"

#include "engine/base/DescribeJson.h"
#include "game/assets/AssetLoads.h"
#include "game/assets/BuiltInResources.h"
#include "game/assets/BundleManager.h"
#include "game/assets/ResourcesCache.h"
#include "game/base/SimpleLogProfiler.h"

void ResourcesManager::Init() {
  ClearMaterialsHash();
  currentRequests.clear();
  SimpleLogProfiler::Action("ResourcesManager.Init: filling resources set", [this] {
    resourcesSet.clear();
    std::string_view text = BuiltInResources::Find("ResourcesAssetsMap.asset");
    if (text.empty()) return;
    ResourcesAssetsMap map;
    ReadJson(Json::Parse(text), map);
    for (auto& name : map.names) {
      std::string address = AssetBundle::AddressOf(name);
      // Both forms go in, so that IsAssetExist finds a name with or without its ending: the
      // address "ui/row.png" is stored as itself and as "ui/row".
      resourcesSet.insert({address, address.substr(0, address.rfind('.'))});
    }
  });
}

std::shared_ptr<void> ResourcesManager::TryLoad(const AssetPath& name, const AssetType& type, bool cache) {
  if (name.Text().empty()) {
    Report::Error("ResourcesManager: TryLoadAsset: assetName == null");
    return nullptr;
  }
  if (auto cached = ResourcesCache::Instance().FindResource(name, type)) return cached;
  auto asset = BundleManager::Instance().TryLoadAsset(name.Text(), type);
  // What ships with the program is asked only after the bundles, so a bundled asset wins over a
  // built-in one of the same path.
  if (!asset) {
    if (auto place = BuiltInResources::FindPlace(name.Text(), type)) asset = place->bundle->Load(place->address, type);
  }
  // A miss passes null, which the cache ignores, so the next call searches again.
  if (cache) ResourcesCache::Instance().RegisterResource(name, type, asset);
  return asset;
}

AssetLoadRequest ResourcesManager::LoadAsync(const AssetPath& path, const AssetType& type, AssetLoadRequest::Handler callback, bool cache,
                                             Priority priority) {
  // Everybody who asks gets a request of his own, over the one load that all share.
  AssetLoadRequest request(path.Text(), type);
  auto complete = [request, callback = std::move(callback)](const std::shared_ptr<void>& asset) {
    std::exception_ptr failure;
    try {
      callback(asset);  // whoever awaits the request relies on what this has done
    } catch (...) {
      failure = std::current_exception();
    }
    // Comes before the rethrow, or a throwing callback would leave those who await this request
    // without their completion.
    request.Complete(asset);
    if (failure) std::rethrow_exception(failure);
  };
  auto cached = ResourcesCache::Instance().FindResource(path, type);
  // For a cached asset or an empty path the callback runs inside this call, before the caller
  // holds the request.
  if (cached || path.Text().empty()) {
    complete(cached);
    return request;
  }

  // The type belongs to the key because a path may be asked for as different types, and those must
  // not share a load.
  auto key = std::pair(path.Text(), &type);
  auto running = currentRequests.find(key);
  AssetLoadRequest shared = running != currentRequests.end() ? running->second : LoadAssetAsyncSpecific(path.Text(), type);
  if (running == currentRequests.end() && !shared.IsOver()) {
    currentRequests[key] = shared;
    // The load may outlive the manager: then there is no map left to clean, but the asset still
    // goes into the cache.
    shared.OnCompleted([self = Ref(this), key, path, cache](const std::shared_ptr<void>& asset) {
      if (self) self->currentRequests.erase(key);
      if (cache) ResourcesCache::Instance().RegisterResource(path, *key.second, asset);
    });
  }
  // Linked before SetPriority below, so that the caller's first priority reaches the shared load
  // as well.
  request.PassPriorityTo([shared](Priority raised) { shared.SetPriority(raised); });
  shared.OnCompleted(std::move(complete));
  request.SetPriority(priority);
  return request;
}

AssetLoadRequest ResourcesManager::LoadAssetAsyncSpecific(const std::string& path, const AssetType& type) {
  if (auto request = BundleManager::Instance().TryLoadAssetAsync(path, type)) return *request;
  if (auto place = BuiltInResources::FindPlace(path, type)) return AssetLoads::Start(*place, path, type);
  // A missing asset is a request completed with null, so callers get their callback as for any
  // other load.
  AssetLoadRequest missing(path, type);
  missing.Complete(nullptr);
  return missing;
}

bool ResourcesManager::IsAssetExist(const std::string& name) const {
  return BundleManager::Instance().FindAssetItem(name) || resourcesSet.contains(AssetBundle::AddressOf(name));
}

AssetLoadRequest SubResourcesManager::LoadAsync(const AssetPath& path, const AssetType& type, AssetLoadRequest::Handler callback,
                                                bool cache, Priority priority) {
  AssetLoadRequest request = parent.LoadAsync(path, type, std::move(callback), cache, priority);
  Add(request);
  return request;
}

// Nothing is added to the barrier here, as the result is there on return.
std::shared_ptr<void> SubResourcesManager::TryLoad(const AssetPath& name, const AssetType& type, bool cache) {
  return parent.TryLoad(name, type, cache);
}
