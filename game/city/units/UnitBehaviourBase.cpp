#include "game/city/units/UnitBehaviourBase.h"

#include "engine/base/Clock.h"
#include "engine/base/Retire.h"
#include "engine/input/Collider.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapSortingData.h"
#include "game/city/map/MapUtils.h"
#include "game/city/units/PathMapAICar.h"
#include "game/city/units/PathMapAIPedestrian.h"
#include "game/city/units/UnitsManager.h"
#include "game/rules/records/DbLocations.h"

void UnitBehaviourBase::ReadFrames(const std::vector<std::string>& names, Frames& frames) {
  for (auto& name : names) frames.emplace_back(name);
}

void UnitBehaviourBase::OnCreate() {
  spriteRenderer = Object().Find<SpriteRenderer>();
  ai = CreateAI(UnitsManager::Instance()->Paths());
  ai->Init(*this);
  inputHandler = std::make_unique<UnitInputHandler>(*this);
  Vector2 size = spriteRenderer->GetSprite() ? spriteRenderer->GetSprite()->size : Vector2(32);
  float half = size.x / 2;
  Object().Add<PolygonCollider>().SetPaths({{{-half, -8}, {-half, size.y}, {half, size.y}, {half, -8}}});
}

void UnitBehaviourBase::OnUpdate() {
  if (ai) ai->Update(float(FrameTime::Delta()));
  if (ai) SetPosAndSort();
}

void UnitBehaviourBase::SetPosAndSort() {
  auto [place, progress] = ai->GetPrecisePosition();
  int order = MapSortingData::GetSimpleSortingOrder(place);
  if (order != spriteRenderer->Order()) spriteRenderer->SetSortingOrder(order);
  Object().transform.SetLocalPosition(MapUtils::MakePixelsFromFloatIsometric(place));
  if (!currentAnim || currentAnim->empty()) return;
  int count = int(currentAnim->size());
  spriteRenderer->SetSprite((*currentAnim)[size_t(std::clamp(int(progress * float(count)), 0, count - 1))]);
}

void UnitBehaviourBase::SetCurrentAnim(const Frames& frames, bool isMirrored) {
  currentAnim = &frames;
  spriteRenderer->SetFlip(isMirrored);
}

void UnitBehaviourBase::CellChanged(Vector2i cell, int) {
  auto& map = *MapController::Instance()->Map;
  spriteRenderer->SetSortingLayer(MapSortingData::GetOrder(map.Grid.VisualToLogic(cell), map.CurrentLocation->id));
}

void UnitBehaviourBase::SpeedUp() {
  if (ai) ai->StartCustomBehaviour(ai->MoveFasterFor(10, 3));
}

void UnitBehaviourBase::Despawn() {
  if (!ai) return;
  ai->Leave();
  Retire(std::move(ai));  // it may be what asks for this
  Object().Destroy();
}

void UnitBehaviourBase::OnDestroy() {
  OnDestroyed.Raise(this);
  ai.reset();
}

std::unique_ptr<PathMapAI> CarBehaviour::CreateAI(std::shared_ptr<PathMap> paths) {
  ReadFrames(rotationAnim, turned);
  SetCurrentAnim(turned, false);
  return std::make_unique<PathMapAICar>(std::move(paths));
}

std::unique_ptr<PathMapAI> PedestrianBehaviour::CreateAI(std::shared_ptr<PathMap> paths) {
  ReadFrames(walk.north, north);
  ReadFrames(walk.south, south);
  auto mind = std::make_unique<PathMapAIPedestrian>(std::move(paths));
  mind->allowCrossingRoad = allowCrossingRoad;
  mind->allowEnteringBuildings = allowEnteringBuildings;
  mind->allowOffRoadMovement = allowOffRoadMovement;
  return mind;
}

// Down the screen we see its face, up its back. Both are drawn for one side.
void PedestrianBehaviour::CellChanged(Vector2i cell, int moveDirection) {
  UnitBehaviourBase::CellChanged(cell, moveDirection);
  SetCurrentAnim(moveDirection < 2 ? south : north, moveDirection % 2 == 0);
}
