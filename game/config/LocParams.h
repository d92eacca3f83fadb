#pragma once
#include <string>

#include "engine/base/Json.h"

// A text key with what fills its places: one plain value for all of them, or an object of named values.
struct LocParams {
  std::string key;
  Json substitutions;
};
