#pragma once
#include <string>

// What is drawn for some entities and footprints only.
struct ViewHelper {
  // Dust, fireworks and workers play only under these names.
  static bool ExistStandartBuildAnim(const std::string& name);
  static bool CheckColliderOnly(int entityId, std::optional<int> step);  // an animation shows all of it
  static bool CheckWaitForAnimations(int entityId);                      // it appears together with its animation
};
