/*
 * Keeps track of the land that the explorer can reach and of the obstacles at its border that can
 * be cleared. Init floods the map from the spawn point; later a removed obstacle or an unlocked
 * zone goes through UpdateMap, which carries the flood on and tells the clouds what to uncover.
 * mapPath holds the reached tiles, bizyMap the blocked ones and openedEntities the obstacles that
 * were touched; cloudsPathMap joins the reached tiles with those obstacles. Init has to come
 * first, since the search needs the zone manager it sets.
 */
#include "game/features/locations/ExpeditionPathMap.h"

#include <cmath>

#include "game/base/DebugController.h"
#include "game/base/Report.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/IntRect.h"
#include "game/city/map/MapController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/EntityData.h"
#include "game/features/locations/ZoneManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/LandIds.h"
#include "game/rules/records/DbLocations.h"

namespace {

constexpr int sight = 10;  // tiles around the explorer's land where things show through the clouds
constexpr int skyAbove = 72, skyBelow = 8, skyBeside = LandIds::side + 4;  // steps, which an upright screen shows around the smallest maps
// No diagonals, so the path can't slip between two obstacles that touch at a corner.
constexpr Vector2i neighbours[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};

Map& TheMap() { return *MapController::Instance()->Map; }
bool IsStatic(const Entity& entity) { return entity.Data->decorData && entity.Data->decorData->isStatic; }

template <class List, class T>
void AddOnce(List& list, const T& item) {
  if (std::ranges::find(list, item) == list.end()) list.push_back(item);
}

}  // namespace

ExpeditionPathMap::ExpeditionPathMap(const ExpeditionData& data)
    : data(data), mapPath(data.mapSize), cloudsPathMap(data.mapSize), riverMap(data.mapSize), riverBanks(data.mapSize) {}

void ExpeditionPathMap::Init(ZoneManager& zones) {
  // Set before Make, whose search asks it about locked zones.
  zoneManager = &zones;
  cloudsManager = std::make_unique<ExpeditionCloudsManager>(*this, zones);
  Tiles reached = Make(PlaceOf(data.Spawn()));
  auto near = NearTo(reached);
  if (!DebugController::Instance().NoExpeditionZones) cloudsManager->ShowClouds(GetNearestEntitiesList(near), GetNearestRiverList(near));
  Player::City().OnEntityRemoved.On(this, &ExpeditionPathMap::OnEntityRemoved);
  // A zone can border on the reached land anywhere, so the search starts again from all of it.
  // This also finds the obstacles that were left out while a part of them was locked.
  zones.OnZoneUnlocked().On(this, [this](int) { UpdateMap(GetMapPathList()); });
}

// Measures to the entity's position, so one at (3, 4) is 5 away from cell (0, 0). Of equally near
// ones the first in the list wins; without a candidate the result is null.
Entity* ExpeditionPathMap::NearestOpened(Vector2i cell) const {
  Entity* nearest = nullptr;
  double least = 0;
  for (auto& one : openedEntities) {
    if (!one || !one->EntityBehaviour || IsStatic(*one)) continue;
    Vector2i way = one->IsometricData->Position() - cell;
    double distance = std::hypot(way.x, way.y);
    if (!nearest || distance < least) nearest = one.Get(), least = distance;
  }
  return nearest;
}

bool ExpeditionPathMap::IsInside(Vector2i place) const { return IsWithin(place, 0, 0, 0); }

// As far as any screen looks.
bool ExpeditionPathMap::IsAround(Vector2i place) const { return IsWithin(place, skyBeside, skyAbove, skyBelow) && !IsInside(place); }

bool ExpeditionPathMap::IsEdge(Vector2i place) const {
  // Gives a ragged edge that depends on x alone, as the sine swings the width between 0 and 3
  // before it is cut to a whole number: x = 0 gives 1, x = 2 gives 2 and x = 5 gives 0.
  int frayed = int(1.5 + 1.5 * std::sin(double(place.x) * 0.9));
  return IsWithin(place, frayed, 2 * frayed, skyBelow) && !IsInside(place);
}

// A step to the side is as long as two upwards.
bool ExpeditionPathMap::IsWithin(Vector2i place, int beside, int above, int below) const {
  // The screen's rectangle stands askew on the grid: x + y grows downwards, x - y sideways. With
  // width 20 and height 30, place (25, 10) has the sum 35, within 19 to 77, and the difference 15,
  // below 20, so it is inside; (30, 5) has the same sum but the difference 25, so it is not.
  int width = LandIds::side * (data.width - 1), height = LandIds::side * (data.height - 1), sum = place.x + place.y;
  return sum >= width - 1 - above && sum < width + 2 * height - 2 + below && std::abs(place.x - place.y) < width + beside;
}

