#pragma once
#include "game/city/views/EntityRenderer.h"
#include "game/city/views/EntityTweens.h"

// What happens around a building site: people at work, dust when a step is done, and fireworks at the end. Each footprint
// has its own, or none.
struct BuildProcessHelper {
  static bool NeedBoomAnim(const Entity& entity);
  static std::string GetName(std::string_view kind, const Entity& entity, std::optional<int> step = {});

  static void MakeStepAnim(EntityRenderer& renderer, EntityTweens& tweens, Callback<> onComplete = {});
  static void MakeFinishAnim(EntityRenderer& renderer, EntityTweens& tweens);
  static void MakeWorkersAnim(EntityRenderer& renderer, int step);  // until the layer is cleared
};
