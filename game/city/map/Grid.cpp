/*
 * Holds two arrays with an element per cell, stored row by row: who occupies it, and bits that say
 * what its land permits. Init has to come first, then CloseLand, then OpenLand for the plots that
 * are owned, since CloseLand shuts everything again. SetOnMap and RemoveFromMap change the
 * occupants, tell neighbours and listeners, and switch entities beside a changed road on or off.
 * The queries about placing, roads and bonuses read the arrays through PlaceOf or GetEntity, so
 * cells outside the map need no check by the caller.
 */
#include "game/city/map/Grid.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/DecorEntity.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/map/MapController.h"
#include "game/city/map/Roadside.h"
#include "game/config/DataBaseController.h"
#include "game/config/MapDB.h"
#include "game/rules/records/DbLocations.h"

namespace {

bool IsDecor(const Entity& entity, DecorType type) { return entity.Data->decorData && entity.Data->decorData->type == type; }

// Init rewrites the whole array, so it wipes this bit too and the land has to be closed anew
// afterwards.
constexpr PathTypes foreignLand = 1 << 7;  // beside what the path types say of a cell

IntRect FootprintOf(const Entity& entity, Vector2i position) { return IntRect::Footprint(position, entity.IsometricData->Size()); }
IntRect FootprintOf(const Entity& entity) { return FootprintOf(entity, entity.IsometricData->Position()); }

void AddOnce(std::vector<Entity*>& list, Entity* entity) {
  if (std::find(list.begin(), list.end(), entity) == list.end()) list.push_back(entity);
}

// The columns in turn, from top to bottom: the order in which entities around another one are listed.
template <class Call>
void ForEachColumn(const IntRect& area, Call call) {
  for (int x = area.xmin; x <= area.xmax; ++x) {
    for (int y = area.ymin; y <= area.ymax; ++y) call(Vector2i{x, y});
  }
}

// A building site needs none yet.
bool NeedsRoadNow(const Entity& entity) {
  auto* building = dynamic_cast<const BuildingEntity*>(&entity);
  return entity.Data->mapData.needRoad && (!building || building->IsBuildingFinished());
}

// Zero within the span, whose ends belong to it: for 3 to 5, both 1 and 7 are 2 away.
int DistanceToSpan(int at, int from, int to) { return at < from ? from - at : at > to ? at - to : 0; }

}  // namespace

Vector2i Grid::DimensionsOf(const DbLocation& location) { return {location.MapSize(), location.Indent()}; }

void Grid::Init(const DbLocation& location) {
  auto [mapSize, xIndent] = DimensionsOf(location);
  Init(location, mapSize, xIndent);
}

void Grid::Init(const DbLocation& location, int mapSize, int xIndent) {
  MAP_SIZE = mapSize;
  X_INDENT = xIndent;
  // Former occupants are dropped here without any events or calls to their neighbours.
  entityMap.assign(size_t(mapSize) * mapSize, {});
  pathTypes.assign(size_t(mapSize) * mapSize, 0);
  for (auto& [cell, types] : DataBaseController::Instance().mapDB->GetPaths(location.id)) {
    // The size may be given by the caller, so paths that fall outside it are skipped.
    if (int place = PlaceOf(cell); place >= 0) pathTypes[place] = types;
  }
}

// The index into both arrays, or -1 outside the map. With a size of 10 and an indent of 2, cell
// (1, 0) is column 3 of row 2, hence 23, and (-2, -2) is 0.
int Grid::PlaceOf(Vector2i cell) const {
  int column = cell.x + X_INDENT, row = cell.y + X_INDENT;
  return column >= 0 && column < MAP_SIZE && row >= 0 && row < MAP_SIZE ? row * MAP_SIZE + column : -1;
}

void Grid::CloseLand() {
  for (auto& types : pathTypes) types |= foreignLand;
}

void Grid::OpenLand(Vector2i firstCell, int size) {
  // The last cell is included, hence the - 1: size 4 from (4, 4) opens 4 to 7 on both axes.
  IntRect{firstCell.x, firstCell.y, firstCell.x + size - 1, firstCell.y + size - 1}.ForEachCell([this](Vector2i cell) {
    if (int place = PlaceOf(cell); place >= 0) pathTypes[place] &= PathTypes(~foreignLand);
  });
}

bool Grid::IsLandOpen(Vector2i cell) const {
  int place = PlaceOf(cell);
  return place >= 0 && !(pathTypes[place] & foreignLand);
}

