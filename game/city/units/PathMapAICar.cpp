#include "game/city/units/PathMapAICar.h"

#include "engine/base/Chance.h"
#include "game/city/entities/Entity.h"

namespace {

// Where a car begins on a tile of the road, by its direction.
constexpr Vector2i spawnShift[] = {{-1, 0}, {-1, -1}, {0, -1}, {0, 0}};

constexpr int forward[] = {0, 0}, right[] = {1}, back[] = {0, 3, 3, 0}, left[] = {0, 3, 0};
constexpr std::span<const int> manuevers[] = {forward, right, back, left};

// The pictures of a car turn around once, beginning with +y.
float GetDirectionAnim(int direction) { return float((direction - 1) & 3) * 0.25f; }

}  // namespace

bool PathMapAICar::CarCellLocker::Lock(Vector2i cell) {
  if (!map.TryLockCar(cell)) return false;
  if (before) map.UnlockCar(*before);
  before = std::exchange(last, cell);
  return true;
}

void PathMapAICar::CarCellLocker::Reset() {
  for (auto* held : {&last, &before}) {
    if (*held) map.UnlockCar(**held);
    held->reset();
  }
}

bool PathMapAICar::Spawn(bool) {
  maxSpeed = 1.5f + 0.4f * Chance::Between(0.f, 1.f);
  locker.Reset();
  currentTurn = 0;
  auto& roads = map.CarRoads();
  if (roads.empty()) return false;
  Entity& road = *roads[size_t(Chance::Between(0, int(roads.size()) - 1))];
  int direction = Chance::Between(0, 3);
  SpawnAtPos(road.IsometricData->Position() + spawnShift[direction], direction);
  return true;
}

UnitTask PathMapAICar::Decide(UnitTask stop) {
  int turn = GetTurnDirection(map.Allowed(position, PathMap::Car));
  return turn == NOWHERE_TO_GO ? Respawn() : PerformManuever(ManueverOf(turn), std::move(stop));
}

std::span<const int> PathMapAICar::ManueverOf(int turn) { return manuevers[turn]; }

bool PathMapAICar::IsPassable(std::span<const int> turns) const {
  Vector2i cell = position;
  int direction = moveDirection;
  for (int turn : turns) {
    direction = (direction + turn) & 3;
    if (!(Ways(cell) >> direction & 1)) return false;
    cell = cell + DeltaPos[direction];
  }
  return Ways(cell);
}

UnitTask PathMapAICar::PerformManuever(std::span<const int> turns, UnitTask stop) {
  for (int turn : turns) {
    if (!Ways(position)) co_return;  // the road has gone meanwhile
    currentTurn = turn;
    directionBefore = moveDirection;
    UnitTask move = Move((moveDirection + turn) & 3, &locker, std::exchange(stop, {}));
    co_await std::move(move);
  }
}

// A car drives through the cell that it leaves, from edge to edge. A turn is a quarter of a circle around a corner of that cell.
PathMapAI::Precise PathMapAICar::GetPrecisePosition() const {
  Vector2 here = position.ToVector2();
  if (currentTurn == 0) {
    Vector2 way = DeltaPos[moveDirection].ToVector2();
    return {here + way * (moveProgress - 0.5f) + map.CenterShift(), GetDirectionAnim(moveDirection)};
  }
  int sign = currentTurn == TURN_RIGHT ? 1 : -1;
  Vector2 corner = (DeltaPos[moveDirection] - DeltaPos[directionBefore]).ToVector2() * 0.5f;
  float angle = (float((directionBefore - currentTurn) & 3) + float(sign) * moveProgress) * float(M_PI) / 2;
  float anim = GetDirectionAnim(directionBefore) + float(sign) * 0.25f * moveProgress;
  return {here + corner + 0.5f * Vector2(std::cos(angle), std::sin(angle)) + map.CenterShift(), anim - std::floor(anim)};
}
