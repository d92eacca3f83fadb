#pragma once
#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"
#include "game/assets/AssetLoadRequest.h"
#include "game/assets/AssetPath.h"

// Whoever loads assets by path and makes views of templates.
//
//   auto& row = resources.InstantiateTemplate<ShopRow>("Prefabs/UI/Shop/Row", list);
//   resources.LoadAssetAsync<Sprite>(path, {this, &ShopRow::SetIcon});
//
// Only the operations without "Try" in their name throw when something is missing. `cache` keeps an asset in memory under a fixed
// path.
class IResourcesManager {
 public:
  // A missing asset comes as null.
  template <class T>
  Asset<T> TryLoadAsset(const AssetPath& name, bool cache = false) {
    return AssetAs<T>(TryLoad(name, AssetTypeOf<T>(), cache));
  }
  template <class T>
  AssetRequest<T> LoadAssetAsync(const AssetPath& path, Callback<Asset<T>> callback = {}, bool cache = false,
                                 Priority priority = Priority::Normal) {
    auto call = [callback = std::move(callback)](const std::shared_ptr<void>& asset) { callback(AssetAs<T>(asset)); };
    return AssetRequest<T>(LoadAsync(path, AssetTypeOf<T>(), std::move(call), cache, priority));
  }

  // Copies take their place relative to the parent.
  SceneObject* TryInstantiateTemplate(const AssetPath& path, SceneObject* parent, bool cache = false);
  SceneObject& InstantiateTemplate(const AssetPath& path, SceneObject* parent);
  template <class T>
  T* InstantiateTemplate(const AssetPath& path, SceneObject* parent) {  // null if the copy has no such component
    return InstantiateTemplate(path, parent).template Find<T>();
  }
  template <class T>
  T* InstantiateTemplateByComponent(const AssetPath& path, SceneObject* parent) {  // and then reports it
    T* component = InstantiateTemplate<T>(path, parent);
    if (!component) ReportMissingComponent(ComponentClass::Of<T>().name, path.Text());
    return component;
  }

  // If the parent is gone when the template arrives, or was never given, there is no copy and no call.
  AssetLoadRequest TryInstantiateTemplateAsync(const AssetPath& path, SceneObject* parent, Callback<SceneObject*> callback = {},
                                               bool cache = false, Priority priority = Priority::Normal);
  AssetLoadRequest InstantiateTemplateAsync(const AssetPath& path, SceneObject* parent, Callback<SceneObject*> callback = {},
                                            bool cache = false, Priority priority = Priority::Normal);
  void TryInstantiateTemplateA(const AssetPath& path, SceneObject* parent, Callback<SceneObject*> callback, bool async, bool cache = false,
                               Priority priority = Priority::Normal);

  // For what an object shows: the callback holds the object and is dropped with it. An empty name gives null at once.
  template <class T>
  void TrySetAssetToObjA(Callback<Asset<T>> callback, const AssetPath& name, bool async, bool cache = false,
                         Priority priority = Priority::Normal) {
    if (async) LoadAssetAsync<T>(name, std::move(callback), cache, priority);
    else callback(name.Text().empty() ? nullptr : TryLoadAsset<T>(name, cache));
  }

 protected:
  friend class SubResourcesManager;
  ~IResourcesManager() = default;

  virtual AssetLoadRequest LoadAsync(const AssetPath& path, const AssetType& type, AssetLoadRequest::Handler callback, bool cache,
                                     Priority priority) = 0;
  virtual std::shared_ptr<void> TryLoad(const AssetPath& name, const AssetType& type, bool cache) = 0;

 private:
  static void ReportMissingComponent(const std::string& component, const std::string& path);
};
