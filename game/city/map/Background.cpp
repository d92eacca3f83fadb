/*
 * Loads the scenery of a location step by step and tells what ground lies under a map pixel.
 * LoadNewLocation sets Rect, clears the old ground and awaits the surface map, the new ground, the
 * flowers and, for an expedition, its river and roads. GetSurfaceTypeAtPoint depends on that Rect
 * and surface map, and MakeHighWay does nothing without a ground. A preview of another location
 * hangs under an object of its own, but goes through the same highway manager.
 */
#include "game/city/map/Background.h"

#include "engine/base/Waits.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/map/Shore.h"
#include "game/city/map/SnowfallController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/profile/ProfileController.h"

namespace {

// A tile more to each side, so that an explorer who begins at the edge can stand in the middle of the screen.
::Rect RectOf(const ExpeditionData& expedition) {
  // The top edge lies at y = 0 and the land reaches down from there. An expedition of 10 by 10
  // gets 120 half tiles to each side of x = 0 and (20 - 2) * 12 = 216 half tiles of height.
  constexpr float cellsOfTile = 12;
  float half = float(expedition.width) * cellsOfTile * MapUtils::TileHalfSizeX;
  float height = float(2 * expedition.height - 2) * cellsOfTile * MapUtils::TileHalfSizeY;
  return {-half, -height, 2 * half, height};
}

}  // namespace

std::string Background::SeasonFolder(const std::string& locationId) {
  return BACKGROUNDS_FOLDER_PATH + ProfileController::Instance()->GetSeason(locationId);
}

// The parameters are taken by value because a coroutine keeps its own copies across co_await,
// while a reference could outlive what the caller passed.
RoutineOf<SceneObject*> Background::Instantiate(std::string path, Ref<SceneObject> parent) {
  auto request = ResourcesManager::Instance()->LoadAssetAsync<SceneObject>(path);
  Asset<SceneObject> tree = co_await request;
  if (tree) co_return &tree->CloneInto(parent.Get());
  Report::Error("there is no scenery " + path);
  co_return nullptr;
}

Routine Background::LoadNewLocation(std::string locationId, std::optional<ExpeditionData> expedition) {
  Rect = expedition ? RectOf(*expedition) : MapUtils::GetLocationRect(locationId);
  MainController::Instance()->LoaderManager().SetProgress(LoadingPoint::Background, 1);
  co_await NextFrame();

  if (background) background->Destroy();
  // The exchange leaves the member empty, ready for what InstantiateExpeditionStuff adds at the
  // end of this load.
  for (auto& thing : std::exchange(expedition_stuff, {})) thing->Destroy();
  auto surface = ResourcesManager::Instance()->LoadAssetAsync<Bitmap>(SeasonFolder(locationId) + locationId + "_area_map");
  surfaceTypeMap = co_await surface;

  Routine ground = InstantiateBackground(locationId);
  co_await std::move(ground);
  Routine flowers = InstantiateDecals(locationId);
  co_await std::move(flowers);
  if (!expedition) co_return;
  Routine stuff = InstantiateExpeditionStuff(locationId);
  co_await std::move(stuff);
}

Routine Background::InstantiateBackground(std::string locationId) {
  auto ground = Instantiate(SeasonFolder(locationId) + locationId + "_pref", &Object());
  background = co_await std::move(ground);
  // Set to null as well when the new ground has no shore, so that the one of the previous location
  // doesn't stay current.
  Shore::current = background ? background->Find<Shore>() : nullptr;
  // Snow hangs under the ground, so it needs one. It falls in winter and over "def" alone.
  if (!background || !ProfileController::Instance()->IsWinter() || locationId != "def") co_return;
  Routine snow = ShowSnow();
  co_await std::move(snow);
}

Routine Background::ShowSnow() {
  auto weather = Instantiate(SeasonFolder("def") + "Winter", background);
  SceneObject* snow = co_await std::move(weather);
  if (!snow) co_return;
  snow->FindInChildren<SnowfallController>()->CameraToFollow = &MapController::Instance()->CameraBehaviour->Camera();
  SnowfallController::InitSnowfall();
}

Routine Background::InstantiateDecals(std::string locationId) {
  // The flowers aren't children of the ground. The old ones last until the new ground has been
  // loaded, and go here.
  if (decals) decals->Destroy();
  auto flowers = Instantiate(SeasonFolder(locationId) + DECALS_FOLDER_PATH + locationId, &Object());
  decals = co_await std::move(flowers);
}

Routine Background::InstantiateExpeditionStuff(std::string locationId) {
  for (std::string postfix : {"_river", "_roads_pref"}) {
    std::string path = BACKGROUNDS_FOLDER_PATH + locationId + "/" + locationId + postfix;
    // River and roads are both optional. Asking first keeps Instantiate from reporting an error
    // for an expedition that has none.
    if (!ResourcesManager::Instance()->IsAssetExist(path)) continue;
    auto thing = Instantiate(path, &Object());
    SceneObject* made = co_await std::move(thing);
    if (made) expedition_stuff.push_back(made);
  }
}

void Background::MakeHighWay(const std::string& locationId) {
  if (background) highWayManager.Init(locationId, *background);
}

SurfaceType Background::GetSurfaceTypeAtPoint(Vector2i mapPixels) const {
  if (!surfaceTypeMap) return SurfaceType::whatever;
  // The place within Rect as a share from 0 to 1. A point outside is clamped and reads the nearest
  // edge of the bitmap.
  Vector2 part = glm::clamp((mapPixels.ToVector2() - Rect.Min()) / Rect.Size(), Vector2(0), Vector2(1));
  // A share of exactly 1 would give a column past the end: in a bitmap 100 wide it makes 100,
  // which is cut to 99.
  int column = std::min(int(part.x * float(surfaceTypeMap->width)), surfaceTypeMap->width - 1);
  int fromBelow = std::min(int(part.y * float(surfaceTypeMap->height)), surfaceTypeMap->height - 1);
  // Map pixels count upward, but the rows of the bitmap from the top: with 50 rows, the lowest
  // point of the land is row 49.
  int row = surfaceTypeMap->height - 1 - fromBelow;
  int red = surfaceTypeMap->pixels[(size_t(row) * surfaceTypeMap->width + column) * 4];
  // A level that isn't in the list, such as 66, counts as whatever and never becomes an enum value
  // without a name. A new SurfaceType must be added here, too.
  constexpr int known[] = {40, 41, 60, 65, 70, 100, 130, 140, 141, 150, 151, 220, 230, 255};
  return std::ranges::count(known, red) ? SurfaceType(red) : SurfaceType::whatever;
}

SceneObject& Background::LocationBuildingWindowLoadBackground(const std::string& locationId, Vector2 pivot,
                                                              const std::unordered_set<Vector2i>& availablePositions, Callback<> onLoaded) {
  SceneObject& preview = Object().Parent()->AddChild("Preview");
  preview.transform.SetPosition(pivot);
  auto& resources = *ResourcesManager::Instance();  // which may have none of it
  resources.TryInstantiateTemplate(SeasonFolder(locationId) + locationId + "_pref", &preview);
  // The ground is requested at once but the flowers later, so the preview is returned before they
  // are there. The lambda holds its own copy of onLoaded, since this call is over by then.
  resources.TryInstantiateTemplateAsync(SeasonFolder(locationId) + DECALS_FOLDER_PATH + locationId, &preview,
                                        {this, [onLoaded](SceneObject*) { onLoaded(); }});
  highWayManager.Init(locationId, preview, pivot, &availablePositions);
  return preview;
}
