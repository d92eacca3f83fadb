#pragma once
#include "engine/base/Made.h"
#include "game/base/Singleton.h"
#include "game/city/map/Culling.h"
#include "game/city/map/ExpeditionData.h"
#include "game/city/map/Grid.h"

class Background;
class CloudsBehaviour;
class EntityBehaviour;
class EntityController;
class EntityEditModeController;
class EntityPlaceManager;
class Expansions;
class ILockController;
class IObstacleWorker;
class ISelectDirector;
class LocationLoad;

struct LocationLoadEvent {
  std::string location;  // none while a load is under way
  bool isFriend = false;
};

// The map of the location on show, the player's own or a friend's.
class Map : public Component {
 public:
  // Of each load, in this order, unless another one takes its place. The location's id, and whether it is a friend's.
  Event<std::string, bool> OnLocationStartLoad;
  Event<> OnMapCleared;
  Event<std::string, bool> OnLocationLoaded;
  Event<Ref<EntityBehaviour>> OnEntityAdd;

  Stream<LocationLoadEvent> LocationStartLoadObservable() const { return locationStartLoad; }
  Stream<LocationLoadEvent> LocationLoadedObservable() const { return locationLoaded; }
  Stream<std::string> OnExpeditionFirstLoadObservable() const { return expeditionFirstLoad; }
  ReadOnlyRxProperty<LocationLoadEvent> CurrentLocationRxProperty() const { return currentLocation; }
  // After each load, but not before the game has loaded and, if asked, the first tutorial is over.
  Stream<Unit> ObserveLocationLoaded(bool afterFirstTutor) const;

  ::Grid Grid;
  Present<const DbLocation> CurrentLocation = nullptr;
  bool IsFriend = false;
  bool IsLoaded = false;
  std::optional<ExpeditionData> expeditionData;
  Made<std::unique_ptr<::Culling>> Culling;
  Made<std::unique_ptr<::EntityPlaceManager>> EntityPlaceManager;
  Made<std::unique_ptr<::EntityEditModeController>> EntityEditModeController;  // of the loaded location
  std::unique_ptr<ISelectDirector> SelectObstacleDirector;                     // null as long as obstacles can't be cleared
  Ref<ILockController> lockController;
  Ref<IObstacleWorker> ExpeditionCharacter;  // null where nobody explores
  Ref<CloudsBehaviour> Clouds;
  Ref<::Expansions> Expansions;

  Map();
  ~Map() override;
  void OnCreate() override;
  void OnDestroy() override;
  void Init();

  // One location is loaded at a time: a new load ends the one before.
  Running Reuse(const DbLocation& location, bool isFriend);
  void StopLoading();
  bool IsLoading() const { return load != nullptr && !IsLoaded; }
  Routine ClearMapAndHash();
  void ForceClearMap();

  ::Background& Background() const { return *scenery; }
  EntityController* Registry() const;  // of whose city it is
  const std::vector<Ref<Entity>>& Entities() const { return allEntities; }
  void AddEntity(EntityBehaviour& behaviour);
  void FixEntitiesOnDisabledPath(const std::vector<Entity*>& entities);
  void ShowAllAnimations();
  void RecalculateAllBonuses();

  bool IsExpedition() const;
  bool IsInPreview(const Entity& entity) const;  // a window shows it from elsewhere: neither the city's camera nor its veil reach there
  bool IsLockedByLockController(int entityId) const;  // 0 stands for the whole map
  bool IsWarehouseAvailable() const { return !IsExpedition(); }
  Vector2i GetMapArrayDimensions(const DbLocation& location) const;  // size and indent
  Vector2i GetCamCenterPosition(const std::string& locationId) const;
  void SetCamToCenter(const std::string& locationId);
  void SetVisible(bool visible);

  bool CanBePlacedHere(const Entity& entity, Vector2i cell) const { return Grid.CanBePlacedHere(entity, cell); }
  std::vector<Entity*> GetObstaclesUnderBuilding(const Entity& entity, Vector2i cell) const {
    return Grid.CheckObstaclesUnderBuilding(entity, cell);
  }
  void RemoveFromMap(Entity& entity) { Grid.RemoveFromMap(entity); }
  void SetOnMap(Entity& entity, Vector2i cell) { Grid.SetOnMap(entity, cell); }
  std::vector<SimpleEntity*> GetAffectedSimpleEntities(const DecorEntity& decor) const { return Grid.GetClosestSimpleEntities(decor); }

  template <class Fields>
  void Describe(Fields& f) {
    f("background", scenery, Required);
    f("clouds", Clouds, Required);
    f("expansions", Expansions, Required);
  }

 private:
  friend LocationLoad;

  Routine UpdateBackground(std::string locationId);
  SceneObject* LayerOf(const Entity& entity) const;
  void OnRemoveEntity(const Ref<Entity>& entity);
  void OnCameraOversized(bool state);
  void OnZoomChanged(float zoom);
  void OnCameraRuns(bool runs);

  Ref<::Background> scenery;
  Ref<SceneObject> background;                               // the tiles of land
  std::vector<Ref<SceneObject>> objectsBackground;           // hidden while a still picture stands for the city
  std::vector<Ref<Entity>> allEntities;                      // whose views are on the map
  std::unordered_map<const Entity*, Subscription> removals;  // tell when they leave it
  std::unique_ptr<LocationLoad> load;                        // until its last step
  Running loading;

  Subject<LocationLoadEvent> locationStartLoad, locationLoaded;
  Subject<std::string> expeditionFirstLoad;
  BehaviourSubject<LocationLoadEvent> currentLocation{{"def"}};
};
