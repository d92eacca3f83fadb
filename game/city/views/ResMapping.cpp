/*
 * Builds asset names and, where a side or stage has no asset, walks back to one that has. Pictures
 * and animations share the search but differ in naming and in the stage where it ends. Only the
 * picture results are remembered, under the full name that was asked for.
 */
#include "game/city/views/ResMapping.h"

#include <unordered_map>

#include "game/assets/ResourcesManager.h"

namespace {

struct Found {
  std::optional<int> step;
  Direction direction;
};

// The wanted side of a stage, then for south-west its mirror side, then the same for the stage before, down to `first`.
template <class Path>
Found Search(std::optional<int> step, Direction dir, int first, Path makePath) {
  auto& resources = *ResourcesManager::Instance();
  while (true) {
    if (resources.IsAssetExist(makePath(step, dir))) return {step, dir};
    if (dir == Direction::sw && resources.IsAssetExist(makePath(step, Direction::se))) return {step, Direction::se};
    // Nothing was found: the last stage tried is returned with the wanted side, so the name may
    // lead to no asset. Stage 2 facing sw with `first` 0 tries 2 sw, 2 se, 1 sw, 1 se, 0 sw, 0 se,
    // and then gives 0 sw.
    if (!step || *step <= first) return {step, dir};
    --*step;
  }
}

// A city has many houses of a kind. What has been found holds as long as the list of assets.
std::string& FoundBefore(const std::string& name) {
  static std::unordered_map<std::string, std::string> known;
  static Ref<ResourcesManager> session;
  auto& now = *ResourcesManager::Instance();
  if (session != &now) known.clear();
  session = &now;
  return known[name];
}

}  // namespace

std::string ResMapping::MakePath(const std::string& model, std::optional<int> step, Direction dir) {
  return model + "_" + std::string(NameOf(dir)) + GetStepString(step) + "_pref";
}

std::string ResMapping::GetBuildingStepDirection(const std::string& model, std::optional<int> step, Direction dir) {
  if (dir == Direction::none) return GetStepString(step);
  // Empty means not searched yet. A result can't be mistaken for that, as it begins with an
  // underscore.
  std::string& known = FoundBefore(MakePath(model, step, dir));
  if (!known.empty()) return known;
  auto found = Search(step, dir, 0, [&](auto step, auto dir) { return MakePath(model, step, dir); });
  return known = "_" + std::string(DirectionExt::ToStr(found.direction)) + GetStepString(found.step);
}

std::string ResMapping::MakeAnimPath(const std::string& model, std::optional<int> step, Direction dir) {
  return model + (step ? "_" + std::to_string(*step) : "") + std::string(DirectionExt::To_Str(dir)) + "_tex";
}

std::string ResMapping::GetAnimationDirection(const std::string& name, Direction dir) {
  // South-east is the fallback, so it is taken as drawn without a look at the assets.
  bool isDrawn = dir == Direction::se || ResourcesManager::Instance()->IsAssetExist(MakeAnimPath(name, {}, dir));
  return std::string(DirectionExt::To_Str(isDrawn ? dir : Direction::se));
}

// Ends at stage 1, not 0 as for pictures. Without a stage, `step` is a lone underscore.
ResMapping::AnimationStep ResMapping::GetAnimationStepDirection(const std::string& model, std::optional<int> step, Direction dir) {
  auto found = Search(step, dir, 1, [&](auto step, auto dir) { return MakeAnimPath(model, step, dir); });
  return {"_" + (found.step ? std::to_string(*found.step) : ""), std::string(DirectionExt::To_Str(found.direction))};
}
