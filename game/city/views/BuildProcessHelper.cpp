/*
 * Clips for dust, fireworks and workers are started on the layers of a building's renderer. Each
 * of the three makers builds a clip name from the footprint and plays nothing if the entity
 * doesn't qualify or no such clip exists. Dust and fireworks replace what their layer held and
 * play once, after the tweens have been told of the step.
 */
#include "game/city/views/BuildProcessHelper.h"

#include "engine/base/Waits.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapUtils.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/ViewHelper.h"

using enum AnimationLayer;

namespace {

void PlayOnce(EntityRenderer& renderer, const std::string& name, AnimationLayer layer, Callback<Ref<AnimationRenderer>> onLoad = {},
              Callback<> onComplete = {}) {
  renderer.DestroyAnim(layer);
  renderer.MakeAnim({.model = name, .layer = layer, .simpleModel = true, .once = true}, std::move(onLoad), std::move(onComplete));
}

// The call comes a frame later, so that it never runs inside the function that was asked for the
// animation.
Routine CallInNextFrame(Callback<> call) {
  co_await NextFrame();
  call();
}

}  // namespace

bool BuildProcessHelper::NeedBoomAnim(const Entity& entity) { return entity.Data->buildingData && !entity.Data->buildingData->isMapObject; }

// Steps count from 0 but clips from 1, and only oblong footprints name a side. A tall house of 3
// by 2 facing south-west, with "workfolk" and step 0, gives
// "building_workfolk_3_2_anim_tall_01_sw_x2".
std::string BuildProcessHelper::GetName(std::string_view kind, const Entity& entity, std::optional<int> step) {
  Vector2i size = entity.Data->mapData.size;
  std::string name = fmt::format("building_{}_{}_{}_anim", kind, size.x, size.y);
  if (entity.Data->viewData.buildingViewType == BuildingViewType::tall) name += "_tall";
  if (step) name += fmt::format("_{:02}", *step + 1);
  if (size.x != size.y) name += DirectionExt::To_Str(entity.Direction());
  return name + "_x2";
}

void BuildProcessHelper::MakeStepAnim(EntityRenderer& renderer, EntityTweens& tweens, Callback<> onComplete) {
  auto& entity = renderer.Entity;
  std::string name = GetName("dust", entity);
  if (!NeedBoomAnim(entity) || !ViewHelper::ExistStandartBuildAnim(name)) {
    entity.EntityBehaviour->Start(CallInNextFrame(std::move(onComplete)));  // whoever waits for the dust goes on
    return;
  }
  tweens.NextBuildStep();
  PlayOnce(renderer, name, Building_Dust, {}, std::move(onComplete));
}

void BuildProcessHelper::MakeFinishAnim(EntityRenderer& renderer, EntityTweens& tweens) {
  std::string name = GetName("firework", renderer.Entity);
  if (!NeedBoomAnim(renderer.Entity) || !ViewHelper::ExistStandartBuildAnim(name)) return;
  tweens.NextBuildStep();
  PlayOnce(renderer, name, Building_FireWork);

  // A glow behind the house, as wide as its ground.
  auto place = [&renderer](const Ref<AnimationRenderer>& glow) {
    if (!glow) return;
    Vector2i size = renderer.Entity.Data->mapData.size;
    // The glow is drawn for 3 by 3 cells, which gives a scale of 1; 4 by 4 gives 1.33. The halving
    // below is in whole numbers, so 3 by 2 counts as 2, which is even, and is shifted like 4 by 4.
    float scale = float(size.x + size.y) * 0.5f / 3;
    bool isEven = (size.x + size.y) / 2 % 2 == 0;
    Transform& transform = glow->Animation()->Place();
    transform.SetLocalScale(scale);
    transform.SetLocalPosition(Vector2(0, isEven ? MapUtils::TileHalfSizeY * 0.5f * scale : 0));
  };
  PlayOnce(renderer, "finishBack_se_x2", UnderBase, Callback<Ref<AnimationRenderer>>(&renderer, place));
}

void BuildProcessHelper::MakeWorkersAnim(EntityRenderer& renderer, int step) {
  std::string name = GetName("workfolk", renderer.Entity, step);
  if (!NeedBoomAnim(renderer.Entity) || !ViewHelper::ExistStandartBuildAnim(name)) return;
  renderer.MakeAnim({.model = name, .layer = Building_FireFolk, .simpleModel = true, .waitForLoad = true});
}
