#include "game/city/placement/EntityPlaceFinder.h"

#include "game/city/entities/Entity.h"
#include "game/city/map/Map.h"
#include "game/city/map/Roadside.h"

namespace {

constexpr int FAR_AWAY = 120;  // cells: from one end of a location to the other

// Right, down, left, up: the way around a ring from its upper left corner.
constexpr std::array<Vector2i, 4> around{Vector2i(1, 0), Vector2i(0, -1), Vector2i(-1, 0), Vector2i(0, 1)};

// The first cell of a ring that passes the test. Its corner comes last.
template <class Test>
std::optional<Vector2i> FirstOnRing(Vector2i start, int rad, int step, Test test) {
  Vector2i cell = start + Vector2i(-rad, rad);
  for (Vector2i way : around) {
    for (int i = 0; i < 2 * rad / step; ++i) {
      cell = cell + way * step;
      if (test(cell)) return cell;
    }
  }
  return {};
}

// First straight out, then all around.
template <class Test>
std::optional<Vector2i> OutAndAround(Vector2i start, int rad, Test test) {
  for (Vector2i way : {Vector2i(1, 0), Vector2i(0, 1), Vector2i(-1, 0), Vector2i(0, -1)}) {
    if (test(start + way * rad)) return start + way * rad;
  }
  return FirstOnRing(start, rad, 1, test);
}

using Wish = bool (*)(const Grid&, const Entity&, Vector2i);

// With nothing to clear, which may be a little further away, or among trees. Only then it goes to another part of the city, however far the
// player has looked around.
std::optional<Vector2i> FreePlace(const Map& map, const Entity& entity, Vector2i start, int maxRad, Wish wish) {
  for (int reach : {2 * EntityPlaceFinder::MAX_RAD_CHECK, 4 * EntityPlaceFinder::MAX_RAD_CHECK, maxRad}) {
    for (bool mayClear : {false, true}) {
      auto isReady = [&](Vector2i cell) {
        return map.CanBePlacedHere(entity, cell) && wish(map.Grid, entity, cell) &&
               (mayClear || map.GetObstaclesUnderBuilding(entity, cell).empty());
      };
      if (isReady(start)) return start;
      for (int rad = 1; rad < std::min(maxRad, reach); ++rad) {
        if (auto found = OutAndAround(start, rad, isReady)) return found;
      }
    }
  }
  return {};
}

// Where it will work: at a road if it needs one, even if trees have to go, or else where one can be laid.
std::optional<Vector2i> ReadyPlace(const Map& map, const Entity& entity, Vector2i start, int maxRad) {
  if (entity.Data->mapData.needRoad) {
    for (Wish wish : {IsAtRoad, HasRoomForRoad}) {
      if (auto found = FreePlace(map, entity, start, maxRad, wish)) return found;
    }
  }
  return FreePlace(map, entity, start, maxRad, [](const Grid&, const Entity&, Vector2i) { return true; });
}

}  // namespace

bool EntityPlaceFinder::IsFree(const Entity& entity, Vector2i cell) const { return map.CanBePlacedHere(entity, cell); }

Vector2i EntityPlaceFinder::Search(const Entity& entity, Vector2i start, int maxRadCheck) const {
  bool joins =
      entity.Data->mapData.smartConnectionId.value_or(EntityMapData::SmartConnectionType::None) != EntityMapData::SmartConnectionType::None;
  if (!joins) return ReadyPlace(map, entity, start, maxRadCheck == -1 ? FAR_AWAY : maxRadCheck).value_or(start);
  int maxRad = maxRadCheck == -1 ? MAX_RAD_CHECK : maxRadCheck;
  int step = dynamic_cast<RoadIsometricData*>(entity.IsometricData.get()) ? 2 : 1;
  if (auto found = BesideItsKind(entity, start, step)) return *found;
  if (IsFree(entity, start)) return start;
  // Roads lie on every second cell, and stop one ring earlier.
  int last = step == 2 ? 2 * (maxRad / 2 - 1) : maxRad - 1;
  for (int rad = step; rad <= last; rad += step) {
    if (auto free = InLine(entity, start, rad)) return *free;
  }
  return start;
}

std::optional<Vector2i> EntityPlaceFinder::BesideItsKind(const Entity& entity, Vector2i start, int step) const {
  auto isBeside = [&](Vector2i cell) {
    return IsFree(entity, cell) && std::ranges::any_of(around, [&](Vector2i way) {
             Entity* neighbour = map.Grid.GetEntity(cell + way * step);
             return neighbour && neighbour->Data->id == entity.Data->id;
           });
  };
  if (isBeside(start)) return start;
  for (int ring = 1; ring < MAX_RAD_CHECK / step; ++ring) {
    if (auto found = FirstOnRing(start, ring * step, step, isBeside)) return found;
  }
  return {};
}

// Best with nothing to clear, along one of its sides, and where it goes on from another one, or lies on the way there.
std::optional<Vector2i> EntityPlaceFinder::AtBuilding(const Entity& road, const Entity& building) const {
  auto& place = *building.IsometricData;
  int odd = road.IsometricData->Size().x - 1;  // roads lie on every second cell
  auto cellOf = [odd](Vector2i cell) { return Vector2i(cell.x | odd, cell.y | odd); };
  Vector2i usual = Search(road, cellOf(place.Position()));
  IntRect ground = IntRect::Footprint(place.Position(), place.Size());
  auto faults = [&](Vector2i cell) {
    Vector2i way = cell - usual;
    IntRect piece = IntRect::Footprint(cell, road.IsometricData->Size());
    bool isAtCorner = (piece.xmax < ground.xmin || piece.xmin > ground.xmax) && (piece.ymax < ground.ymin || piece.ymin > ground.ymax);
    return std::tuple(!map.GetObstaclesUnderBuilding(road, cell).empty(), isAtCorner, !IsAtRoad(map.Grid, road, cell),
                      way.x * way.x + way.y * way.y);
  };
  std::optional<Vector2i> best;
  ground.Grown(1).ForEachCell([&](Vector2i beside) {
    Vector2i cell = cellOf(beside);
    if (IsFree(road, cell) && (!best || faults(cell) < faults(*best))) best = cell;
  });
  return best;
}

// Goes on as the two latest pieces lie.
std::optional<Vector2i> EntityPlaceFinder::InLine(const Entity& entity, Vector2i start, int rad) const {
  Vector2i delta = lastPositions[1] - lastPositions[0];
  bool isLine = delta != Vector2i() && std::abs(delta.x) <= 3 && std::abs(delta.y) <= 3;
  if (isLine && IsFree(entity, start + delta)) return start + delta;
  for (Vector2i way : around) {
    if (IsFree(entity, start + way * rad)) return start + way * rad;
  }
  return {};
}
