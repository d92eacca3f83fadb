#include "game/assets/AssetDestroyer.h"

#include "engine/base/Waits.h"
#include "game/shell/StartController.h"

// Assets are counted, so those without users are gone already; what is kept for later use adds its own clearing here.
Routine AssetDestroyer::UnloadUnusedAssetsRoutine() { co_await NextFrame(); }

void AssetDestroyer::UnloadUnusedAssets() {
  if (auto* start = StartController::Instance()) start->Start(UnloadUnusedAssetsRoutine());
}