Entity* Grid::GetEntity(Vector2i cell) const {
  int place = PlaceOf(cell);
  return place < 0 ? nullptr : entityMap[place].Get();
}

// Cells that still have another occupant are taken over silently: no removal is raised for it.
// Parts of the footprint outside the map are skipped.
void Grid::SetOnMap(Entity& entity, Vector2i position) {
  FootprintOf(entity, position).ForEachCell([&](Vector2i cell) {
    int place = PlaceOf(cell);
    if (place < 0) return;
    OnSetToPoint.Raise(&entity, cell);
    entityMap[place] = &entity;
  });
  // HaveRoad goes by the position stored in the entity, not by the parameter, so the two must
  // agree by now. The same holds for RecheckRoadsBeside below.
  if (NeedsRoadNow(entity)) entity.SetEnabled(HaveRoad(entity));
  ApplyActionToAllNeighboursOf(entity, position, &Entity::NotifyNeighbourAdded);
  OnSetToPointEntity.Raise(&entity, position, true);
  EntityAddedObservable.Next(&entity);
  RecheckRoadsBeside(entity);
}

// Works from the stored position, so it has to be called before the entity is given a new one;
// otherwise its old cells stay taken.
void Grid::RemoveFromMap(Entity& entity) {
  // Its old spot may long belong to another one: an entity from the warehouse still knows where it stood.
  bool stoodHere = false;
  FootprintOf(entity).ForEachCell([&](Vector2i cell) {
    if (GetEntity(cell) != &entity) return;
    stoodHere = true;
    OnRemoveFromPoint.Raise(&entity, cell);
    entityMap[PlaceOf(cell)] = nullptr;
  });
  if (!stoodHere) return;
  Vector2i position = entity.IsometricData->Position();
  ApplyActionToAllNeighboursOf(entity, position, &Entity::NotifyNeighbourRemoved);
  OnSetToPointEntity.Raise(&entity, position, false);
  EntityRemovedObservable.Next(&entity);
  // The cells are free by now, so a road that was just removed no longer counts for the entities
  // beside it.
  RecheckRoadsBeside(entity);
}

// Rows above and below first, then the columns at its sides. Who touches several of these cells hears of it for each.
template <class Action>
void Grid::ApplyActionToAllNeighboursOf(const Entity& entity, Vector2i position, Action action) const {
  auto tell = [&](int x, int y) {
    if (Entity* observer = GetEntity({x, y})) (observer->*action)(const_cast<Entity&>(entity));
  };
  IntRect ring = FootprintOf(entity, position).Grown(1);
  for (int x = ring.xmin; x <= ring.xmax; ++x) tell(x, ring.ymin), tell(x, ring.ymax);
  // The rows above have covered the corners, so the columns start one cell in and stop one short.
  for (int y = ring.ymin + 1; y < ring.ymax; ++y) tell(ring.xmin, y), tell(ring.xmax, y);
}

// Others of its kind keep their distance from it.
static std::vector<Entity*> TooCloseTo(const Grid& grid, const Entity& entity, Vector2i position) {
  auto& data = *entity.Data;
  std::vector<Entity*> found;
  // Just the radius of the given entity matters, not that of the others. Without one, the search
  // covers the bare footprint.
  ForEachColumn(FootprintOf(entity, position).Grown(data.mapData.forbiddenZoneRadius.value_or(0)), [&](Vector2i cell) {
    Entity* other = grid.GetEntity(cell);
    if (!other) return;
    auto zone = data.mapData.forbiddenZoneId;
    // The entity matches its own id, so it has to be off the grid if the answer is to concern
    // others alone.
    if (other->Data->id == data.id || (zone && other->Data->mapData.forbiddenZoneId == zone)) AddOnce(found, other);
  });
  return found;
}

static bool HasForbiddenZone(const Entity& entity) {
  // What counts is that a radius is set: a building with a radius of 0 still may not overlap its
  // kind.
  return entity.Data->type == EntityType::Building && entity.Data->mapData.forbiddenZoneRadius;
}

bool Grid::CanBePlacedHere(const Entity& entity, Vector2i position) const {
  // This comes first, so the distance has to be kept even on a place reserved for the entity.
  if (HasForbiddenZone(entity) && !TooCloseTo(*this, entity, position).empty()) return false;
  // A place that is kept for this very entity only has to be free.
  if (DataBaseController::Instance().mapDB->CheckSpecialPositions(entity.Data->id, position, entity.Location)) {
    // Neither paths nor ownership of the land are asked here, and just this one cell is looked at,
    // not the footprint.
    return !GetEntity(position);
  }
  return CheckPath(entity, position);
}

