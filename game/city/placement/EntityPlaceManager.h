#pragma once
#include "engine/base/Callback.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/Grid.h"
#include "game/city/placement/EntityPlaceFinder.h"
#include "game/city/placement/EntityPlaceShopOffer.h"

class Map;

// The one place where an entity gets its view, takes its cells, and where a finished placement is told to the server.
class EntityPlaceManager : public Living {
 public:
  Event<Ref<EntityBehaviour>, EntityPlaceShopOfferType> OnPlaceEntityFromShop;
  Event<Ref<EntityBehaviour>> OnPlaceEntityFromItem, OnPlaceEntityFromWarehouse;
  Event<Ref<Entity>> OnPlaceEntityToWarehouse;
  Event<> OnEndBuildSequence;
  Subject<Unit> OneByOneCompleteObservable;  // of a row of items

  explicit EntityPlaceManager(Map& map) : map(map), finder(map) {}

  // And the scene id: the variable that holds the end of a temporary piece of decor.
  static constexpr const char* DECOR_TIME_LEFT = "decor_time_left_";

  std::optional<int> FromItemId;                     // the item whose entity is being placed
  std::shared_ptr<IEntityPlaceShopOffer> shopOffer;  // what is being bought, until its placement has ended
  const std::vector<Resource>* CurrentPrice() const { return shopOffer ? &shopOffer->Price() : nullptr; }

  static bool CanShowEntity(const Entity& entity);
  void TryShowEntity(Entity& entity, bool visible);
  void ShowEntity(Entity& entity, bool visible);
  EntityBehaviour& CreateNewBehaviour();
  EntityBehaviour& InitNewBehaviour(Entity& entity);
  void PlaceEntityOnMap(Entity& entity);
  void PlaceEntityOnMap(Entity& entity, Grid& grid) { grid.SetOnMap(entity, entity.IsometricData->Position()); }
  void PlaceEntity(Entity& entity, bool fromWarehouse);

  // Each puts something into the player's hand, near the middle of the screen. He moves it, and confirms or lets it go; then the next of
  // its kind follows, if there is one.
  void PlaceEntityFromShop(const EntityData& data) { PlaceEntityFromShop(std::make_shared<EntityPlaceShopOffer>(data)); }
  void PlaceEntityFromShop(std::shared_ptr<IEntityPlaceShopOffer> offer);
  void PlaceEntityFromItem(int itemId);
  void PlaceEntityFromItemOneByOne(std::vector<int> itemIds);
  void PlaceEntityFromWarehouse(int entityId, bool isNext);
  void PlaceEntityFromWarehouse(Entity& entity, bool isNext);
  void PutEntityToWarehouse(Entity& entity, bool animate, bool removeFromMap);
  void TellStored(Entity& entity);  // it has come there by another way
  void StoreWhatIsBought();         // it is in hand and has been paid for
  bool IsNext = false;              // of a row from the warehouse

  // Where and which way a new one stands at first. A tutorial may have its own mind about both.
  std::function<Vector2i(const Entity&)> GetPositionForEntity = [this](const Entity& entity) { return GetStandardPosition(entity); };
  std::function<Direction()> GetDirectionForEntity = [] { return Direction::se; };
  Vector2i GetStandardPosition(const Entity& entity) const { return finder.Search(entity, entity.IsometricData->Position()); }
  bool HasRoomFor(int entityId) const;  // in this location

  // What is placed for the first time belongs to nobody else yet.
  std::unique_ptr<Entity> TakeNew() { return std::move(newEntity); }
  void DropNew();

 private:
  void ActionFinished(Entity& entity, bool fromWarehouse);
  void MovingFromWarehouseFinished(Entity& entity);
  void Buy(Entity& entity);
  void UseItem(Entity& entity);
  static void GiveLifetime(Entity& entity);

  void CheckCurrentAction();
  static bool HavePopulationSpaceForBuild(const EntityData& data);  // or says that there is none
  Entity* CreateNew(const EntityData& data, Direction direction, bool stored);
  EntityBehaviour& TakeInHand(Entity& entity, MoveEntityAction action);
  static Routine BuyIntoWarehouse(std::shared_ptr<IEntityPlaceShopOffer> offer, Entity::Place place);
  Routine PlaceInTurn(std::vector<int> itemIds);
  void FlyToWarehouse(Entity& entity);
  void AfterPlacing(Entity& entity, Callback<> next);
  Entity* AnotherStored(int entityId, const Entity* but) const;
  static std::optional<int> ItemThatStandsFor(int entityId);

  Map& map;
  EntityPlaceFinder finder;
  std::unique_ptr<Entity> newEntity;
  Ref<EntityBehaviour> currentBehaviourUnderAction;
  Subscription offerEnds, following, sequenceEnds;  // of the entity in hand
};
