#pragma once
#include "engine/base/Routine.h"

// Gives back the memory of assets that nobody uses any more.
struct AssetDestroyer {
  static void UnloadUnusedAssets();  // beside the game, also while it reloads
  static Routine UnloadUnusedAssetsRoutine();

 private:
  static inline bool unloading = false;
};