bool Grid::CheckForbiddenZone(const Entity& entity) const {
  return !HasForbiddenZone(entity) || CheckForbiddenZoneEntities(entity).empty();
}

std::vector<Entity*> Grid::CheckForbiddenZoneEntities(const Entity& entity) const {
  return TooCloseTo(*this, entity, entity.IsometricData->Position());
}

bool Grid::IsForbiddenByPath(const Entity& entity, Vector2i cell) const {
  int place = PlaceOf(cell);
  // A cell outside the map has no path types and so isn't forbidden. CheckPath therefore asks
  // Contains first, while CheckPathMap lets such cells pass.
  PathTypes types = place < 0 ? 0 : pathTypes[place];
  return types & BitOf(PathType::close) || (types & BitOf(PathType::partial) && !IsDecor(entity, DecorType::Road));
}

bool Grid::CheckPath(const Entity& entity, Vector2i position) const {
  return FootprintOf(entity, position).ForEachCell([&](Vector2i cell) {
    if (!Contains(cell) || IsForbiddenByPath(entity, cell)) return false;
    // What is built over an obstacle clears it away.
    Entity* occupant = GetEntity(cell);
    // The entity isn't in its own way, so it can be shifted onto part of its old footprint.
    if (occupant && occupant != &entity && !IsDecor(*occupant, DecorType::Obstacle)) return false;
    return IsLandOpen(cell);
  });
}

bool Grid::CheckPathMap(const Entity& entity, Vector2i position) const {
  return FootprintOf(entity, position).ForEachCell([&](Vector2i cell) { return !IsForbiddenByPath(entity, cell); });
}

std::vector<Entity*> Grid::GetIntersectedEntities(const Entity& entity) const {
  std::vector<Entity*> found;
  FootprintOf(entity).ForEachCell([&](Vector2i cell) {
    if (Entity* occupant = GetEntity(cell)) AddOnce(found, occupant);
  });
  return found;
}

std::vector<Entity*> Grid::CheckObstaclesUnderBuilding(const Entity& entity, Vector2i position) const {
  std::vector<Entity*> found;
  FootprintOf(entity, position).ForEachCell([&](Vector2i cell) {
    Entity* occupant = GetEntity(cell);
    if (occupant && IsDecor(*occupant, DecorType::Obstacle)) AddOnce(found, occupant);
  });
  return found;
}

bool IsAtRoad(const Grid& grid, const Entity& entity, Vector2i position) {
  // The callback holds as long as it meets no road, so the negation is true as soon as one cell
  // has one.
  return !FootprintOf(entity, position).Grown(1).ForEachCell([&](Vector2i cell) {
    Entity* occupant = grid.GetEntity(cell);
    return !occupant || !IsDecor(*occupant, DecorType::Road);
  });
}

bool HasRoomForRoad(const Grid& grid, const Entity& entity, Vector2i position) {
  IntRect own = FootprintOf(entity, position);
  auto isFree = [&](Vector2i cell) {
    // The entity may not be on the grid yet, so the cells it would take are ruled out by their
    // coordinates.
    bool isOwn = cell.x >= own.xmin && cell.x <= own.xmax && cell.y >= own.ymin && cell.y <= own.ymax;
    return !isOwn && !grid.GetEntity(cell) && grid.IsLandOpen(cell);
  };
  return !own.Grown(1).ForEachCell([&](Vector2i beside) {
    // Clearing and setting the lowest bit gives the 2 by 2 block around the cell, for negative
    // ones too: (5, -3) lies in 4 to 5 by -4 to -3. One block that is wholly free and open is
    // enough.
    IntRect road{beside.x & ~1, beside.y & ~1, beside.x | 1, beside.y | 1};  // it lies on every second cell
    return !road.ForEachCell(isFree);
  });
}

bool Grid::HaveRoad(const Entity& entity) const { return IsAtRoad(*this, entity, entity.IsometricData->Position()); }

void Grid::RecheckRoadsBeside(const Entity& road) const {
  if (!IsDecor(road, DecorType::Road)) return;
  // Gathered first, so that a building that touches the road with several cells is switched once.
  std::vector<Entity*> beside;
  FootprintOf(road).Grown(1).ForEachCell([&](Vector2i cell) {
    Entity* occupant = GetEntity(cell);
    if (occupant && occupant != &road && NeedsRoadNow(*occupant)) AddOnce(beside, occupant);
  });
  for (Entity* entity : beside) entity->SetEnabled(HaveRoad(*entity));
}

