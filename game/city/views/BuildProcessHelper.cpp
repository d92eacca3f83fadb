#include "game/city/views/BuildProcessHelper.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/MapUtils.h"

using enum AnimationLayer;

namespace {

void PlayOnce(EntityRenderer& renderer, const std::string& name, AnimationLayer layer,
              Callback<Ref<AnimationRenderer>> onLoad = {}, Callback<> onComplete = {}) {
  renderer.DestroyAnim(layer);
  renderer.MakeAnim({.model = name, .layer = layer, .simpleModel = true, .once = true}, std::move(onLoad),
                    std::move(onComplete));
}

}  // namespace

bool BuildProcessHelper::NeedBoomAnim(const Entity& entity) {
  return entity.Data->buildingData && !entity.Data->buildingData->isMapObject;
}

std::string BuildProcessHelper::GetName(std::string_view kind, const Entity& entity, std::optional<int> step) {
  Vector2i size = entity.Data->mapData.size;
  std::string name = fmt::format("building_{}_{}_{}_anim", kind, size.x, size.y);
  if (entity.Data->viewData.buildingViewType == BuildingViewType::tall) name += "_tall";
  if (step) name += fmt::format("_{:02}", *step + 1);
  if (size.x != size.y) name += DirectionExt::To_Str(entity.Direction());
  return name + "_x2";
}

void BuildProcessHelper::MakeStepAnim(EntityRenderer& renderer, EntityTweens& tweens, Callback<> onComplete) {
  if (!NeedBoomAnim(renderer.Entity)) return onComplete();
  tweens.NextBuildStep();
  PlayOnce(renderer, GetName("dust", renderer.Entity), Building_Dust, {}, std::move(onComplete));
}

void BuildProcessHelper::MakeFinishAnim(EntityRenderer& renderer, EntityTweens& tweens) {
  if (!NeedBoomAnim(renderer.Entity)) return;
  tweens.NextBuildStep();
  PlayOnce(renderer, GetName("firework", renderer.Entity), Building_FireWork);

  // A glow behind the house, as wide as its ground.
  auto place = [&renderer](const Ref<AnimationRenderer>& glow) {
    if (!glow) return;
    Vector2i size = renderer.Entity.Data->mapData.size;
    float scale = float(size.x + size.y) * 0.5f / 3;
    bool isEven = (size.x + size.y) / 2 % 2 == 0;
    glow->SetSorting(renderer.SortingLayerName(), renderer.SortingOrder() - 3);
    Transform& transform = glow->Animation()->Place();
    transform.SetLocalScale(scale);
    transform.SetLocalPosition(Vector2(0, isEven ? MapUtils::TileHalfSizeY * 0.5f * scale : 0));
  };
  PlayOnce(renderer, "finishBack_se_x2", UnderBase, Callback<Ref<AnimationRenderer>>(&renderer, place));
}

void BuildProcessHelper::MakeWorkersAnim(EntityRenderer& renderer, int step) {
  if (!NeedBoomAnim(renderer.Entity)) return;
  renderer.MakeAnim({.model = GetName("workfolk", renderer.Entity, step),
                     .layer = Building_FireFolk,
                     .simpleModel = true,
                     .waitForLoad = true});
}