ExpeditionPathMap::Tiles ExpeditionPathMap::TilesOf(const Entity& entity) const {
  Tiles tiles;
  auto cells = IntRect::Footprint(entity.IsometricData->Position(), entity.IsometricData->Size());
  cells.ForEachCell([&](Vector2i cell) { tiles.push_back(PlaceOf(cell)); });
  return tiles;
}

bool ExpeditionPathMap::IsEntityAvailable(const Entity& entity) const {
  return std::ranges::find(openedEntities, &entity, [](auto& opened) { return opened.Get(); }) != openedEntities.end();
}

// Returns the tiles reached from the start but not the start itself, or none if the start lies
// outside the map.
ExpeditionPathMap::Tiles ExpeditionPathMap::Make(Vector2i start) {
  bizyMap = TileGrid(data.mapSize);
  bizyMap.ForEach([&](Vector2i place, bool) { bizyMap.Set(place, !IsInside(place) || TheMap().Grid.GetEntity(CellOf(place))); });
  BlockRiver();
  // Comes after the river and the entities, so that a path laid across them is free again.
  for (Vector2i cell : data.pathZone) bizyMap.Set(PlaceOf(cell), false);
  if (!mapPath.Contains(start)) return Report::Error("the explorer begins outside the map"), Tiles();
  mapPath.Set(start, true);
  Tiles reached = CheckNeighborhoods({start}, openedEntities);
  UpdateCloudsPathMap();
  return reached;
}

void ExpeditionPathMap::BlockRiver() {
  int outside = 0;
  for (Vector2i place : data.river) {
    if (riverMap.Contains(place)) riverMap.Set(place, true);
    else ++outside;
  }
  Report::ErrorIf(outside > 0, fmt::format("{} tiles of the river lie outside the map", outside));
  // The banks are blocked along with the water, one tile around it.
  riverBanks = riverMap.Widened(1);
  riverBanks.ForEach([this](Vector2i place, bool isWet) {
    if (isWet) bizyMap.Set(place, true);
  });
}

// Layer by layer. What stands in the way can be cleared, if none of it lies in a locked zone.
ExpeditionPathMap::Tiles ExpeditionPathMap::CheckNeighborhoods(Tiles border, Entities& opened) {
  Tiles reached;
  while (!border.empty()) {
    Tiles next;
    for (Vector2i place : border) {
      for (Vector2i step : neighbours) Look(place + step, next, opened);
    }
    reached.insert(reached.end(), next.begin(), next.end());
    border = std::move(next);
  }
  // Look has checked only the tile it touched, while an entity may reach into a locked zone with
  // another one.
  std::erase_if(opened, [this](auto& entity) { return !entity || !IsOpen(*entity); });
  return reached;
}

// The caller marks the tiles it starts from in mapPath; this marks the ones found after them. A
// free tile is marked as soon as it is seen, so a second neighbour can't add it to the layer
// again.
void ExpeditionPathMap::Look(Vector2i place, Tiles& border, Entities& opened) {
  if (!mapPath.Contains(place) || IsReached(place) || zoneManager->IsZoneLocked(CellOf(place))) return;
  if (!IsBizy(place)) {
    mapPath.Set(place, true);
    return border.push_back(place);
  }
  Ref<Entity> entity = TheMap().Grid.GetEntity(CellOf(place));
  // Blocked tiles without an entity, such as water, end the search here. A large entity is met
  // from several tiles but listed once.
  if (!entity || std::ranges::find(opened, entity) != opened.end()) return;
  opened.push_back(entity);
  if (entity->EditorId) Player::Events().ExpeditionObstaclePathAwailable(*entity->EditorId);
}

bool ExpeditionPathMap::IsOpen(const Entity& entity) const {
  return std::ranges::none_of(TilesOf(entity), [this](Vector2i place) { return zoneManager->IsZoneLockedByEntity(CellOf(place)); });
}

void ExpeditionPathMap::OnEntityRemoved(const Ref<Entity>& entity) {
  if (!entity || entity->Location != TheMap().CurrentLocation->id) return;
  std::erase(openedEntities, entity);
  Tiles freed = TilesOf(*entity);
  // Done even if nobody can get there yet, so that a later search finds the tiles free.
  for (Vector2i place : freed) bizyMap.Set(place, false);
  bool isWithinReach = std::ranges::any_of(
      freed, [this](Vector2i place) { return std::ranges::any_of(neighbours, [&](Vector2i step) { return IsReached(place + step); }); });
  if (!isWithinReach) return;
  // A tile in a zone that is still locked must not become part of the path.
  std::erase_if(freed, [this](Vector2i place) { return zoneManager->IsZoneLocked(CellOf(place)); });
  // The search looks only at neighbours of the tiles it is given, so these have to be marked here.
  for (Vector2i place : freed) mapPath.Set(place, true);
  UpdateMap(std::move(freed));
}

