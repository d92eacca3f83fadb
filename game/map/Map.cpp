/*
 * Keeps the list of entities that have a view on the map and runs one location load at a time.
 * Reuse stops the load before, builds a LocationLoad and starts its routine, which calls back into
 * this class to clear the map, centre the camera and show the result. Entities join the list
 * through AddEntity and leave it through their own destroy event.
 */
#include "game/map/Map.h"

#include "engine/base/Retire.h"
#include "game/entities/EntityController.h"
#include "game/entities/SimpleEntity.h"
#include "game/map/LocationLoad.h"
#include "game/map/MapController.h"
#include "game/net/NetworkController.h"
#include "game/placement/EntityPlaceManager.h"
#include "game/profile/ProfileController.h"
#include "game/views/EntityBehaviour.h"

// Constructor and destructor are defined here because the header only declares some of the types
// that the unique_ptrs hold.
Map::Map() = default;
Map::~Map() { EndLife(); }

void Map::OnCreate() { EntityPlaceManager = std::make_unique<::EntityPlaceManager>(*this); }

Running Map::Reuse(const DbLocation& location, bool isFriend) {
  StopLoading();
  IsLoaded = false;
  load = std::make_unique<LocationLoad>(*this, location, isFriend);
  loading = Start(load->Run());
  return loading;
}

void Map::StopLoading() {
  if (!load) return;
  // The load is told while its routine still exists, and the object is given up only after the
  // stop, since the routine works on its members.
  load->Cancel();
  loading.Stop();
  Retire(std::move(load));
}

EntityController* Map::Registry() const { return ProfileController::Instance()->entityController.get(); }

SceneObject* Map::LayerOf(const Entity& entity) const {
  auto& data = *entity.Data;
  if (data.buildingData) return Object().Child(data.buildingData->isMapObject ? "MapObjects" : "Buildings");
  if (data.decorData->type == DecorType::Road) return Object().Child("Roads");
  return Object().Child(data.decorData->type == DecorType::Obstacle ? "Obstacles" : "Decor");
}

void Map::AddEntity(EntityBehaviour& behaviour) {
  Entity& entity = *behaviour.Entity;
  behaviour.Object().SetParent(LayerOf(entity), SceneObject::Keep::PlaceInParent);
  behaviour.Object().name = entity.Data->viewData.model;
  // Listeners run before the entity joins the list, so Entities() doesn't hold it yet.
  OnEntityAdd.Raise(&behaviour);
  allEntities.push_back(&entity);
  entity.OnDestroyEventView.On(this, &Map::OnRemoveEntity);
}

void Map::OnRemoveEntity(const Ref<Entity>& entity) { std::erase(allEntities, entity); }

Routine Map::ClearMapAndHash() {
  ForceClearMap();
  co_await NextFrame();
  OnMapCleared.Raise();
}

void Map::ForceClearMap() {
  // The list is emptied first because OnRemoveEntity listens to the destruction of views and would
  // otherwise erase from the list being walked.
  for (auto& entity : std::exchange(allEntities, {})) {
    if (entity) entity->DestroyView();
  }
}

void Map::FixEntitiesOnDisabledPath(const std::vector<Entity*>& entities) {
  for (Entity* entity : entities) {
    auto& data = *entity->Data;
    // A yacht, for one, stays even where the path map is closed, while a storable house there goes
    // into storage and is saved in a request of its own.
    bool staysAnyway = entity->Stored() || !data.mapData.isStorable ||
                       (data.buildingData && (data.buildingData->isMapObject || data.buildingData->type == BuildingType::Yacht));
    if (staysAnyway || Grid.CheckPathMap(*entity, entity->IsometricData->Position())) continue;
    entity->SetStored(true);
    NetworkController::Instance()->Request().SaveEntity(*entity);
  }
}

void Map::RecalculateAllBonuses() {
  for (auto& entity : allEntities) {
    if (auto* house = dynamic_cast<SimpleEntity*>(entity.Get())) house->UpdateBonus();
  }
}

void Map::ShowAllAnimations() {}

Vector2i Map::GetCamCenterPosition(const std::string& locationId) const {
  // For a newcomer the home isn't looked up. In their own city, other players whose home is in
  // storage get (51, 88) in "def" and (30, 30) elsewhere.
  bool isNewcomer = ProfileController::Instance()->IsNewPlayer();
  if (!isNewcomer) {
    Entity* home = Registry()->GetEntityByEntityId(MapController::HOME_ENTITY_ID, false);
    if (home && !home->Stored() && home->Location == locationId) return home->IsometricData->Position();
  }
  if (locationId == "def") return IsFriend ? Vector2i(30, 98) : isNewcomer ? Vector2i(51, 89) : Vector2i(51, 88);
  return {30, 30};
}

// Switches the children only; the map's own object keeps its state.
void Map::SetVisible(bool visible) {
  for (SceneObject* child : Object().ChildList()) child->SetActive(visible);
}
