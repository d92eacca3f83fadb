#pragma once
#include "game/city/entities/Entity.h"
#include "game/city/map/Grid.h"
#include "game/city/placement/EntityPlaceShopOffer.h"

class Map;

// The one place where an entity gets its view, takes its cells, and where a finished placement is told to the server.
class EntityPlaceManager : public Living {
 public:
  explicit EntityPlaceManager(Map& map) : map(map) {}

  // And the scene id: the variable that holds the end of a temporary piece of decor.
  static constexpr const char* DECOR_TIME_LEFT = "decor_time_left_";

  std::optional<int> FromItemId;                     // the item whose entity is being placed
  std::unique_ptr<IEntityPlaceShopOffer> shopOffer;  // what is being bought, until its placement has ended
  const std::vector<Resource>* CurrentPrice() const { return shopOffer ? &shopOffer->Price() : nullptr; }

  static bool CanShowEntity(const Entity& entity);
  void TryShowEntity(Entity& entity, bool visible);
  void ShowEntity(Entity& entity, bool visible);
  EntityBehaviour& CreateNewBehaviour();
  EntityBehaviour& InitNewBehaviour(Entity& entity);
  void PlaceEntityOnMap(Entity& entity);
  void PlaceEntityOnMap(Entity& entity, Grid& grid) { grid.SetOnMap(entity, entity.IsometricData->Position()); }
  void PlaceEntity(Entity& entity, bool fromWarehouse);

 private:
  void ActionFinished(Entity& entity, bool fromWarehouse);
  void MovingFromWarehouseFinished(Entity& entity);
  void Buy(Entity& entity);
  void UseItem(Entity& entity);
  static void GiveLifetime(Entity& entity);

  Map& map;
};
