#pragma once
#include <optional>
#include <string>

#include "game/base/Direction.h"

// A stage of what is being built, out of all its stages.
struct BuildStepNumber {
  int CurrentBuildStep = 0;
  int TotalBuildSteps = 0;

  bool operator==(const BuildStepNumber&) const = default;
};

// The names of an entity's pictures and animations, which all grow from the name of its model. Not every side and stage has
// been drawn, so the searches end at the nearest one that exists.
class ResMapping {
 public:
  static std::string MakePath(const std::string& model, std::optional<int> step, Direction dir);
  static std::string GetStepString(std::optional<int> step) { return step.value_or(0) > 0 ? "_frame" + std::to_string(*step) : ""; }

  // What follows the model in the name of a picture. What faces south-west may show its south-east side, and a stage an
  // earlier one.
  static std::string GetBuildingStepDirection(const std::string& model, std::optional<int> step, Direction dir);

  static std::string MakeAnimPath(const std::string& model, std::optional<int> step, Direction dir);
  static std::string GetAnimationDirection(const std::string& name, Direction dir);
  struct AnimationStep {
    std::string step, direction;
    bool operator==(const AnimationStep&) const = default;
  };
  static AnimationStep GetAnimationStepDirection(const std::string& model, std::optional<int> step, Direction dir);
};
