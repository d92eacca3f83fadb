/*
 * Lets a walker wander over paths, across roads and in and out of buildings, or follow a way that
 * a search has found. Decide picks one way from the bits of the current cell and hands it to Move
 * or MoveCrossRoad. A crossing holds both road cells through the locker until its last step is
 * done; Spawn frees them too, in case a respawn cut the crossing short.
 */
#include "game/city/units/PathMapAIPedestrian.h"

#include "engine/base/Chance.h"
#include "game/city/entities/Entity.h"

void PathMapAIPedestrian::PedestrianCellLocker::Begin(Vector2i one, Vector2i other) {
  // The old pair is given back before its cells are overwritten.
  Reset();
  first = one;
  second = other;
}

// Takes the pair, whichever cell is asked for; once locked, it is not counted twice.
bool PathMapAIPedestrian::PedestrianCellLocker::Lock(Vector2i) { return isLocked = isLocked || map.TryLockPedestrian(first, second); }

void PathMapAIPedestrian::PedestrianCellLocker::Reset() {
  if (std::exchange(isLocked, false)) map.UnlockPedestrian(first, second);
}

bool PathMapAIPedestrian::Spawn(bool initial) {
  locker.Reset();
  enterBuildingChance = 0.3f;
  maxSpeed = 0.8f + 0.4f * Chance::Between(0.f, 1.f);
  if (!initial && TrySpawnFromBuilding()) return true;
  auto& roads = map.PedestrianRoads();
  if (roads.empty()) return false;
  SpawnAtPos(roads[size_t(Chance::Between(0, int(roads.size()) - 1))]->IsometricData->Position(), Chance::Between(0, 3));
  return true;
}

bool PathMapAIPedestrian::TrySpawnFromBuilding() {
  auto& buildings = map.Buildings();
  // A door may lead to no path, so up to four are tried.
  for (int tries = buildings.empty() ? 0 : 4; tries > 0; --tries) {
    auto door = map.GetEntityDoorPosition(*buildings[size_t(Chance::Between(0, int(buildings.size()) - 1))]);
    if (!door) continue;
    SpawnAtPos(door->cell, door->direction);
    return true;
  }
  return false;
}

UnitTask PathMapAIPedestrian::Decide(UnitTask stop) {
  auto at = [this](PathMap::Group group) { return map.Allowed(position, group); };
  int walk = at(PathMap::Pedestrian);
  if (allowOffRoadMovement) walk |= at(PathMap::WalkAround) & ~at(PathMap::Block);
  int allowed = walk;
  if (allowCrossingRoad) allowed |= at(PathMap::RemotePath) & at(PathMap::RoadAside);

  int doors = allowEnteringBuildings ? at(PathMap::Attractor) : 0;
  if (doors & 1) {  // on the threshold
    // Doors face +x or +y, so direction 2 or 3 means going in, and the walker appears elsewhere.
    // Otherwise it is coming out and goes straight on.
    if (moveDirection >= 2) return Respawn();
    allowed = walk = 1 << moveDirection;
  } else if (doors & allowed && !(doors >> ((moveDirection + TURN_BACK) & 3) & 1) && Chance::Between(0.f, 1.f) <= enterBuildingChance) {
    allowed &= doors;
  }

  int turn = GetTurnDirection(allowed);
  if (turn == NOWHERE_TO_GO) return Respawn();
  int direction = (moveDirection + turn) & 3;
  return walk >> direction & 1 ? Move(direction, nullptr, std::move(stop)) : MoveCrossRoad(direction, std::move(stop));
}

UnitTask PathMapAIPedestrian::MoveCrossRoad(int direction, UnitTask stop) {
  locker.Begin(position + DeltaPos[direction], position + DeltaPos[direction] + DeltaPos[direction]);
  UnitTask first = Move(direction, &locker, std::move(stop));
  co_await std::move(first);
  // Both road cells are held by now, so these two moves need no locker.
  for (int i = 0; i < 2; ++i) {
    UnitTask next = Move(direction);
    co_await std::move(next);
  }
  locker.Reset();
}

UnitTask PathMapAIPedestrian::CheckMove(PathFind::Step step) {
  auto can = [&](PathMap::Group group) { return map.Allowed(position, group) >> step.direction & 1; };
  if (!step.crossesRoad) return can(PathMap::Pedestrian) ? Move(step.direction) : UnitTask();
  return can(PathMap::RemotePath) && can(PathMap::RoadAside) ? MoveCrossRoad(step.direction) : UnitTask();
}

UnitTask PathMapAIPedestrian::MoveOnPath(std::vector<PathFind::Step> path, bool respawnAfter, float speedModifier) {
  float before = maxSpeed;
  maxSpeed *= speedModifier;
  for (auto& step : path) {
    UnitTask move = CheckMove(step);
    // The map may have changed since the search; an empty task ends the way here.
    if (!move) break;
    co_await std::move(move);
  }
  maxSpeed = before;
  if (!respawnAfter) co_return;
  UnitTask elsewhere = Respawn();
  co_await std::move(elsewhere);
}

void PathMapAIPedestrian::MoveOnFoundPath(bool respawnAfter, float speedModifier) {
  // The way is read at once from the stamps of the last search, so no other search may come in
  // between.
  StartCustomBehaviour(MoveOnPath(map.PathFind->GetPedestrianPath(*this), respawnAfter, speedModifier));
}
