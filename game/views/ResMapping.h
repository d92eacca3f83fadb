#pragma once
#include <optional>
#include <string>

#include "game/map/Direction.h"

// The names of the pictures of an entity, by its model, the way it faces and its stage.
class ResMapping {
 public:
  static std::string MakePath(const std::string& model, std::optional<int> step, Direction dir);
  static std::string GetStepString(std::optional<int> step) { return step.value_or(0) > 0 ? "_frame" + std::to_string(*step) : ""; }

  // What follows the model in the name of the nearest picture that exists: what faces south-west may show its south-east side, and a
  // stage may show an earlier one.
  static std::string GetBuildingStepDirection(const std::string& model, std::optional<int> step, Direction dir);
};
