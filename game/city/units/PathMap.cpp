/*
 * Turns what stands on the grid into bits that say by which ways units may leave a cell. Events
 * merely mark the map as stale; the next question goes through Fresh, which rebuilds the bits and
 * the lists of roads and buildings together. A thing writes its bits into the cells around it,
 * since a bit belongs to the cell one comes from. Reservations and interactions are sized by Init
 * and survive a rebuild.
 */
#include "game/city/units/PathMap.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/city/units/PathFind.h"
#include "game/config/DataBaseController.h"
#include "game/config/MapDB.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"

namespace {

// One bit for each direction 0 to 3, to be shifted by a group. Doors are entered by XN or YN, so
// the XP bit of Attractor is free to mark the threshold itself.
constexpr uint32_t XP = 1, YP = 2, XN = 4, YN = 8, doorMark = 1u << PathMap::Attractor;

IntRect RectOf(const Entity& entity) { return IntRect::Footprint(entity.IsometricData->Position(), entity.IsometricData->Size()); }

// The front of a building that faces south-east is where its door was drawn, any other shows it on the next side.
bool IsDoorOnHighY(const Entity& entity) {
  // Needs doorData, so callers check that first. Drawn for se and facing se makes both sides
  // equal, which means the high x side.
  return (entity.Data->mapData.doorData->dir == Direction::se) != (entity.Direction() == Direction::se);
}

bool HasOpenDoor(const Entity& entity) {
  auto* building = dynamic_cast<const BuildingEntity*>(&entity);
  return building && entity.Data->mapData.doorData && building->IsBuildingFinished();
}

}  // namespace

PathMap::~PathMap() = default;

PathMap::PathMap(Map& owner) : PathFind(std::make_unique<::PathFind>(*this)), owner(owner) {
  owner.Grid.OnSetToPointEntity.On(this, [this](auto&&...) { isStale = true; });
  if (auto land = ExpansionsManager::Current()) land->OnExpansionUnlocked.On(this, [this](auto&&...) { isStale = true; });
  Player::Events().OnBuildingFinished.On(this, [this](auto&&...) { isStale = true; });
}

void PathMap::Init() {
  MAP_SIZE = owner.Grid.MAP_SIZE;
  X_INDENT = owner.Grid.X_INDENT;
  size_t cells = size_t(MAP_SIZE) * size_t(MAP_SIZE);
  reservations.assign(cells, 0);
  interactions.assign(cells, nullptr);
  isStale = true;
}

PathMap& PathMap::Fresh() {
  // The flag falls before the work begins, so a change reported during a rebuild leads to another
  // one.
  if (std::exchange(isStale, false)) Rebuild();
  return *this;
}

uint32_t PathMap::Item(Vector2i cell) { return Contains(cell) ? Fresh().path[Index(cell)] : 0; }

void PathMap::Rebuild() {
  path.assign(size_t(MAP_SIZE) * size_t(MAP_SIZE), 0);
  pedestrianRoads.clear();
  carRoads.clear();
  buildings.clear();
  std::vector<char> isTaken(path.size());
  for (auto& [cell, types] : DataBaseController::Instance().mapDB->GetPaths(owner.CurrentLocation->id)) {
    Vector2i place = owner.Grid.LogicToVisual(cell);
    if (Contains(place) && types & BitOf(PathType::close)) isTaken[Index(place)] = true;
  }
  for (auto& entity : owner.Entities()) {
    if (!entity || owner.Grid.GetEntity(entity->IsometricData->Position()) != entity.Get()) continue;
    Add(*entity);
    // A road does not take its cells, so they can still count as passable.
    if (entity->Data->decorData && entity->Data->decorData->type == DecorType::Road) continue;
    RectOf(*entity).ForEachCell([&](Vector2i cell) {
      Vector2i place = owner.Grid.LogicToVisual(cell);
      if (Contains(place)) isTaken[Index(place)] = true;
    });
  }
  // Comes last, because it removes walk-around bits that the entities have just set.
  FillPassability(isTaken);
}

