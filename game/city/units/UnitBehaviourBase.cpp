/*
 * Draws a unit where its mind, a PathMapAI, says it is. OnCreate gathers the renderers, has the
 * subclass read its frames and build the mind, and then initialises that mind. On a frame while
 * the unit is enabled, the mind is updated first, and its precise place then gives position,
 * sorting order and the progress handed to Show. CellChanged sets the sorting layer and, in
 * subclasses, which side is seen. Despawn takes the mind away before the object is destroyed, so
 * later calls have to allow for none.
 */
#include "game/city/units/UnitBehaviourBase.h"

#include "engine/animate/AnimationStates.h"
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

namespace {

// The picture is looked up once for all who share the frame, and a frame of an animation lasts for several of the game.
void ShowFrame(SpriteRenderer& renderer, const SpriteHandle& frame) {
  frame.Get();
  if (renderer.GetSprite() != frame) renderer.SetSprite(frame);
}

}  // namespace

void UnitBehaviourBase::OnCreate() {
  for (auto* renderer : Object().FindAllInChildren<Renderer>()) renderers.emplace_back(renderer);
  ai = CreateAI(UnitsManager::Instance()->Paths());
  ai->Init(*this);
  inputHandler = std::make_unique<UnitInputHandler>(*this);
  Rect body = renderers.front()->Bounds();
  // Small pictures still get a body of 32 by 32 to touch: one of 20 by 50 spans -16 to 16 across
  // and -8 to 50 upward.
  float half = std::max(body.width, 32.f) / 2, height = std::max(body.height, 32.f);
  Object().Add<PolygonCollider>().SetPaths({{{-half, -8}, {-half, height}, {half, height}, {half, -8}}});
}

void UnitBehaviourBase::OnUpdate() {
  if (!isEnabled) return ShowIdle();
  if (ai) ai->Update(float(FrameTime::Delta()));
  // Asked again because the update may end in Despawn, which moves the mind out.
  if (ai) SetPosAndSort();
}

void UnitBehaviourBase::SetPosAndSort() {
  auto [place, progress] = ai->GetPrecisePosition();
  int order = MapSortingData::GetSimpleSortingOrder(place);
  for (auto& renderer : renderers) {
    if (order != renderer->Order()) renderer->SetSortingOrder(order);
  }
  Object().transform.SetLocalPosition(MapUtils::MakePixelsFromFloatIsometric(place));
  Show(progress);
}

void UnitBehaviourBase::CellChanged(Vector2i cell, int) {
  auto& map = *MapController::Instance()->Map;
  // The layer depends only on the cell and location, so it is set here, while the order follows
  // the exact place in SetPosAndSort.
  auto layer = MapSortingData::GetOrder(map.Grid.VisualToLogic(cell), map.CurrentLocation->id);
  for (auto& renderer : renderers) renderer->SetSortingLayer(layer);
}

void UnitBehaviourBase::SetAlpha(float alpha) {
  for (auto& renderer : renderers) renderer->SetColor(Color::White.WithAlpha(alpha));
}

void UnitBehaviourBase::SpeedUp() {
  if (ai) ai->StartCustomBehaviour(ai->MoveFasterFor(10, 3));
}

void UnitBehaviourBase::Despawn() {
  // A second call finds no mind and does nothing.
  if (!ai) return;
  ai->Leave();
  Retire(std::move(ai));  // it may be what asks for this
  Object().Destroy();
}

void UnitBehaviourBase::OnDestroy() {
  // Listeners hear of it before the mind is reset, so after a destruction without Despawn they can
  // still ask for it.
  OnDestroyed.Raise(this);
  ai.reset();
}

void UnitBehaviourBase2D::ReadFrames(const std::vector<std::string>& names, Frames& frames) {
  for (auto& name : names) frames.emplace_back(name);
}

void UnitBehaviourBase2D::SetCurrentAnim(const Frames& frames, bool isMirrored) {
  // Only the address is kept, so the frames must live as long as the unit shows them; the callers
  // pass their own members.
  currentAnim = &frames;
  Object().Find<SpriteRenderer>()->SetFlip(isMirrored);
}

