/*
 * Finds ways over the tile grid by a breadth-first search in four directions. Search returns its
 * route backwards, from the goal it has found to the start. WalkTo uses it to lead the explorer
 * over open land to an obstacle, while WayBack starts at an entity out of reach and looks for
 * something that can be cleared. The public methods cut, reverse or convert these routes for
 * walking, for the dotted way and for the tutorial arrow.
 */
#include "game/features/locations/ExpeditionCharacterPathFinder.h"

#include <algorithm>
#include <set>

#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/features/locations/ZoneManager.h"

namespace {

constexpr Vector2i steps[] = {{0, 0}, {0, -1}, {-1, 0}, {0, 1}, {1, 0}};  // by their code; 0 is no step
// Differs from the four step codes and from 0, which marks a tile not visited yet. The walk back
// stops on it.
constexpr uint8_t start = 5;

bool IsAmong(const std::vector<Vector2i>& tiles, Vector2i place) { return std::ranges::find(tiles, place) != tiles.end(); }

}  // namespace

template <class IsGoal, class IsClosed>
ExpeditionCharacterPathFinder::Tiles ExpeditionCharacterPathFinder::Search(const Tiles& from, IsGoal isGoal, IsClosed isClosed) const {
  TileGrid<> mapPath(zones.PathMap().CloudsPathMap().Size());
  for (Vector2i place : from) mapPath.Set(place, start);
  // The border grows by one step a round, so the first goal met is among the nearest. Starting
  // tiles are never tested as goals, so a route that is found has at least two tiles.
  for (Tiles border = from; !border.empty();) {
    Tiles next;
    for (Vector2i place : border) {
      for (uint8_t code = 1; code <= 4; ++code) {
        Vector2i there = place + steps[code];
        // The bounds are checked before the grid is read. A goal may be entered even if it is
        // closed, since an obstacle blocks its own tiles.
        if (!mapPath.Contains(there) || mapPath.At(there) || (!isGoal(there) && isClosed(there))) continue;
        mapPath.Set(there, code);
        next.push_back(there);
        if (!isGoal(there)) continue;
        // The stored codes are undone one by one. A goal (3, 2) reached by code 4 leads back by
        // (1, 0) to (2, 2).
        Tiles back{there};
        while (mapPath.At(back.back()) != start) back.push_back(back.back() - steps[mapPath.At(back.back())]);
        return back;
      }
    }
    border = std::move(next);
  }
  return {};
}

ExpeditionCharacterPathFinder::Tiles ExpeditionCharacterPathFinder::WalkTo(const Tiles& goals, Vector2i from) const {
  auto& paths = zones.PathMap();
  auto isLocked = [&](Vector2i place) { return zones.IsLocked(paths.CellOf(place)); };
  return Search(
      {from}, [&](Vector2i place) { return IsAmong(goals, place) && !isLocked(place); },
      [&](Vector2i place) { return zones.IsBizy(place) || isLocked(place); });
}

ExpeditionCharacterPathFinder::Path ExpeditionCharacterPathFinder::GetPath(const Entity& entity, Vector2i from) const {
  Tiles goals = zones.PathMap().TilesOf(entity);
  Tiles back = WalkTo(goals, from);
  if (back.empty()) {  // he takes one step all the same
    // Without a way he is shown coming from the side where he stands. A way of (3, 1) rounds to
    // the step (1, 0), so he walks from the tile before the goal onto it. A zero way is kept as it
    // is, because it can't be normalized.
    Vector2 way = (goals[0] - from).ToVector2();
    Vector2 unit = way == Vector2(0) ? way : glm::normalize(way);
    Vector2i step{int(std::lround(unit.x)), int(std::lround(unit.y))};
    return {{goals[0] - step, goals[0]}, goals[0]};
  }
  Path path{.destinationPoint = back[0]};
  // Only the last steps are shown, and the goal itself is left out. Of a route of 8 tiles, 5 are
  // considered and back[4] to back[1] remain: four tiles, three steps.
  size_t shown = std::min<size_t>(back.size(), stepsOnShow + 2);
  path.tiles.assign(back.rend() - shown, back.rend() - 1);
  return path;
}

