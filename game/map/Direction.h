#pragma once
#include <string_view>

// Which way an entity on the map faces.
enum class Direction { none, sw, se, ne, nw };

struct DirectionExt {
  // As the server and the layouts name it. What faces nowhere counts as "se".
  static constexpr std::string_view ToStr(Direction direction) {
    constexpr std::string_view names[] = {"se", "sw", "se", "ne", "nw"};
    return names[int(direction)];
  }
};