bool Grid::JoinsAt(const Entity& entity, Vector2i cell) const {
  Entity* occupant = GetEntity(cell);
  // A piece on its way to the warehouse doesn't join any more, even while the grid still holds it.
  return occupant && !occupant->IsFlyingToWarehouse && occupant->Data->mapData.smartConnectionId == entity.Data->mapData.smartConnectionId;
}

bool Grid::CheckXRoad(const Entity& entity, bool isLeft) const {
  auto& place = *entity.IsometricData;
  // Counted from the position, not from the edge of the footprint: a size of 3 gives 2, so the
  // columns at x - 2 and x + 2 are searched.
  int half = place.Size().x / 2 + 1;
  int x = place.Position().x + (isLeft ? -half : half);
  IntRect footprint = FootprintOf(entity);
  for (int y = footprint.ymin; y <= footprint.ymax; ++y) {
    if (JoinsAt(entity, {x, y})) return true;
  }
  return false;
}

bool Grid::CheckYRoad(const Entity& entity, bool isTop) const {
  auto& place = *entity.IsometricData;
  int half = place.Size().y / 2 + 1;
  // Top is the side of the smaller y.
  int y = place.Position().y + (isTop ? -half : half);
  IntRect footprint = FootprintOf(entity);
  for (int x = footprint.xmin; x <= footprint.xmax; ++x) {
    if (JoinsAt(entity, {x, y})) return true;
  }
  return false;
}

std::vector<DecorEntity*> Grid::GetClosestDecorWithBonus(const Entity& entity, int rad) const {
  IntRect footprint = FootprintOf(entity);
  std::vector<DecorEntity*> found;
  ForEachColumn(footprint.Grown(rad), [&](Vector2i cell) {
    auto* decor = dynamic_cast<DecorEntity*>(GetEntity(cell));
    if (!decor || !decor->Data->decorData->bonusData) return;
    // The longer of the two axes counts, so diagonal steps cost no more than straight ones. From a
    // footprint of 4 to 5 on both axes, cell (8, 6) is max(3, 1) = 3 away. A large decor is tried
    // at each of its cells in the area, so its nearest one decides.
    int distance = std::max(DistanceToSpan(cell.x, footprint.xmin, footprint.xmax), DistanceToSpan(cell.y, footprint.ymin, footprint.ymax));
    int reach = decor->Data->decorData->bonusData->radius;
    if (reach < 1 || reach < distance) return;
    if (std::find(found.begin(), found.end(), decor) == found.end()) found.push_back(decor);
  });
  return found;
}

std::vector<SimpleEntity*> Grid::GetClosestSimpleEntities(const DecorEntity& decor) const {
  auto& bonus = decor.Data->decorData->bonusData;
  // Without a bonus the search doesn't leave the decor's own footprint.
  int rad = bonus ? std::min(bonus->radius, SimpleEntity::MAX_DECOR_RAD) : 0;  // as far as a house looks for it
  std::vector<SimpleEntity*> found;
  ForEachColumn(FootprintOf(decor).Grown(rad), [&](Vector2i cell) {
    auto* house = dynamic_cast<SimpleEntity*>(GetEntity(cell));
    if (house && std::find(found.begin(), found.end(), house) == found.end()) found.push_back(house);
  });
  return found;
}

// Adds the entities of one id to what is here already, without events. Places are matched by row
// and column, not by logical cell, so both grids need the same indent for the cells to agree, and
// the source must be at least as large as this one.
void Grid::CopyFrom(const Grid& source, int entityId) {
  for (int row = 0; row < MAP_SIZE; ++row) {
    for (int column = 0; column < MAP_SIZE; ++column) {
      Entity* entity = source.entityMap[size_t(row) * source.MAP_SIZE + column].Get();
      if (entity && entity->Data->id == entityId) entityMap[size_t(row) * MAP_SIZE + column] = entity;
    }
  }
}

std::vector<std::vector<bool>> Grid::GetBizyMap() const {
  std::vector<std::vector<bool>> busy(MAP_SIZE, std::vector<bool>(MAP_SIZE));
  for (int row = 0; row < MAP_SIZE; ++row) {
    // Indexed by place, with y first: with an indent of 2, cell (1, 0) is at [2][3].
    for (int column = 0; column < MAP_SIZE; ++column) busy[row][column] = bool(entityMap[size_t(row) * MAP_SIZE + column]);
  }
  return busy;
}
