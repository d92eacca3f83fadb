#pragma once
#include "game/city/entities/Entity.h"
#include "game/city/map/Grid.h"
#include "game/city/placement/EntityPlaceShopOffer.h"
#include "game/profile/PayData.h"

class Map;

// The one place where an entity gets its view, takes its cells, and where a finished placement is told to the server.
class EntityPlaceManager : public Living {
 public:
  explicit EntityPlaceManager(Map& map) : map(map) {}

  Event<Ref<EntityBehaviour>, EntityPlaceShopOfferType> OnPlaceEntityFromShop;  // it stands there, to be set down or given up

  // And the scene id: the variable that holds the end of a temporary piece of decor.
  static constexpr const char* DECOR_TIME_LEFT = "decor_time_left_";

  std::optional<int> FromItemId;                     // the item whose entity is being placed
  std::unique_ptr<IEntityPlaceShopOffer> shopOffer;  // what is being bought, until its placement has ended
  const std::vector<Resource>* CurrentPrice() const { return shopOffer ? &shopOffer->Price() : nullptr; }

  // Puts something that the player wants to buy near the middle of the screen. He pays when he sets it down.
  void PlaceEntityFromShop(const EntityData& entityData);
  void SetDownAndPay(Entity& entity);
  static void EndAction(Entity& entity);  // it stands where it was wanted

  static bool CanShowEntity(const Entity& entity);
  void TryShowEntity(Entity& entity, bool visible);
  void ShowEntity(Entity& entity, bool visible);
  EntityBehaviour& CreateNewBehaviour();
  EntityBehaviour& InitNewBehaviour(Entity& entity);
  void PlaceEntityOnMap(Entity& entity);
  void PlaceEntityOnMap(Entity& entity, Grid& grid) { grid.SetOnMap(entity, entity.IsometricData->Position()); }
  void PlaceEntity(Entity& entity, bool fromWarehouse);

 private:
  Vector2i FindPlace(const Entity& entity) const;
  void OnPaid(Entity& entity, PayResult result);
  void ActionFinished(Entity& entity, bool fromWarehouse);
  void MovingFromWarehouseFinished(Entity& entity);
  void Buy(Entity& entity);
  void UseItem(Entity& entity);
  static void GiveLifetime(Entity& entity);

  Map& map;
  std::unique_ptr<Entity> bought;  // the city gets it when it has been paid for
  Subscription givingUp;
};
