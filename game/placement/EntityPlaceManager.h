#pragma once
#include "game/entities/Entity.h"
#include "game/map/Grid.h"

class Map;

// The one place where an entity gets its view, takes its cells, and where a finished placement is told to the server.
class EntityPlaceManager : public Living {
 public:
  explicit EntityPlaceManager(Map& map) : map(map) {}

  std::optional<int> FromItemId;  // the item whose entity is being placed

  void TryShowEntity(Entity& entity, bool subLocation, bool visible);
  static bool CanShowEntity(const Entity& entity);
  void ShowEntity(Entity& entity, bool visible);
  void PlaceEntityOnMap(Entity& entity);
  void PlaceEntityOnMap(Entity& entity, Grid& grid) { grid.SetOnMap(entity, entity.IsometricData->Position()); }
  void PlaceEntity(Entity& entity, bool fromWarehouse);

 private:
  void ActionFinished(Entity& entity, bool fromWarehouse);
  void MovingFromWarehouseFinished(Entity& entity);
  void Buy(Entity& entity);
  void UseItem(Entity& entity);

  Map& map;
};
