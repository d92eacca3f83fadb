/*
 * Covers the land out of reach with square clouds and takes them away as it opens. cloudsMap says
 * where clouds belong, cloudByPlace holds the number of the cloud lying on a tile, and clouds
 * keeps the tiles and the view for each number. ShowClouds builds the first cover, and
 * UpdateClouds then shows entities and uncovers tiles. The flags in cloudsMap have to be right
 * before clouds are laid, because TryGetSize decides by them.
 */
#include "game/features/locations/ExpeditionCloudsManager.h"

#include <unordered_set>

#include "engine/animate/Tween.h"
#include "engine/draw/Renderer.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapSortingData.h"
#include "game/city/map/MapUtils.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/EntityData.h"
#include "game/features/locations/ZoneManager.h"
#include "game/rules/records/DbLocations.h"

namespace {

constexpr const char* CLOUD = "Prefabs/Map/MapBackgrounds/clouds/cloud";
constexpr int landAround = 60;  // tiles, for what is seen beside and above the map
constexpr int largestRefill = 5;
const Color inMist = Color::White.WithAlpha(0.35f);

template <class Call>
void ForEachNear(Vector2i place, int reach, Call call) {
  // Visits a square with the place itself in the middle: a reach of 2 gives 25 tiles.
  for (int y = -reach; y <= reach; ++y) {
    for (int x = -reach; x <= reach; ++x) call(place + Vector2i(x, y));
  }
}

EntityView* ViewOf(const Entity& entity) { return entity.EntityBehaviour ? entity.EntityBehaviour->EntityView.get() : nullptr; }

}  // namespace

ExpeditionCloudsManager::ExpeditionCloudsManager(const ExpeditionPathMap& paths, const ZoneManager& zones)
    : paths(paths), zoneManager(zones), cloudsMap(paths.CloudsPathMap().Size(), landAround), cloudByPlace(cloudsMap.Size(), landAround) {}

ExpeditionCloudsManager::~ExpeditionCloudsManager() {
  for (auto& [id, cloud] : clouds) {
    // The views hang in the scene under the map, so they don't go with this object by themselves.
    if (cloud.view) cloud.view->Object().Destroy();
  }
}

void ExpeditionCloudsManager::ShowClouds(const Entities& nearest, const Tiles& riverTiles) {
  std::unordered_set<Entity*> hidden;
  Tiles free;
  auto& grid = MapController::Instance()->Map->Grid;
  cloudsMap.ForEach([&](Vector2i place, bool) {
    Vector2i cell = paths.CellOf(place);
    // Land around the map is clouded without asking for zones. A place neither around nor inside
    // gets no cloud.
    if (paths.IsAround(place)) return cloudsMap.Set(place, true);
    if (!paths.IsInside(place)) return;
    if (paths.IsAvailable(cell) && !zoneManager.IsZoneAlwaysClouded(cell)) return free.push_back(place);
    cloudsMap.Set(place, true);
    Entity* entity = grid.GetEntity(cell);
    // An entity on several tiles is met several times, and the set keeps it once.
    if (entity && !paths.IsEntityAvailable(*entity)) hidden.insert(entity);
  });
  // Needs the finished flags, because it counts clouded neighbours. It also comes before any cloud
  // is laid, so the edges stay bare from the start.
  for (Vector2i place : EdgesOf(free)) cloudsMap.Set(place, false);
  // The nearest entities are shown in mist or in full, so they must not be made transparent below.
  for (auto& entity : nearest) hidden.erase(entity.Get());
  ShowNearest(nearest);
  cloudsMap.ForEach([&](Vector2i place, bool) {
    // Each tile tries for a cloud of 2 to 4 tiles a side. Tiles already covered by an earlier one
    // give 0.
    int size = TryGetSize(place, 2 + Chance::Below(3));
    if (size > 0) MakeCloud(place, size);
  });
  for (Entity* entity : hidden) {
    auto* view = ViewOf(*entity);
    if (!view) continue;
    view->SetAlpha(0);
    view->EnableColliderByCloudsManager(false);
  }
  // Comes last, as it removes whole clouds over the river and lays smaller ones on the rest of
  // their tiles.
  RemoveClouds(riverTiles);
}

void ExpeditionCloudsManager::UpdateClouds(const Entities& newlyOpened, const Entities& nearest, const Tiles& uncovered) {
  ShowEntities(newlyOpened);
  ShowNearest(nearest);
  RemoveClouds(uncovered);
}

void ExpeditionCloudsManager::ShowEntities(const Entities& entities) {
  for (auto& entity : entities) {
    MakeEntityColorTween(*entity, Color::White);
    if (auto* view = ViewOf(*entity)) view->EnableColliderByCloudsManager(true);
  }
}

// What is there for good looks as it is; the rest keeps its secret and can't be touched.
void ExpeditionCloudsManager::ShowNearest(const Entities& entities) {
  for (auto& entity : entities) {
    bool isStatic = entity->Data->decorData && entity->Data->decorData->isStatic;
    MakeEntityColorTween(*entity, isStatic ? Color::White : inMist);
    auto* view = ViewOf(*entity);
    if (view && !isStatic) view->EnableColliderByCloudsManager(false);
  }
}

