/*
 * Works out which zones of the current expedition map are locked, and announces those that open.
 * The constructor builds the zones from the map's data, keeping only locks that still stand, and
 * subscribes to removed entities and finished buildings. Init must follow: it announces what is
 * open already and starts the path map, which is given this object. Later OnEntityRemoved strikes
 * off locks, while the queries turn a cell into a zone through the shifted grid.
 */
#include "game/features/locations/ZoneManager.h"

#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/IntRect.h"
#include "game/city/map/MapController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

const std::string& Here() { return MapController::Instance()->Map->CurrentLocation->id; }

// A building stops locking once it is finished, though it stays on the map; anything else locks
// for as long as it exists.
bool StillLocks(int editorId) {
  return Player::City().Entities.HaveEntity([editorId](Entity& entity) {
    if (entity.EditorId != editorId || entity.Location != Here()) return false;
    auto* building = dynamic_cast<BuildingEntity*>(&entity);
    return !building || !building->IsBuildingFinished();
  });
}

}  // namespace

bool ZoneManager::ZoneLockData::RemoveEntity(int editorId) {
  std::erase(lockingEntities, editorId);
  return lockingEntities.empty();
}

// It hears of what goes before the path map does: a zone opens before anybody walks into it.
ZoneManager::ZoneManager(const ExpeditionData& data) : indent(data.indent), zoneIdByTile(data.mapSize), pathMap(data) {
  current = this;
  Player::City().OnEntityRemoved.On(this, &ZoneManager::OnEntityRemoved);
  // A finished building goes the same way as a removed entity, in step with StillLocks.
  Player::Events().OnBuildingFinished.On(this, [this](const Ref<BuildingEntity>& building) { OnEntityRemoved(building.Get()); });
  for (auto& zone : data.zones) AddZone(zone);
}

void ZoneManager::AddZone(const ExpeditionZoneData& zone) {
  // The grid answers 0 for a cell without a zone, so no zone may have that id.
  if (zone.id == 0 || GetZoneData(zone.id)) throw std::invalid_argument(fmt::format("zone {} can't be there, or is there twice", zone.id));
  int outside = 0;
  for (Vector2i cell : zone.tiles) {
    // Cells may be negative, places in the grid may not. With an indent of 2, cell (-2, 3) becomes
    // place (0, 5), while (-3, 3) becomes (-1, 5) and is counted as outside.
    Vector2i place = cell + Vector2i::one * indent;
    if (zoneIdByTile.Contains(place)) zoneIdByTile.Set(place, zone.id);
    else ++outside;
  }
  Report::ErrorIf(outside > 0, fmt::format("zone {} has {} tiles outside the map", zone.id, outside));
  ZoneLockData lock{.zoneId = zone.id, .AlwaysClouded = zone.AlwaysClouded, .AlwaysClosed = zone.AlwaysClosed};
  std::ranges::copy_if(zone.lockedBy, std::back_inserter(lock.lockingEntities), StillLocks);
  zones.push_back(std::move(lock));
  for (int editorId : zone.lockedBy) zonesByLockingEntity[editorId].push_back(zone.id);
}

void ZoneManager::Init() {
  for (auto& zone : zones) {
    if (!zone.IsLockedByEntity()) Player::Events().ExpeditionZoneOpened(zone.zoneId);
  }
  pathMap.Init(*this);
}

// The pointer leads into the vector, which grows only while the constructor runs.
const ZoneManager::ZoneLockData* ZoneManager::GetZoneData(int zoneId) const {
  auto found = std::ranges::find(zones, zoneId, &ZoneLockData::zoneId);
  return found == zones.end() ? nullptr : &*found;
}

// Counts zones that are always closed as well, which IsZoneLockedByEntity leaves out.
bool ZoneManager::IsZoneLocked(Vector2i cell) const {
  auto* zone = ZoneAt(cell);
  return zone && (zone->AlwaysClosed || zone->IsLockedByEntity());
}

bool ZoneManager::IsZoneLockedByEntity(Vector2i cell) const {
  auto* zone = ZoneAt(cell);
  return zone && zone->IsLockedByEntity();
}

bool ZoneManager::IsZoneAlwaysClouded(Vector2i cell) const {
  auto* zone = ZoneAt(cell);
  return zone && zone->AlwaysClouded;
}

bool ZoneManager::IsZoneAlwaysLocked(Vector2i cell) const {
  auto* zone = ZoneAt(cell);
  return zone && zone->AlwaysClosed;
}

bool ZoneManager::IsLocked(const Entity& entity) const {
  return !pathMap.IsEntityAvailable(entity) || IsLocked(entity.IsometricData->Position());
}

// Tests the whole footprint, where IsLocked tests only the entity's position.
bool ZoneManager::CanClickOnMapObject(const Entity& entity) const {
  auto cells = IntRect::Footprint(entity.IsometricData->Position(), entity.IsometricData->Size());
  return cells.ForEachCell([this](Vector2i cell) { return !IsLocked(cell); });
}

// Whatever can be cleared now goes first.
Entity* ZoneManager::FirstLockBefore(const Entity& entity) const {
  auto* zone = ZoneAt(entity.IsometricData->Position());
  Entity* first = nullptr;
  for (int editorId : zone ? zone->lockingEntities : std::vector<int>()) {
    auto* lock = Player::City().Entities.FirstOrDefault([&](Entity& one) { return one.EditorId == editorId && one.Location == Here(); });
    if (lock && pathMap.IsEntityAvailable(*lock)) return lock;
    // Remembered as the answer in case no lock can be reached.
    if (!first) first = lock;
  }
  return first;
}

// Each thing opens its zones once.
void ZoneManager::OnEntityRemoved(const Ref<Entity>& entity) {
  if (!entity || !entity->EditorId || entity->Location != Here()) return;
  int editorId = *entity->EditorId;
  // Extracting the entry means that a building which is finished and later removed finds nothing
  // the second time.
  auto opened = zonesByLockingEntity.extract(editorId);
  if (opened.empty()) return;
  for (int zoneId : opened.mapped()) {
    auto zone = std::ranges::find(zones, zoneId, &ZoneLockData::zoneId);
    // With locks 5 and 8, the loss of 5 leaves the zone shut; only the loss of 8 as well empties
    // the list and announces it.
    if (!zone->RemoveEntity(editorId)) continue;
    Player::Events().ExpeditionZoneOpened(zoneId);
    onZoneUnlocked.Next(zoneId);
  }
}
