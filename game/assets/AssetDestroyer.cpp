/*
 * Releases unused assets in two passes spread over several frames. Both entry points share the
 * flag `unloading`, which keeps runs from overlapping.
 */
#include "game/assets/AssetDestroyer.h"

#include "engine/base/Waits.h"
#include "engine/draw/PixelStore.h"
#include "engine/scene/Template.h"
#include "game/assets/BuiltInResources.h"
#include "game/assets/BundleManager.h"
#include "game/assets/ResourcesCache.h"
#include "game/base/SimpleLogProfiler.h"

namespace {

void Unload() {
  Templates::ReleaseUnused();
  BundleManager::Instance().UnloadUnusedAssets();
  BuiltInResources::UnloadUnusedAssets();
  ResourcesCache::Instance().ForgetUnloaded();
}

}  // namespace

void AssetDestroyer::UnloadUnusedAssets() {
  static auto& host = *new RoutineHost;  // no scene takes it along
  if (!unloading) host.Start(UnloadUnusedAssetsRoutine());
}

Routine AssetDestroyer::UnloadUnusedAssetsRoutine() {
  // A second caller ends at once and does not wait for the run in progress.
  if (std::exchange(unloading, true)) co_return;
  struct OnEnd {
    // Resets the flag even if the routine is destroyed while it waits; being declared after the
    // check, it leaves another run's flag alone.
    ~OnEnd() { unloading = false; }
  } onEnd;
  co_await EndOfFrame();
  co_await EndOfFrame();

  SimpleLogProfiler profiler("AssetDestroyer: UnloadUnusedAssets: process");
  Unload();
  co_await Seconds(1);  // what fades away now goes with the second pass
  Unload();
  PixelStore::Clear();
}
