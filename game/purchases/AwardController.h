#pragma once
#include <vector>

#include "engine/base/Vectors.h"
#include "game/rules/Resource.h"

// The one way to pay out awards.
class AwardController {
 public:
  static void GiveBuildingAwards(const std::vector<Resource>& awards, int sceneId, bool friendly);
  static void GiveAwards(const std::vector<Resource>& awards, Vector2 mapPixels);
  static void ShowStickers(const std::vector<int>& stickers);
};
