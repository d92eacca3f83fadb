#pragma once
#include <optional>
#include <vector>

#include "engine/base/Json.h"
#include "game/rules/Resource.h"

// The awards that an answer brings.
struct Awards {
  static std::vector<Resource> Read(const Json::Object& answer);  // a missing list is reported and counts as empty
  static std::optional<std::vector<Resource>> ReadOptional(const Json::Object& answer);
};
