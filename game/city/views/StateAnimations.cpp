/*
 * Turns an entity's state into animations on the renderer's layers. Start handles the building's
 * own movement, its work and its builders, and tells whether the picture itself moves;
 * ShowEmergency handles fire, firemen and the tractor. Layers are replaced or cleared one by one,
 * so whatever a branch doesn't touch goes on playing from the state before.
 */
#include "game/city/views/StateAnimations.h"

#include "game/base/Logger.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/states/ResolvingDisasterState.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/views/BuildProcessHelper.h"
#include "game/city/views/BuildProcessRenderer.h"
#include "game/rules/records/DbSkins.h"

using enum AnimationLayer;

namespace {

// A skin decides alone: if it has no animation, that of the entity's data is not used instead.
std::string OwnAnimation(const Entity& entity) {
  return entity.SkinData() ? entity.SkinData()->AnimationModel() : entity.Data->viewData.animationModel.value_or("");
}

// An empty model clears the layer, and `onLoad` is not passed on.
bool Play(EntityRenderer& renderer, AnimationLayer layer, const std::string& model, const StateAnimations::Loaded& onLoad,
          std::optional<BuildStepNumber> step = {}) {
  if (model.empty()) renderer.DestroyAnim(layer);
  else renderer.MakeAnim({.model = model, .layer = layer, .step = step}, onLoad);
  return !model.empty();
}

// A site whose picture already is that of the building has no room for them.
bool HasRoomForWorkers(const EntityRenderer& renderer) { return dynamic_cast<const BuildProcessRenderer*>(&renderer); }

bool StartStep(EntityRenderer& renderer, const BuildingEntity& site, const StateAnimations::Loaded& onLoad) {
  // The stage shown is the one being worked on, and the finished building counts as one more. With
  // 3 steps and number 1 that is stage 2 of 4; at number 3 nothing is left to play.
  int steps = int(site.BuildingSteps().size()), next = site.CurrentBuildStepNumber() + 1;
  if (next > steps) return false;
  return Play(renderer, WorkAnim, site.Data->viewData.stepAnimationModel.value_or(""), onLoad, BuildStepNumber{next, steps + 1});
}

void PlayAtCorner(EntityRenderer& renderer, const std::string& model, AnimationLayer layer) {
  auto place = [&renderer](const Ref<AnimationRenderer>& animation) {
    if (!animation) return Logger::LogError("EntityView:810 anim was null!");
    // Whole-number half: a depth of 3 gives 1, so the place is cell (-1, 1), just outside the
    // edge. It can only be set once the animation has loaded.
    float middle = float(renderer.Entity.Data->mapData.size.y / 2);
    animation->Animation()->Place().SetLocalPosition(MapUtils::MakePixelsFromFloatIsometric({-1, middle}));
  };
  renderer.MakeAnim({.model = model, .layer = layer, .simpleModel = true}, StateAnimations::Loaded(&renderer, place));
}

}  // namespace

bool StateAnimations::Start(EntityRenderer& renderer, EntityState* state, const Loaded& onLoad) {
  auto& entity = renderer.Entity;
  auto* building = dynamic_cast<BuildingEntity*>(&entity);
  bool isBuilding = state && state->StateType() == EntityStateType::Building;
  if (isBuilding) renderer.DestroyAnim(BaseAnim);  // in hand it looked as it will be, and moved
  if (building && !building->IsBuildingFinished() && state && state->HasWorkers() && HasRoomForWorkers(renderer)) {
    BuildProcessHelper::MakeWorkersAnim(renderer, building->CurrentBuildStepNumber());
    return false;
  }
  // Returns before anything is cleared, so base, work and smoke stay as they were.
  if (state && (state->StateType() == EntityStateType::Preparing || state->StateType() == EntityStateType::Disastering)) return false;
  renderer.DestroyAnim(Building_FireFolk);
  if (isBuilding) return building && StartStep(renderer, *building, onLoad);

  // What stands still may be one picture for both, so that it ends first and begins last.
  std::string work = state ? state->WorkAnimation(entity) : "";
  if (work.empty()) renderer.DestroyAnim(WorkAnim);
  bool moves = Play(renderer, BaseAnim, OwnAnimation(entity), onLoad);
  // Work is played first in the expression, since `moves ||` in front would skip it whenever the
  // base moves. `onLoad` goes to both layers.
  return (!work.empty() && Play(renderer, WorkAnim, work, onLoad)) || moves;
}

void StateAnimations::ShowEmergency(EntityRenderer& renderer, EntityState* state) {
  if (!state) return;
  if (state->StateType() == EntityStateType::Disastering) {
    PlayAtCorner(renderer, "brm_animations_043_fire_icon_simple_anim_se_x2", FireMan);
    PlayAtCorner(renderer, "FIRE_x2", Fire);
  } else if (auto* resolving = dynamic_cast<ResolvingDisasterState*>(state)) {
    // Only the fireman is replaced here; a fire lit by the disaster burns on until a state reaches
    // the last branch.
    PlayAtCorner(renderer, resolving->FireManModel(), FireMan);
  } else if (auto* preparing = dynamic_cast<PreparingState*>(state)) {
    bool isCleared = preparing->PreparingType() == PreparingType::Demolishing && !MapController::Instance()->Map->IsExpedition();
    if (isCleared) renderer.MakeAnim({.model = "brm_animations_tractor", .layer = BaseAnim, .simpleModel = true});
  } else {
    renderer.DestroyAnim(Fire);
    renderer.DestroyAnim(FireMan);
  }
}