// The steps build on each other: the land found uncovers obstacles, these bring static things into
// sight, and all of that together decides how much of the river shows.
void ExpeditionPathMap::UpdateMap(Tiles freeTiles) {
  Entities newlyOpened;
  // The list starts empty, so the search also reports obstacles that were opened before; AddOnce
  // below keeps them from being listed twice.
  Tiles uncovered = CheckNeighborhoods(std::move(freeTiles), newlyOpened);
  auto uncover = [&](const Entity& entity) {
    Tiles tiles = TilesOf(entity);
    uncovered.insert(uncovered.end(), tiles.begin(), tiles.end());
  };
  for (auto& entity : newlyOpened) {
    uncover(*entity);
    AddOnce(openedEntities, entity);
  }
  // Comes after openedEntities has grown, since entities listed there are left out of the nearest
  // ones.
  Entities nearest = GetNearestEntitiesList(NearTo(uncovered));
  for (auto& entity : nearest) {
    if (IsStatic(*entity)) uncover(*entity);
  }
  // Reckoned anew, because the static things have widened what is uncovered.
  Tiles river = GetNearestRiverList(NearTo(uncovered));
  uncovered.insert(uncovered.end(), river.begin(), river.end());
  cloudsManager->UpdateClouds(newlyOpened, nearest, uncovered);
  UpdateCloudsPathMap();
}

void ExpeditionPathMap::UpdateCloudsPathMap() {
  // Starts afresh from the path, so the tiles of obstacles that are no longer listed don't linger.
  cloudsPathMap = mapPath;
  for (auto& entity : openedEntities) {
    if (!entity) continue;
    for (Vector2i place : TilesOf(*entity)) {
      if (!zoneManager->IsZoneLocked(CellOf(place))) cloudsPathMap.Set(place, true);
    }
  }
}

ExpeditionPathMap::Tiles ExpeditionPathMap::GetMapPathList() const {
  Tiles reached;
  mapPath.ForEach([&](Vector2i place, bool isReached) {
    if (isReached) reached.push_back(place);
  });
  return reached;
}

TileGrid<> ExpeditionPathMap::NearTo(const Tiles& tiles) const {
  TileGrid<> marked(data.mapSize);
  for (Vector2i place : tiles) marked.Set(place, true);
  return marked.Widened(sight);
}

// Leaves out the opened entities, so the list holds just those that are near but not yet within
// reach.
ExpeditionPathMap::Entities ExpeditionPathMap::GetNearestEntitiesList(const TileGrid<>& near) const {
  Entities nearest;
  near.ForEach([&](Vector2i place, bool isNear) {
    Ref<Entity> entity = isNear ? TheMap().Grid.GetEntity(CellOf(place)) : nullptr;
    if (entity && !IsEntityAvailable(*entity)) AddOnce(nearest, entity);
  });
  return nearest;
}

ExpeditionPathMap::Tiles ExpeditionPathMap::GetNearestRiverList(const TileGrid<>& near) const {
  TileGrid<> nearRiver(data.mapSize);
  riverMap.ForEach([&](Vector2i place, bool isRiver) { nearRiver.Set(place, isRiver && near.At(place)); });
  Tiles banks;
  // Widened after the choice, so a river tile in sight brings its banks along even where they are
  // out of sight themselves.
  nearRiver.Widened(1).ForEach([&](Vector2i place, bool isNear) {
    if (isNear) banks.push_back(place);
  });
  return banks;
}

ExpeditionPathMap::TutorMap ExpeditionPathMap::GetTutorBizyMap() const {
  // Both grids are copies, so the marks below don't change the map's own state.
  TutorMap map{riverBanks, mapPath};
  for (Entity* entity : Player::City().EntitiesIn(TheMap().CurrentLocation->id)) {
    if (!IsStatic(*entity)) continue;
    for (Vector2i place : TilesOf(*entity)) map.bizy.Set(place, true);
  }
  mapPath.ForEach([&](Vector2i place, bool isReached) {
    if (isReached) map.bizy.Set(place, true);
  });
  for (auto& entity : openedEntities) {
    if (!entity || IsStatic(*entity)) continue;  // nobody can clear that
    for (Vector2i place : TilesOf(*entity)) map.destination.Set(place, true);
  }
  return map;
}
