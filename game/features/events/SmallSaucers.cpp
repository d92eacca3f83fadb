#include "game/features/events/SmallSaucers.h"

#include "engine/base/Chance.h"
#include "engine/base/Clock.h"
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"

namespace {

constexpr int allDirections = 15;
constexpr double betweenJumps = 5;  // seconds
constexpr float jumpChance = 0.05f;
constexpr size_t trailLength = 10;
constexpr double trailStep = 0.06;  // seconds

// How much it likes a turn: none, ahead, right, back, left.
constexpr int weights[] = {-1, 4, 3, 1, 3};

}  // namespace

UnitTask PathMapAIUfoCar::Decide(UnitTask stop) {
  if (Chance::Between(0.f, 1.f) < jumpChance && FrameTime::Now() > lastRespawnTime + betweenJumps) return Jump();
  int unlocked = 0;
  for (int direction = 0; direction < 4; ++direction) {
    if (map.GetReservation(position + DeltaPos[direction]) == 0) unlocked |= 1 << direction;
  }
  int turn = ChooseTurn(unlocked);
  if (turn == NOWHERE_TO_GO) turn = ChooseTurn(allDirections);
  return turn == NOWHERE_TO_GO ? Jump() : PerformManuever(ManueverOf(turn), std::move(stop));
}

// A road has precedence, unless it leads back or around.
int PathMapAIUfoCar::ChooseTurn(int unlocked) {
  int possible = 0;
  for (int turn = 0; turn < 4; ++turn) {
    if (IsPassable(ManueverOf(turn))) possible |= 1 << ((moveDirection + turn) & 3);
  }
  int onRoad = GetTurnDirection(possible & unlocked & map.Allowed(position, PathMap::Car));
  int anywhere = GetTurnDirection(possible & unlocked & map.Allowed(position, PathMap::Passability));
  int gain = weights[anywhere + 1] - weights[onRoad + 1];
  return gain > 1 || (gain == 1 && Chance::Between(0.f, 1.f) > 0.5f) ? anywhere : onRoad;
}

UnitTask PathMapAIUfoCar::Jump() {
  lastRespawnTime = FrameTime::Now();
  return Respawn();
}

// Whoever comes or goes does so with sparks.
void UfoCarBehaviour::SetAlpha(float to) {
  UnitBehaviourBase3D::SetAlpha(to);
  bool begins = (alpha == 1 && to < 1) || (alpha == 0 && to > 0);
  alpha = to;
  sparks->SetColor(Color::White);
  if (begins) sparks->Play();
  glow->SetColor(Color::White.WithAlpha(to < 1 ? std::min(to * 2, 1.f) : 0));
  trail->SetColor(trail->GetColor().WithAlpha(to > 0.1f ? to * 0.45f : 0));
}

void UfoCarBehaviour::CellChanged(Vector2i cell, int moveDirection) {
  UnitBehaviourBase3D::CellChanged(cell, moveDirection);
  if (AI() && AI()->prevPosition != AI()->position && alpha == 0) places.clear();  // it has jumped
}

void UfoCarBehaviour::OnUpdate() {
  UnitBehaviourBase3D::OnUpdate();
  DrawTrail();
}

void UfoCarBehaviour::DrawTrail() {
  if (FrameTime::Now() >= nextPlace) {
    nextPlace = FrameTime::Now() + trailStep;
    places.emplace_front(Object().transform.Position());
    if (places.size() > trailLength) places.pop_back();
  }
  Vector2 here(Object().transform.Position()), side(Object().transform.LocalScale());
  std::vector<Vector2> points;
  for (auto& place : places) points.push_back((place - here) / side);
  trail->SetPoints(std::move(points));
}

// It is round, so it needs no turn to fly the other way. On the spot it turns while it waits; from the side that is a change of its lights.
void UfoCarBehaviour::Show(float) {
  if (AI()->curSpeed > 0) Object().transform.SetLocalScale(1);
  else ShowIdle();
}

void UfoCarBehaviour::ShowIdle() {
  constexpr double turnsPerSecond = 2;
  bool isTurned = int64_t(FrameTime::Now() * turnsPerSecond) % 2;
  Object().transform.SetLocalScale({isTurned ? -1 : 1, 1, 1});
}

static const AtStart component([] { ComponentClass::Register<UfoCarBehaviour>("UfoCarBehaviour"); });
