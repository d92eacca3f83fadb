#pragma once
#include <optional>
#include <string>

#include "game/base/Vector2i.h"

// The cell where the explorer of an expedition stood last. The server keeps it for the next visit.
struct ExplorerPlace {
  static std::optional<Vector2i> Load(const std::string& location);
  static void Save(const std::string& location, Vector2i cell);
};
