/*
 * Runs the map on show: it loads one location at a time, keeps the list of entities whose views
 * stand on it, and decides where the camera goes and when clouds appear. OnCreate turns the load
 * events into streams; Init connects the camera and needs MapController to have one by then. Reuse
 * puts a new load in the place of a running one. AddEntity and OnRemoveEntity keep allEntities and
 * removals in step, and ForceClearMap empties both.
 */
#include "game/city/map/Map.h"

#include "engine/base/Retire.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/loading/LocationLoad.h"
#include "game/city/map/Background.h"
#include "game/city/map/CloudsBehaviour.h"
#include "game/city/map/ExplorerPlace.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityEditModeController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/IPlacementActions.h"
#include "game/city/placement/PlacementRenderer.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/ProfileController.h"
#include "game/ui/ITutorials.h"
#include "game/ui/WindowManager.h"

Map::Map() = default;
Map::~Map() { EndLife(); }

void Map::OnDestroy() {
  StopLoading();
  PlacementRenderer::ClearIndexes();
}

void Map::OnCreate() {
  EntityPlaceManager = std::make_unique<::EntityPlaceManager>(*this);
  OnLocationStartLoad.On(this, [this](const std::string& id, bool isFriend) { locationStartLoad.Next({id, isFriend}); });
  OnLocationLoaded.On(this, [this](const std::string& id, bool isFriend) { locationLoaded.Next({id, isFriend}); });
  // currentLocation begins with def, holds no location from the start of a load and gets the new
  // one once it has loaded, so a listener can tell that a change is under way.
  locationStartLoad.On(this, [this] { currentLocation.Next({}); });
  locationLoaded.On(this, [this](const LocationLoadEvent& loaded) { currentLocation.Next(loaded); });
}

void Map::Init() {
  allEntities.clear();
  for (auto* name : {"Expansions", "Background", "Units"}) {
    if (SceneObject* child = Object().Child(name)) objectsBackground.push_back(child);
  }
  auto& windows = Windows();
  windows.OnCameraStop.On(this, [this] { OnCameraRuns(false); });
  windows.OnCameraStart.On(this, [this] { OnCameraRuns(true); });
  auto& camera = *MapController::Instance()->CameraBehaviour;
  camera.OnCameraOversized.On(this, &Map::OnCameraOversized);
  camera.OnZoomChanged.On(this, &Map::OnZoomChanged);
}

Stream<Unit> Map::ObserveLocationLoaded(bool afterFirstTutor) const {
  // CombineLatest stays silent until both sides have spoken and then answers each new value, so a
  // location that loads before the game is ready is announced when the game is.
  auto loaded = locationLoaded.CombineLatest(MainController::Instance()->GameFullyLoadedObservable()).SelectUnit();
  if (!afterFirstTutor) return loaded;
  return loaded.CombineLatest(ITutorials::Current().StartTutorFinishedObservable()).SelectUnit();
}

Running Map::Reuse(const DbLocation& location, bool isFriend) {
  StopLoading();
  // IsLoading needs this false as well as a load; left true from the last location, it would hide
  // the new load.
  IsLoaded = false;
  MainController::SetScreenSleepEnabled(false);
  load = std::make_unique<LocationLoad>(*this, location, isFriend);
  loading = Start(MainController::Instance()->LoaderManager().OrEndSession(load->Run()));
  return loading;
}

void Map::StopLoading() {
  if (!load) return;
  loading.Stop();  // first: what is called off now would let it go on
  load->Cancel();
  Retire(std::move(load));
}

EntityController* Map::Registry() const {
  return IsFriend ? FriendProfileController::Instance()->EntityController.get() : ProfileController::Instance()->entityController.get();
}

// A location that loads again keeps its land.
Routine Map::UpdateBackground(std::string locationId) {
  // The name decides whether the land may stay, so the object that Instantiate gives must bear it:
  // valley_background for valley.
  std::string name = locationId + "_background";
  if (background && background->name == name) co_return;
  if (background) background->Destroy();
  auto land = Background::Instantiate(Background::PathOfLand(locationId), &Object());
  background = co_await std::move(land);
}

SceneObject* Map::LayerOf(const Entity& entity) const {
  auto& data = *entity.Data;
  if (data.buildingData) return Object().Child(data.buildingData->isMapObject ? "MapObjects" : "Buildings");
  if (!data.decorData) return nullptr;
  if (data.decorData->type == DecorType::Road) return Object().Child("Roads");
  return Object().Child(data.decorData->type == DecorType::Obstacle ? "Obstacles" : "Decor");
}

void Map::AddEntity(EntityBehaviour& behaviour) {
  Entity& entity = *behaviour.Entity;
  if (SceneObject* layer = LayerOf(entity)) behaviour.Object().SetParent(layer, SceneObject::Keep::PlaceInParent);
  behaviour.Object().name = entity.Data->viewData.model;
  // Raised at each call, also when a known entity is set down again. At the first call the entity
  // isn't in Entities() yet.
  OnEntityAdd.Raise(&behaviour);
  // try_emplace adds an empty subscription only for an entity not yet known, so a building set
  // down twice stands once in allEntities and is followed once.
  auto [removal, isNew] = removals.try_emplace(&entity);
  if (!isNew) return;  // it comes again when it is set down
  allEntities.push_back(&entity);
  removal->second = entity.OnDestroyEventView.On(this, &Map::OnRemoveEntity);
}

