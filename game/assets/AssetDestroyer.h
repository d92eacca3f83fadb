#pragma once
#include "engine/base/Routine.h"

// Gives back the memory of assets that nobody uses any more.
struct AssetDestroyer {
  static void UnloadUnusedAssets();  // beside the game
  static Routine UnloadUnusedAssetsRoutine();
};
