/*
 * Loads templates and puts copies of them under a parent, at once or when the asset arrives. The
 * variants with "Try" hand out null for a missing asset, while the others build on them and throw.
 */
#include "game/assets/IResourcesManager.h"

#include "game/base/Exceptions.h"
#include "game/base/Report.h"

SceneObject* IResourcesManager::TryInstantiateTemplate(const AssetPath& path, SceneObject* parent, bool cache) {
  auto tree = TryLoadAsset<SceneObject>(path, cache);
  return tree ? &tree->CloneInto(parent) : nullptr;
}

SceneObject& IResourcesManager::InstantiateTemplate(const AssetPath& path, SceneObject* parent) {
  if (auto* copy = TryInstantiateTemplate(path, parent)) return *copy;
  throw IOException("failed instantiating " + path.Text());
}

AssetLoadRequest IResourcesManager::TryInstantiateTemplateAsync(const AssetPath& path, SceneObject* parent, Callback<SceneObject*> callback,
                                                                bool cache, Priority priority) {
  // If the reference to the parent is empty when the asset arrives, no copy is made and the
  // callback isn't called at all, not even with null.
  auto copy = [parent = Ref(parent), callback = std::move(callback)](const Asset<SceneObject>& tree) {
    if (parent) callback(tree ? &tree->CloneInto(parent.Get()) : nullptr);
  };
  return LoadAssetAsync<SceneObject>(path, Callback<Asset<SceneObject>>::OfValues(std::move(copy)), cache, priority);
}

AssetLoadRequest IResourcesManager::InstantiateTemplateAsync(const AssetPath& path, SceneObject* parent, Callback<SceneObject*> callback,
                                                             bool cache, Priority priority) {
  // Throws inside the callback, so the exception appears where the load ends and not at the caller
  // of this method.
  auto insist = [path, callback = std::move(callback)](SceneObject* copy) {
    if (!copy) throw IOException("ResourcesManagerExt: InstantiatePrefabAsync: no file " + path.Text());
    callback(copy);
  };
  return TryInstantiateTemplateAsync(path, parent, Callback<SceneObject*>::OfValues(std::move(insist)), cache, priority);
}

void IResourcesManager::TryInstantiateTemplateA(const AssetPath& path, SceneObject* parent, Callback<SceneObject*> callback, bool async,
                                                bool cache, Priority priority) {
  // The request is dropped, so the caller can't get at it. Without async the callback runs before
  // this returns.
  if (async) TryInstantiateTemplateAsync(path, parent, std::move(callback), cache, priority);
  else callback(TryInstantiateTemplate(path, parent, cache));
}

// Only reports; the caller goes on.
void IResourcesManager::ReportMissingComponent(const std::string& component, const std::string& path) {
  Report::Error(fmt::format("ResourcesManagerExt: InstantiatePrefabByComponent: missing component: {} prefab: {}", component, path));
}
