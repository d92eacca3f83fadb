#pragma once
#include "game/map/Background.h"
#include "game/map/Culling.h"
#include "game/map/Grid.h"
#include "game/shell/Singleton.h"

class EntityBehaviour;
class EntityController;
class EntityPlaceManager;
class LocationLoad;

struct LocationLoadEvent {
  std::string location;
  bool isFriend = false;
};

// The map of the location on show, the player's own or a friend's.
class Map : public Component {
 public:
  static constexpr int DECOR_SEARCH_RADIUS = 7;

  Event<std::string, bool> OnLocationStartLoad;  // the location's id, and whether it is a friend's
  Event<> OnMapCleared;
  Event<std::string, bool> OnLocationLoaded;
  Event<Ref<EntityBehaviour>> OnEntityAdd;
  BehaviourSubject<LocationLoadEvent> CurrentLocationRxProperty{{"def", false}};

  ::Grid Grid;
  const DbLocation* CurrentLocation = nullptr;
  bool IsFriend = false;
  bool IsLoaded = false;
  std::unique_ptr<::Culling> Culling;
  std::unique_ptr<::EntityPlaceManager> EntityPlaceManager;

  Map();
  ~Map();
  void OnCreate() override;

  // One location is loaded at a time: a new load ends the one before.
  Running Reuse(const DbLocation& location, bool isFriend);
  void StopLoading();
  bool IsLoading() const { return load != nullptr && !IsLoaded; }
  Routine ClearMapAndHash();
  void ForceClearMap();

  ::Background& Background() const { return *background; }
  EntityController* Registry() const;  // of whose city it is
  const std::vector<Ref<Entity>>& Entities() const { return allEntities; }
  void AddEntity(EntityBehaviour& behaviour);
  void FixEntitiesOnDisabledPath(const std::vector<Entity*>& entities);
  void RecalculateAllBonuses();
  void ShowAllAnimations();

  Vector2i GetCamCenterPosition(const std::string& locationId) const;
  void SetVisible(bool visible);

  bool CanBePlacedHere(const Entity& entity, Vector2i cell) const { return Grid.CanBePlacedHere(entity, cell); }
  std::vector<Entity*> GetObstaclesUnderBuilding(const Entity& entity, Vector2i cell) const {
    return Grid.CheckObstaclesUnderBuilding(entity, cell);
  }
  void RemoveFromMap(Entity& entity) { Grid.RemoveFromMap(entity); }
  void SetOnMap(Entity& entity, Vector2i cell) { Grid.SetOnMap(entity, cell); }
  std::vector<SimpleEntity*> GetAffectedSimpleEntities(const DecorEntity& decor) const { return Grid.GetClosestSimpleEntities(decor); }
  std::vector<DecorEntity*> GetClosestDecorWithBonus(const Entity& house) const {
    return Grid.GetClosestDecorWithBonus(house, DECOR_SEARCH_RADIUS);
  }

  // Until land is sold in tiles, all of it belongs to the player.
  static bool IsExpansionUnlockedByPosition(Vector2i, const std::string&) { return true; }

  template <class Fields>
  void Describe(Fields& f) {
    f("background", background, Required);
  }

 private:
  friend LocationLoad;

  SceneObject* LayerOf(const Entity& entity) const;
  void OnRemoveEntity(const Ref<Entity>& entity);

  Ref<::Background> background;
  std::vector<Ref<Entity>> allEntities;
  std::unique_ptr<LocationLoad> load;
  Running loading;
};