void Map::OnRemoveEntity(const Ref<Entity>& entity) {
  std::erase(allEntities, entity);
  // The entry must exist, as mapped() on an empty node is undefined. AddEntity makes it before it
  // subscribes.
  removals.extract(entity.Get()).mapped().End();
}

Routine Map::ClearMapAndHash() {
  ForceClearMap();
  co_await NextFrame();
  if (auto resources = ResourcesManager::Instance()) resources->ClearMaterialsHash();
  OnMapCleared.Raise();
}

void Map::ForceClearMap() {
  // The subscriptions end before the views go; otherwise DestroyView could lead to OnRemoveEntity,
  // which would look for an entry already taken out. The exchange empties the members first, so
  // the loops walk lists that nobody else changes.
  for (auto& [entity, removal] : std::exchange(removals, {})) removal.End();
  for (auto& entity : std::exchange(allEntities, {})) {
    if (entity) entity->DestroyView();
  }
}

void Map::FixEntitiesOnDisabledPath(const std::vector<Entity*>& entities) {
  for (Entity* entity : entities) {
    auto& data = *entity->Data;
    bool staysAnyway = entity->Stored() || !data.mapData.isStorable ||
                       (data.buildingData && (data.buildingData->isMapObject || data.buildingData->type == BuildingType::Yacht));
    if (staysAnyway || Grid.CheckPathMap(*entity, entity->IsometricData->Position())) continue;
    // Set before the request is made from the entity, so that the request finds it stored.
    entity->SetStored(true);
    Send<SaveEntityRequest>(*entity);
  }
}

void Map::ShowAllAnimations() {
  for (auto& entity : allEntities) entity->EntityBehaviour->EntityView->StartAnimation(entity->State());
}

void Map::RecalculateAllBonuses() {
  for (auto& entity : allEntities) {
    if (auto* house = dynamic_cast<SimpleEntity*>(entity.Get())) house->UpdateBonus();
  }
}

bool Map::IsLockedByLockController(int entityId) const { return lockController && lockController->IsLocked(entityId); }
bool Map::IsExpedition() const { return CurrentLocation && CurrentLocation->isExpedition; }

bool Map::IsInPreview(const Entity& entity) const {
  // With the player's own def on show, a friend's entity and one in the player's valley both count
  // as previews.
  return CurrentLocation && (IsFriend != entity.IsFriend || CurrentLocation->id != entity.Location);
}

Vector2i Map::GetMapArrayDimensions(const DbLocation& location) const {
  // Goes by the location asked for, not by CurrentLocation. For an expedition, expeditionData must
  // be filled by then.
  if (location.isExpedition) return {expeditionData->mapSize, expeditionData->indent};
  return Grid::DimensionsOf(location);
}

Vector2i Map::GetCamCenterPosition(const std::string& locationId) const {
  // For a newcomer the home building is passed over, and his own def shows cell 51, 89 instead.
  bool isNewcomer = !ITutorials::Current().IsStartTutorFinished();
  if (!isNewcomer) {
    Entity* home = Registry()->GetEntityByEntityId(MapController::HOME_ENTITY_ID, false);
    if (home && !home->Stored() && home->Location == locationId) return home->IsometricData->Position();
  }
  if (locationId == "def") return IsFriend ? Vector2i(30, 98) : isNewcomer ? Vector2i(51, 89) : Vector2i(51, 88);
  if (locationId == "valley" && !IsFriend) {
    // LockObject names the building only until it is finished; after that the valley falls through
    // to the lines below.
    auto lock = LocationsController::LockObject(locationId);
    Entity* building = lock ? Registry()->GetEntityByEntityId(*lock, false) : nullptr;
    if (building) return building->IsometricData->Position();
  }
  // IsExpedition looks at CurrentLocation, not at the id passed in, so that must be set first.
  // value_or works out Spawn() even when a place was loaded, so expeditionData is needed either
  // way.
  if (IsExpedition()) return ExplorerPlace::Load(locationId).value_or(expeditionData->Spawn());
  return {30, 30};
}

void Map::SetCamToCenter(const std::string& locationId) {
  auto& camera = *MapController::Instance()->CameraBehaviour;
  camera.Stop();  // it may still be on its way through another location
  camera.ScrollCameraTo(GetCamCenterPosition(locationId), 0);
}

void Map::SetVisible(bool visible) {
  for (SceneObject* child : Object().ChildList()) child->SetActive(visible);
}

// A window may have put a still picture in the place of the city.
void Map::OnCameraRuns(bool runs) {
  for (auto& object : objectsBackground) object->SetActive(runs);
  if (Culling) Culling->SetVisible(runs);
}

void Map::OnCameraOversized(bool state) { Clouds->SetShown(state && (!lockController || lockController->NeedClouds())); }

// A wheel and a script leave the far view without a word.
void Map::OnZoomChanged(float zoom) {
  // Only hides: with a maximum of 2, a zoom of 1.5 takes the clouds away, and 2 leaves them as
  // they are. Showing them is left to OnCameraOversized.
  if (zoom < MapController::Instance()->CameraBehaviour->GetZoomMinMax().second) Clouds->SetShown(false);
}
