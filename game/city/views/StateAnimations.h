#pragma once
#include "game/city/views/EntityRenderer.h"

class EntityState;

// What moves on an entity while it is in a state: flags and smoke, builders, a fire.
struct StateAnimations {
  using Loaded = Callback<Ref<AnimationRenderer>>;

  // Whether the entity itself moves; `onLoad` gets its animation.
  static bool Start(EntityRenderer& renderer, EntityState* state, const Loaded& onLoad = {});
  static void ShowEmergency(EntityRenderer& renderer, EntityState* state);  // only the player's own city has any
};