ExpeditionCharacterPathFinder::Path ExpeditionCharacterPathFinder::GetPathBeside(const Entity& entity, Vector2i from) const {
  constexpr Vector2i lowerLeft{0, 1}, lowerRight{1, 0};
  // Two tiles away is tried before one, and the side with negative x before the other. Occupied
  // places and those without a way are passed over.
  for (Vector2i aside : {Vector2i{-2, 2}, {2, -2}, {-1, 1}, {1, -1}}) {
    Vector2i goal = zones.PathMap().PlaceOf(entity.IsometricData->Position()) + aside;
    if (zones.IsBizy(goal)) continue;
    // Standing there already has to be handled here, as Search would not find its own start.
    Tiles back = goal == from ? Tiles{goal} : WalkTo({goal}, from);
    if (back.empty()) continue;
    size_t shown = std::min<size_t>(back.size(), stepsOnShow + 1);
    // Unlike in GetPath the goal is kept, since he stops on it. The destination is a neighbouring
    // tile that only sets where he looks: se from the side with negative x, sw from the other.
    return {Tiles(back.rend() - shown, back.rend()), goal + (aside.x < 0 ? lowerRight : lowerLeft)};
  }
  return GetPath(entity, from);
}

std::vector<Vector2i> ExpeditionCharacterPathFinder::WayTo(const Entity& entity, Vector2i from) const {
  auto& paths = zones.PathMap();
  Tiles way = WalkTo(paths.TilesOf(entity), from);
  std::ranges::reverse(way);
  for (Vector2i& place : way) place = paths.CellOf(place);
  return way;
}

// From something that can't be reached yet to what can be cleared.
ExpeditionCharacterPathFinder::Tiles ExpeditionCharacterPathFinder::WayBack(const Entity& entity) const {
  auto& paths = zones.PathMap();
  auto map = paths.GetTutorBizyMap();
  return Search(
      paths.TilesOf(entity), [&](Vector2i place) { return map.destination.At(place); }, [&](Vector2i place) { return map.bizy.At(place); });
}

// What lies in a closed zone can't be reached before that has opened, however near it is.
Entity* ExpeditionCharacterPathFinder::NextOnTheWayTo(const Entity& entity) const {
  const Entity* target = &entity;
  std::set<const Entity*> seen;
  // Goes from lock to lock until one is available. The set ends the loop if locks lead round in a
  // circle.
  while (Entity* lock = seen.insert(target).second ? zones.FirstLockBefore(*target) : nullptr) {
    if (zones.PathMap().IsEntityAvailable(*lock)) return lock;
    target = lock;
  }
  Tiles back = WayBack(*target);
  return back.empty() ? nullptr : MapController::Instance()->Map->Grid.GetEntity(zones.PathMap().CellOf(back[0]));
}

Vector2i ExpeditionCharacterPathFinder::GetTutorPath(const Entity& entity, Vector2i from, std::optional<Vector2i>& newPlace) const {
  auto& paths = zones.PathMap();
  Vector2i itself = paths.PlaceOf(entity.IsometricData->Position());
  Tiles back = WayBack(entity);
  if (back.empty()) return itself;
  auto* beside = MapController::Instance()->Map->Grid.GetEntity(paths.CellOf(back[0]));
  Tiles walk = WalkTo(beside ? paths.TilesOf(*beside) : Tiles{back[0]}, from);
  // The walk is also backwards: walk[0] belongs to the obstacle and walk[1] is the tile before it,
  // where he can wait.
  if (walk.size() > 1) newPlace = walk[1];
  // back[0] is what can be cleared and back[1] the tile behind it. With only two tiles that one
  // already belongs to the entity, so its own place is returned.
  return back.size() > 2 ? back[1] : itself;
}

Direction ExpeditionCharacterPathFinder::GetDirectionByVector(Vector2i step) {
  // x decides before y, so a diagonal (1, 1) gives se. A zero step gives sw.
  if (step.x != 0) return step.x < 0 ? Direction::nw : Direction::se;
  return step.y < 0 ? Direction::ne : Direction::sw;
}
