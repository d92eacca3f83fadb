#pragma once
#include <map>
#include <unordered_set>

#include "game/assets/IResourcesManager.h"
#include "game/assets/MaterialsHash.h"
#include "game/base/Exceptions.h"
#include "game/base/Singleton.h"

// Passes loads on, and can be awaited until all of its own have arrived.
class SubResourcesManager : public IResourcesManager, public AssetLoadRequestsBarrier {
 public:
  explicit SubResourcesManager(IResourcesManager& parent) : parent(parent) {}

 private:
  AssetLoadRequest LoadAsync(const AssetPath& path, const AssetType& type, AssetLoadRequest::Handler callback, bool cache,
                             Priority priority) override;
  std::shared_ptr<void> TryLoad(const AssetPath& name, const AssetType& type, bool cache) override;

  IResourcesManager& parent;
};

// The one place where the game gets its assets: out of the bundles, else from what ships with the program.
class ResourcesManager : public SingletonBehaviour<ResourcesManager>, public IResourcesManager {
 public:
  static constexpr const char* IPHONEX_TEMPLATE_POSTFIX = "_iphonex";

  SubResourcesManager Entities{*this}, Animations{*this};
  std::unique_ptr<::MaterialsHash> MaterialsHash = std::make_unique<::MaterialsHash>();

  void Init();

  template <class T>
  Asset<T> LoadAsset(const AssetPath& name, bool cache = false) {  // throws if there is none
    if (auto asset = TryLoadAsset<T>(name, cache)) return asset;
    throw IOException("ResourcesManager: LoadAsset: failed for " + name.Text());
  }
  Asset<SceneObject> TryLoadTemplate(const AssetPath& name) { return TryLoadAsset<SceneObject>(name); }
  template <class T>
  Ref<T> LoadTemplateGetComponent(const AssetPath& name) {  // of the template itself, which stays in memory
    auto tree = TryLoadAsset<SceneObject>(name, true);
    if (!tree) throw IOException("no asset at path " + name.Text());
    if (T* component = tree->template Find<T>()) return component;
    throw std::invalid_argument(fmt::format("prefab {} does not have requested component {}", name.Text(), ComponentClass::Of<T>().name));
  }

  bool IsAssetExist(const std::string& name) const;
  void ClearMaterialsHash() { MaterialsHash = std::make_unique<::MaterialsHash>(); }

 private:
  AssetLoadRequest LoadAsync(const AssetPath& path, const AssetType& type, AssetLoadRequest::Handler callback, bool cache,
                             Priority priority) override;
  std::shared_ptr<void> TryLoad(const AssetPath& name, const AssetType& type, bool cache) override;
  static AssetLoadRequest LoadAssetAsyncSpecific(const std::string& path, const AssetType& type);

  std::unordered_set<std::string> resourcesSet;  // addresses of what ships with the program, with and without their endings
  std::map<std::pair<std::string, const AssetType*>, AssetLoadRequest> currentRequests;
};
