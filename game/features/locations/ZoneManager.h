#pragma once
#include <map>

#include "game/features/locations/ExpeditionPathMap.h"

class BuildingEntity;

// The zones of the expedition map on show, and what still locks them. Nothing stores that: it follows from what stands there.
class ZoneManager : public Living {
 public:
  struct ZoneLockData {
    int zoneId = 0;
    std::vector<int> lockingEntities;  // editor ids
    bool AlwaysClouded = false, AlwaysClosed = false;

    bool IsLockedByEntity() const { return !lockingEntities.empty() || AlwaysClouded; }
    bool RemoveEntity(int editorId);  // true if it was the last one
    std::string ToString() const { return fmt::format("[{}] lockedBy {} entities", zoneId, lockingEntities.size()); }
  };

  explicit ZoneManager(const ExpeditionData& data);
  ~ZoneManager() { EndLife(); }
  void Init();  // tells which zones are open, and finds out how far one can walk

  static Present<ZoneManager> Current() { return current.Get(); }  // null elsewhere
  Stream<int> OnZoneUnlocked() const { return onZoneUnlocked; }

  // All of these take cells.
  int GetZoneId(Vector2i cell) const { return zoneIdByTile.At(cell + Vector2i::one * indent); }  // 0 if there is none
  const ZoneLockData* GetZoneData(int zoneId) const;
  bool IsZoneLocked(Vector2i cell) const;
  bool IsZoneLockedByEntity(Vector2i cell) const;
  bool IsZoneAlwaysClouded(Vector2i cell) const;
  bool IsZoneAlwaysLocked(Vector2i cell) const;
  bool IsLocked(Vector2i cell) const { return IsZoneLocked(cell) || !pathMap.IsAvailable(cell); }  // or under clouds
  bool IsLocked(const Entity& entity) const;
  bool CanClickOnMapObject(const Entity& entity) const;  // none of its cells is locked
  Entity* FirstLockBefore(const Entity& entity) const;   // of what keeps its zone closed; null if that is open

  bool IsBizy(Vector2i place) const { return pathMap.IsBizy(place); }
  const ExpeditionPathMap& PathMap() const { return pathMap; }

 private:
  const ZoneLockData* ZoneAt(Vector2i cell) const { return GetZoneData(GetZoneId(cell)); }
  void AddZone(const ExpeditionZoneData& zone);
  void OnEntityRemoved(const Ref<Entity>& entity);

  static inline Ref<ZoneManager> current;

  int indent;
  TileGrid<int> zoneIdByTile;
  std::vector<ZoneLockData> zones;                       // as the map has them
  std::map<int, std::vector<int>> zonesByLockingEntity;  // by editor id
  Subject<int> onZoneUnlocked;
  ExpeditionPathMap pathMap;
};
