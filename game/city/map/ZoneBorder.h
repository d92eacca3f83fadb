#pragma once
#include <unordered_set>

#include "engine/scene/SceneObject.h"
#include "game/base/Vector2i.h"

using Cells = std::unordered_set<Vector2i>;

// The outline of an area of the map: a piece along each side of a cell beyond which the area ends.
struct ZoneBorder {
  static void Draw(const Cells& area, const char* pieceTemplate, SceneObject& parent);
};