void ExpeditionCloudsManager::MakeEntityColorTween(const Entity& entity, const Color& to) {
  Ref<EntityView> view = ViewOf(entity);
  if (!view) return;
  // The fade starts from the colour the view has at the moment, so an entity in mist brightens
  // from there.
  auto get = [view] { return view->Renderer().GetColor(); };
  auto set = [view](Color color) { view->Renderer().SetColor(color); };
  Tween::To<Color>(get, set, to, 1).BindTo(view.Get());
}

// The edge of the map beside free land, and what is too small for a cloud of its own: a corner that nobody reaches.
ExpeditionCloudsManager::Tiles ExpeditionCloudsManager::EdgesOf(const Tiles& free) const {
  constexpr int reach = 3, smallest = 6;
  auto countAround = [this](Vector2i place) {
    int count = 0;
    // The tile counts itself. A lone patch of 2 by 2 gives 4 and is dropped, while one of 3 by 3
    // gives 9 for each of its tiles and stays.
    ForEachNear(place, 2, [&](Vector2i near) { count += cloudsMap.At(near); });
    return count;
  };
  Tiles edges;
  for (Vector2i place : free) {
    ForEachNear(place, reach, [&](Vector2i near) {
      // A tile near several free ones is listed several times; its flag is then just cleared
      // again.
      if (cloudsMap.At(near) && (paths.IsEdge(near) || countAround(near) < smallest)) edges.push_back(near);
    });
  }
  return edges;
}

// Each cloud over one of these goes. What else it has covered gets new ones.
void ExpeditionCloudsManager::RemoveClouds(Tiles tiles) {
  Tiles freed;
  // The flags go first, since EdgesOf counts what is still clouded around these tiles.
  for (Vector2i place : tiles) cloudsMap.Set(place, false);
  Tiles edges = EdgesOf(tiles);
  for (Vector2i place : edges) cloudsMap.Set(place, false);
  tiles.insert(tiles.end(), edges.begin(), edges.end());
  for (Vector2i place : tiles) {
    // A tile listed twice, or one whose cloud has gone with another tile, has the number 0 by now
    // and is skipped.
    auto gone = clouds.extract(cloudByPlace.At(place));
    if (gone.empty()) continue;
    auto& [view, covered] = gone.mapped();
    // All tiles of the cloud are released, also those that stay clouded. Otherwise TryGetSize
    // would take them for covered and leave holes.
    for (Vector2i tile : covered) cloudByPlace.Set(tile, 0);
    freed.insert(freed.end(), covered.begin(), covered.end());
    // The old view fades on its own after its tiles have been given up, so the new clouds already
    // appear beneath or over it.
    if (view) Tween::Fade(*view, 0, 1.5f).OnComplete(view.Get(), [view = view](Renderer*) { view->Object().Destroy(); });
  }
  for (Vector2i place : freed) {
    // Freed tiles whose flag was cleared give 0 here, and so do those that a new cloud of this
    // loop has covered.
    int size = TryGetSize(place, largestRefill);
    if (size == 0) continue;
    auto* cloud = MakeCloud(place, size);
    if (!cloud) continue;
    cloud->SetColor(Color::White.WithAlpha(0));
    Tween::Fade(*cloud, 1, 1);
  }
}

// Finds the largest square with its lowest x and y at the given tile where clouds belong and none
// lies yet. It starts with the most allowed and shrinks: if only the tile two to the right is
// covered, the result is 2. It is 0 if the first tile itself won't do.
int ExpeditionCloudsManager::TryGetSize(Vector2i first, int most) const {
  auto isBare = [&](int size) {
    for (int y = 0; y < size; ++y) {
      for (int x = 0; x < size; ++x) {
        Vector2i place = first + Vector2i(x, y);
        if (!cloudsMap.At(place) || IsCovered(place)) return false;
      }
    }
    return true;
  };
  while (most > 0 && !isBare(most)) --most;
  return most;
}

Renderer* ExpeditionCloudsManager::MakeCloud(Vector2i first, int size) {
  // Numbers are raised before use, and 0 is written where no cloud lies.
  Cloud& cloud = clouds[++lastCloud];
  // The tiles are recorded even if there is no view, so the callers have to expect null.
  cloud.view = ShowCloud(first, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      cloud.tiles.push_back(first + Vector2i(x, y));
      cloudByPlace.Set(cloud.tiles.back(), lastCloud);
    }
  }
  return cloud.view.Get();
}

Renderer* ExpeditionCloudsManager::ShowCloud(Vector2i first, int size) const {
  auto resources = ResourcesManager::Instance();
  if (!resources) return nullptr;
  auto& map = *MapController::Instance()->Map;
  auto* view = resources->InstantiateTemplate<Renderer>(CLOUD + std::to_string(1 + Chance::Below(3)), map.Object().Child("Roads"));
  Vector2i cell = paths.CellOf(first);
  Vector2 corner(MapUtils::MakePixelsFromIsometric(cell));
  auto& place = view->Object().transform;
  place.SetLocalPosition(corner - Vector2(0, MapUtils::TileHalfSizeY * float(size)));
  // The size grows with the side of the square: 3 tiles give a scale of 1.2, and 5 give 2.
  place.SetLocalScale(float(size) * 1.2f / 3);
  // The layer comes from the first tile, the order from one near the middle: a side of 5 moves it
  // by 2 cells each way, 4 by 1, and 2 not at all.
  view->SetSorting(MapSortingData::GetOrder(cell, map.CurrentLocation->id),
                   MapSortingData::GetSimpleSortingOrder((cell + Vector2i::one * ((size - 1) / 2)).ToVector2()) + 2);
  return view;
}
