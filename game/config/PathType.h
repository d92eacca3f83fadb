#pragma once
#include <cstdint>

enum class PathType { open, partial, close };

// Those of one cell, a bit for each.
using PathTypes = uint8_t;
constexpr PathTypes BitOf(PathType type) { return PathTypes(1u << int(type)); }
