/*
 * Builds picture names and, for a building step, looks for the nearest picture that exists.
 */
#include "game/views/ResMapping.h"

#include "game/assets/ResourcesManager.h"

std::string ResMapping::MakePath(const std::string& model, std::optional<int> step, Direction dir) {
  return model + "_" + std::string(NameOf(dir)) + GetStepString(step) + "_pref";
}

// For sw at step 2 it tries sw, then se, at step 2, at step 1 and without a step. If none exists,
// it returns sw without a step.
std::string ResMapping::GetBuildingStepDirection(const std::string& model, std::optional<int> step, Direction dir) {
  if (dir == Direction::none) return GetStepString(step);
  auto exists = [&](Direction facing) { return ResourcesManager::Instance()->IsAssetExist(MakePath(model, step, facing)); };
  Direction facing = dir;
  while (!exists(facing)) {
    if (facing == Direction::sw) {
      facing = Direction::se;
      continue;
    }
    facing = dir;
    if (step.value_or(0) < 1) break;
    --*step;
  }
  return "_" + std::string(DirectionExt::ToStr(facing)) + GetStepString(step);
}