void PathMap::FillPassability(const std::vector<char>& isTaken) {
  constexpr Vector2i steps[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};
  for (int y = 0; y < MAP_SIZE; ++y) {
    for (int x = 0; x < MAP_SIZE; ++x) {
      Vector2i cell{x, y};
      bool isClosed = isTaken[Index(cell)];
      if (!isClosed && !owner.Grid.IsLandOpen(owner.Grid.VisualToLogic(cell))) continue;
      for (int direction = 0; direction < 4; ++direction) {
        Vector2i before = cell - steps[direction];  // from where it is entered
        if (!Contains(before)) continue;
        // No way around may lead into a taken cell: with (5,5) taken, (4,5) loses its +x bit of
        // WalkAround.
        if (isClosed) path[Index(before)] &= ~(1u << (WalkAround + direction));
        else path[Index(before)] |= 1u << (Passability + direction);
      }
    }
  }
}

void PathMap::Set(const IntRect& rect, uint32_t bits) {
  rect.ForEachCell([&](Vector2i cell) {
    Vector2i place = owner.Grid.LogicToVisual(cell);
    if (Contains(place)) path[Index(place)] |= bits;
  });
}

void PathMap::Add(Entity& entity) {
  IntRect rect = RectOf(entity);
  if (entity.Data->id == EntityID::BRIDGE) return;
  if (HasOpenDoor(entity)) {
    buildings.push_back(&entity);
    AddDoor(entity, rect);
  }
  if (auto& decor = entity.Data->decorData) {
    if (decor->type == DecorType::Obstacle) return;
    // A road two cells wide is for cars; any other counts as a single cell for walkers and gets no
    // ring around it.
    if (decor->type == DecorType::Road && rect.width() != 2) {
      pedestrianRoads.push_back(&entity);
      return AddPedestrianRoadPath({rect.xmin, rect.ymin});
    }
    if (decor->type == DecorType::Road) {
      carRoads.push_back(&entity);
      AddRoadPath(rect);
    }
  }
  AddPedestrianWalkAroundPath(rect);
}

void PathMap::AddDoor(const Entity& building, const IntRect& rect) {
  int offset = int(building.Data->mapData.doorData->offset);
  bool isOnHighY = IsDoorOnHighY(building);
  uint32_t inwards = isOnHighY ? YN : XN;
  Vector2i out = isOnHighY ? Vector2i{0, 1} : Vector2i{1, 0};
  Vector2i door = isOnHighY ? Vector2i{rect.xmin + offset, rect.ymax} : Vector2i{rect.xmax, rect.ymin + offset};
  // With x 10 to 12, y 20 to 22, offset 1 and a door on high y, the door is (11,22). It is entered
  // from (11,23), or from (11,25) across a road, and the cells (11,23) to (11,26) point towards
  // it.
  Set(door, doorMark);
  Set(door + out, inwards << Pedestrian);
  Set(door + out + out + out, inwards << RemotePath);
  Vector2i before = door;
  for (int i = 0; i < 4; ++i) Set(before = before + out, inwards << Attractor);
}

// Whoever stands on a neighbouring tile may drive into this one.
void PathMap::AddRoadPath(const IntRect& rect) {
  // Both columns of the neighbouring tile get the bit: a road on x 10 to 11 sets +x on 8 and 9, so
  // a car can cross 9 and go on into 10.
  Set(rect.Offset(-2, 0), XP << Car);
  Set(rect.Offset(2, 0), XN << Car);
  Set(rect.Offset(0, -2), YP << Car);
  Set(rect.Offset(0, 2), YN << Car);
  Set({rect.xmin - 1, rect.ymin, rect.xmin - 1, rect.ymax}, XP << RoadAside);
  Set({rect.xmax + 1, rect.ymin, rect.xmax + 1, rect.ymax}, XN << RoadAside);
  Set({rect.xmin, rect.ymin - 1, rect.xmax, rect.ymin - 1}, YP << RoadAside);
  Set({rect.xmin, rect.ymax + 1, rect.xmax, rect.ymax + 1}, YN << RoadAside);
}

