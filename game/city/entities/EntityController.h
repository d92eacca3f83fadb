#pragma once
#include "engine/base/Streams.h"
#include "game/city/entities/ConsumersManager.h"
#include "game/city/entities/EntitiesDictionary.h"
#include "game/profile/PayData.h"

class BuildingEntity;

// The registry of one city: the player's own, or that of a friend on a visit. It owns the entities; nobody else makes one known or
// takes one away. What the player may have yet stands in EntityUnlocking.cpp.
class EntityController : public Living, public IConsumer {
 public:
  Event<Ref<Entity>> OnEntityAdd;      // built, or bought into the warehouse
  Event<Ref<Entity>> OnEntityRemove;   // its view is going
  Event<Ref<Entity>> OnEntityRemoved;  // it is gone from the city
  Event<Ref<Entity>> OnClearing;       // the server is just being told; the obstacle goes when it has answered
  Event<Ref<Entity>> OnEntityMove;
  Event<Ref<Entity>> OnEntitieRotate;
  Event<int> OnEntityUnlocked;  // the id of its configuration

  EntitiesDictionary Entities;

  void Load(const Json::Object& profile, bool isFriend);
  void Init();                                        // the player's own, once all that it hears of exists
  void AddLocation(const Json::Object& answer);       // the entities of one more location
  Entity* AddEntity(std::unique_ptr<Entity> entity);  // null if its scene id is taken
  void DestroyEntity(Entity& entity);

  // What the player has built or bought enters the city.
  void ApplyBuild(std::unique_ptr<Entity> entity);
  void ApplyBuildToWarehouse(std::unique_ptr<Entity> entity, bool initBuilding);
  void ApplyBuildFromWarehouse(Entity& entity, std::unique_ptr<Entity> asItem = nullptr);  // one that an item stood for is new to the city
  void UpgradeEntity(int sceneId);  // another building in its place, under the same scene id
  void AddLastBought(const EntityData& data);

  void FixIntersectedEntities();  // of two on the same cells one goes into the warehouse

  Entity* GetEntityByEntityId(int entityId, bool upgrades) const;
  Entity* GetEntityByUniqueId(int uniqueId) const;
  Entity* GetEntityBuildingByType(BuildingType type) const;
  int GetEntityCount(int entityId, bool finished, bool upgrades) const;
  int GetEntityCount(ShopPage page, bool finished) const;
  int GetEntityCountIncludingItems(int entityId, bool upgrades) const;
  bool HaveEntity(int entityId, bool finished, bool upgrades, int needCount) const {
    return GetEntityCount(entityId, finished, upgrades) >= needCount;
  }
  bool HaveEntityIncludingItems(int entityId, bool upgrades) const { return GetEntityCountIncludingItems(entityId, upgrades) > 0; }
  int CountEntitiesAtInventory(int entityId) const;
  int CountEntitiesAtWarehouse(int entityId) const;
  std::vector<Entity*> EntitiesIn(const std::string& location) const;
  bool CanBuildMore(const EntityData& data) const;

  // May it be bought, or built on? Some things also want enough people in the city.
  bool IsEntityUnlocked(const EntityData& data, bool checkPopulation = false) const;
  bool IsEntityUnlocked(int entityId, bool checkPopulation = false) const;
  bool IsSceneEntityUnlocked(const Entity& entity, bool checkPopulation = false) const;
  Stream<Unit> ObserveEntityUnlocked(int entityId, bool checkPopulation = false);  // once, as soon as it is
  void TryToUnlockEntityByCash(int entityId, Callback<PayResult> callback = {}, PayData payData = {});
  void ForceEntityUnlock(int entityId);

  const std::vector<int>& LastBoughtEntities() const { return lastBoughtEntities; }
  const std::vector<NeededItem>& NeededItems() const override { return neededItems; }  // by the sites

 private:
  void LoadEntities(const Json& collection, bool isFriend);
  void LoadNotReadyBuildings(const Json::Object& profile);
  void LoadReadyBuildings(const Json::Object& profile);
  void LoadProductions(const Json::Object& profile);
  void LoadCraft(const Json::Object& profile);

  bool HaveBuildingOrItsUpgrade(int entityId) const;
  template <class Test>
  std::vector<int> UnlockedOf(Test test) const;
  void TellUnlocked(const std::vector<int>& unlocked);
  void OnLevelChanged(int level, int oldLevel);
  void OnBuildingFinished(const Ref<BuildingEntity>& building);
  void UpdateNeeds();

  std::unordered_map<int, Ref<Entity>> uniqueEntitiesByUniqueId;
  std::vector<int> unlockedByCashEntities;
  std::vector<int> lastBoughtEntities;  // the latest first
  std::vector<NeededItem> neededItems;
};
