#pragma once
#include <string_view>

#include "engine/base/Describe.h"

// Which way an entity on the map faces.
enum class Direction { none, sw, se, ne, nw };

constexpr auto NamesOf(Direction) {
  using enum Direction;
  return Names<Direction>({{"none", none}, {"sw", sw}, {"se", se}, {"ne", ne}, {"nw", nw}});
}

struct DirectionExt {
  // As the server and the layouts name it. What faces nowhere counts as "se".
  static constexpr std::string_view ToStr(Direction direction) {
    constexpr std::string_view names[] = {"se", "sw", "se", "ne", "nw"};
    return names[int(direction)];
  }
  // At the end of an asset's name.
  static constexpr std::string_view To_Str(Direction direction) {
    constexpr std::string_view names[] = {"none", "_sw", "_se", "_ne", "_nw"};
    return names[int(direction)];
  }
};