// From beside it, and from the other side of a road.
void PathMap::AddPedestrianRoadPath(Vector2i cell) {
  // Three cells are a road of two and the step onto this cell. RemotePath alone opens no crossing;
  // walkers also ask for RoadAside in the same direction.
  for (auto [far, group] : {std::pair(1, Pedestrian), std::pair(3, RemotePath)}) {
    Set(cell - Vector2i{far, 0}, XP << group);
    Set(cell + Vector2i{far, 0}, XN << group);
    Set(cell - Vector2i{0, far}, YP << group);
    Set(cell + Vector2i{0, far}, YN << group);
  }
}

void PathMap::AddPedestrianWalkAroundPath(const IntRect& rect) {
  auto [x0, y0, x1, y1] = rect.Grown(1);
  // A ring one cell wide: along the sides both ways, at a corner to the two sides that meet. Block
  // marks the step inwards, which matters for car roads, as they do not take their cells.
  Set({x0, rect.ymin, x0, rect.ymax}, (YP | YN) << WalkAround | XP << Block);
  Set({x1, rect.ymin, x1, rect.ymax}, (YP | YN) << WalkAround | XN << Block);
  Set({rect.xmin, y0, rect.xmax, y0}, (XP | XN) << WalkAround | YP << Block);
  Set({rect.xmin, y1, rect.xmax, y1}, (XP | XN) << WalkAround | YN << Block);
  Set(Vector2i{x0, y0}, (XP | YP) << WalkAround);
  Set(Vector2i{x0, y1}, (XP | YN) << WalkAround);
  Set(Vector2i{x1, y1}, (XN | YN) << WalkAround);
  Set(Vector2i{x1, y0}, (XN | YP) << WalkAround);
}

std::optional<PathMap::Door> PathMap::GetEntityDoorPosition(const Entity& entity) {
  if (!entity.Data->mapData.doorData) return {};
  IntRect rect = RectOf(entity);
  int offset = int(entity.Data->mapData.doorData->offset);
  Door door = IsDoorOnHighY(entity) ? Door{{rect.xmin + offset, rect.ymax}, 1} : Door{{rect.xmax, rect.ymin + offset}, 0};
  // This bit comes from a path tile right outside the door; without one the door is of no use.
  if (Allowed(owner.Grid.LogicToVisual(door.cell), Pedestrian) >> door.direction & 1) return door;
  return {};
}

bool PathMap::TryLockCar(Vector2i cell) {
  // -1 is a car, 0 is free, and a positive number counts walkers. A car that asks again for its
  // own cell is refused.
  if (!Contains(cell) || reservations[Index(cell)] != 0) return false;
  reservations[Index(cell)] = -1;
  return true;
}

void PathMap::UnlockCar(Vector2i cell) {
  if (Contains(cell) && reservations[Index(cell)] == -1) reservations[Index(cell)] = 0;
}

bool PathMap::TryLockPedestrian(Vector2i first, Vector2i second) {
  // Both cells are checked before either is counted, so a refusal leaves nothing behind.
  if (!Contains(first) || !Contains(second) || GetReservation(first) < 0 || GetReservation(second) < 0) return false;
  ++reservations[Index(first)];
  ++reservations[Index(second)];
  return true;
}

void PathMap::UnlockPedestrian(Vector2i first, Vector2i second) {
  for (Vector2i cell : {first, second}) {
    // Outside the map this reads 0, and a count that Init has reset stays at 0 instead of turning
    // into the -1 of a car.
    if (GetReservation(cell) > 0) --reservations[Index(cell)];
  }
}

void PathMap::SetInteraction(Vector2i cell, PathMapAI& unit) {
  if (Contains(cell)) interactions[Index(cell)] = &unit;
}

void PathMap::ClearInteraction(Vector2i cell, PathMapAI& unit) {
  // Another unit may have registered there since, and its entry has to stay.
  if (GetInteraction(cell) == &unit) interactions[Index(cell)] = nullptr;
}

PathMapAI* PathMap::GetInteraction(Vector2i cell) const { return Contains(cell) ? interactions[Index(cell)] : nullptr; }
