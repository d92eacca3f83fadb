/*
 * Moves three kinds of scenery frame by frame. Each component works on its own object and shares
 * nothing with the others.
 */
#include "game/city/map/SceneryLife.h"

#include "engine/base/Chance.h"
#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "game/city/map/MapSortingData.h"
#include "game/city/map/MapUtils.h"

// A random phase keeps several of them from swaying in step.
void BouyAnimation::OnCreate() { randomTimeOffset = Chance::Between(0.f, 10.f); }

void BouyAnimation::OnUpdate() {
  float time = float(FrameTime::Now()) + randomTimeOffset;
  Place().SetLocalAngle(5 * std::sin(time));
  Place().SetLocalPosition(Place().LocalPosition() + Vector3(0, 0.1f * std::sin(3 * time), 0));
}

void ValleySignAnim::OnUpdate() {
  constexpr float time = 10;
  constexpr Vector3 scaleXUpper{1, 1, 1}, scaleXLower{0.75f, 1, 1};
  // Rises from 0 to 1 in ten seconds, slowly at first. It is the share of the remaining gap that
  // this frame closes, since the mix starts from the current scale.
  float part = 1 - std::cos(timer / time * float(M_PI) / 2);
  timer += FrameTime::Delta();
  auto& target = dir ? scaleXUpper : scaleXLower;
  Place().SetLocalScale(glm::mix(Place().LocalScale(), target, part));
  // The mix may never hit the target exactly, so 0.01 is near enough to turn round.
  if (std::abs(Place().LocalScale().x - target.x) > 0.01f) return;
  timer = 0;
  dir = !dir;
}

void AnimalSort::OnLateUpdate() {
  Vector2i cell = MapUtils::MakeIsometricFromPixels(Vector2(Place().Position()));
  Object().Find<Renderer>()->SetSorting(SortingLayerName, MapSortingData::GetSimpleSortingOrder(cell.ToVector2()));
}
