#pragma once
#include "engine/base/Streams.h"
#include "game/city/map/ExpeditionData.h"
#include "game/features/locations/ExpeditionCloudsManager.h"

class Entity;
class ZoneManager;

// How far the explorer of an expedition has come: the tiles that he has reached, and the things at their edge, which the player can clear
// next. It grows whenever something goes or a zone opens. All places are those of the grids.
class ExpeditionPathMap : public Living {
 public:
  using Tiles = std::vector<Vector2i>;
  using Entities = std::vector<Ref<Entity>>;

  explicit ExpeditionPathMap(const ExpeditionData& data);
  ~ExpeditionPathMap() { EndLife(); }
  void Init(ZoneManager& zones);

  bool IsAvailable(Vector2i cell) const { return cloudsPathMap.At(PlaceOf(cell)); }  // free of clouds
  bool IsEntityAvailable(const Entity& entity) const;
  bool IsBizy(Vector2i place) const { return bizyMap.At(place); }
  bool IsReached(Vector2i place) const { return mapPath.At(place); }
  Entity* NearestOpened(Vector2i cell) const;  // null if there is nothing to clear
  const TileGrid<>& CloudsPathMap() const { return cloudsPathMap; }

  // For whoever shows the player a way: what is in it, and where it may end.
  struct TutorMap {
    TileGrid<> bizy, destination;
  };
  TutorMap GetTutorBizyMap() const;

  Vector2i PlaceOf(Vector2i cell) const { return cell + Vector2i::one * data.indent; }
  Vector2i CellOf(Vector2i place) const { return place - Vector2i::one * data.indent; }
  Tiles TilesOf(const Entity& entity) const;  // in the grid
  bool IsInside(Vector2i place) const;        // where the expedition takes place
  bool IsAround(Vector2i place) const;        // seen around it, where nobody ever goes
  bool IsEdge(Vector2i place) const;          // so near to it that the clouds leave free land there, frayed as they are

 private:
  bool IsWithin(Vector2i place, int beside, int above, int below) const;
  Tiles Make(Vector2i start);
  void BlockRiver();
  Tiles CheckNeighborhoods(Tiles border, Entities& opened);
  void Look(Vector2i place, Tiles& border, Entities& opened);
  bool IsOpen(const Entity& entity) const;
  void UpdateMap(Tiles freeTiles);
  void UpdateCloudsPathMap();
  Tiles GetMapPathList() const;
  TileGrid<> NearTo(const Tiles& tiles) const;
  Entities GetNearestEntitiesList(const TileGrid<>& near) const;
  Tiles GetNearestRiverList(const TileGrid<>& near) const;
  void OnEntityRemoved(const Ref<Entity>& entity);

  const ExpeditionData data;
  Ref<ZoneManager> zoneManager;
  TileGrid<> mapPath, cloudsPathMap, bizyMap, riverMap;
  TileGrid<> riverBanks;  // the river and what touches it
  Entities openedEntities;
  std::unique_ptr<ExpeditionCloudsManager> cloudsManager;
};