void UnitBehaviourBase2D::Show(float progress) {
  if (!currentAnim || currentAnim->empty()) return;
  int count = int(currentAnim->size());
  // With 8 frames a progress of 0.5 shows frame 4. A progress of 1 would give 8, which the clamp
  // turns into 7.
  ShowFrame(*Object().Find<SpriteRenderer>(), (*currentAnim)[size_t(std::clamp(int(progress * float(count)), 0, count - 1))]);
}

AnimationStates* UnitBehaviourBase3D::UnitAnimator() const { return Object().Find<AnimationStates>(); }

void UnitBehaviourBase3D::CellChanged(Vector2i cell, int moveDirection) {
  UnitBehaviourBase::CellChanged(cell, moveDirection);
  // Takes the shorter way round: from heading 3 to direction 0 the remainder is 1, so 4 is wanted
  // and not 0. Headings may therefore leave the range 0 to 3.
  wantedHeading = heading ? *heading + std::remainder(float(moveDirection) - *heading, 4.f) : float(moveDirection);
  if (!heading) heading = wantedHeading;
}

// Drawn like a walker, for one side. On its way from one heading to the next it looks a little narrower.
void UnitBehaviourBase3D::Show(float) {
  // Until the first CellChanged there is no heading to draw.
  if (!heading) return;
  *heading += (wantedHeading - *heading) * std::min(float(FrameTime::Delta()) * TURN_SPEED, 1.f);
  float nearest = std::round(*heading);
  // The mask brings headings back to 0 to 3, negative ones too: 4 becomes 0 and -1 becomes 3.
  int direction = int(nearest) & 3;
  // Halfway between two directions the difference is 0.5, which leaves three quarters of the
  // width.
  float width = 1 - std::abs(*heading - nearest) / 2;
  Object().transform.SetLocalScale({direction % 2 == 0 ? -width : width, 1, 1});
  if (front) front->SetActive(direction < 2);
  if (back) back->SetActive(direction >= 2);
}

void UnitBehaviourBase3D::AnimationMiddle() {
  // An animation can still call after Despawn has taken the mind.
  if (AI()) AI()->OnAnimationMiddle();
}

void UnitBehaviourBase3D::AnimationComplete() {
  if (AI()) AI()->OnAnimationComplete();
}

void UnitBehaviourBase3D::Interrupt() {
  if (UnitAnimator()->IsInState("Interruptor")) AnimationComplete();
}

std::unique_ptr<PathMapAI> CarBehaviour::CreateAI(std::shared_ptr<PathMap> paths) {
  // The frames go once around, so for a car the progress picks a picture of the turn.
  ReadFrames(rotationAnim, turned);
  SetCurrentAnim(turned, false);
  return std::make_unique<PathMapAICar>(std::move(paths));
}

std::unique_ptr<PathMapAI> PedestrianBehaviour::CreateAI(std::shared_ptr<PathMap> paths) {
  ReadFrames(walk.north, north);
  ReadFrames(walk.south, south);
  ReadFrames(walk.idle, idle);
  auto mind = std::make_unique<PathMapAIPedestrian>(std::move(paths));
  // Set before the mind is returned, as OnCreate calls Init on it right afterwards.
  mind->allowCrossingRoad = allowCrossingRoad;
  mind->allowEnteringBuildings = allowEnteringBuildings;
  mind->allowOffRoadMovement = allowOffRoadMovement;
  return mind;
}

// Down the screen we see its face, up its back. Both are drawn for one side.
void PedestrianBehaviour::CellChanged(Vector2i cell, int moveDirection) {
  UnitBehaviourBase2D::CellChanged(cell, moveDirection);
  SetCurrentAnim(moveDirection < 2 ? south : north, moveDirection % 2 == 0);
}

void PedestrianBehaviour::ShowIdle() {
  constexpr double framesPerSecond = 25;
  // The frame comes from the common clock, so units with equally long idle animations move in
  // step. The walking animation stays chosen in currentAnim.
  if (!idle.empty()) ShowFrame(*Object().Find<SpriteRenderer>(), idle[size_t(FrameTime::Now() * framesPerSecond) % idle.size()]);
}
