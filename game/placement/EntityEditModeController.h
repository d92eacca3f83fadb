#pragma once
#include "game/entities/EntityData.h"

// Arranging the city.
class EntityEditModeController {
 public:
  // Who becomes transparent then. Roads, obstacles and what lies flat are seen anyway.
  static bool RequirementsMet(const EntityData& data) {
    return !data.isNoTransparent && (data.type == EntityType::Building || data.decorData->type == DecorType::Decor);
  }
};
