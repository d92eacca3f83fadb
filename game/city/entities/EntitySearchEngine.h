#pragma once
#include <functional>

#include "game/base/Vector2i.h"
#include "game/city/entities/states/EntityState.h"
#include "game/config/EntityData.h"

class Entity;
class EntityController;

// Finds things in a city, or their records in the shop. What isn't given doesn't matter.
//
//   auto* tree = EntitySearchEngine{.decorType = DecorType::Obstacle, .nearestEntity = &cleared}.FindExisting();
struct EntitySearchEngine {
  std::optional<int> sceneId{};  // this one, whatever else is asked

  std::optional<std::string> location{};
  std::optional<bool> stored{};
  std::optional<int> productionId{};  // it is making that right now
  std::optional<bool> finished{};     // buildings alone

  // Of something that there is only one of, all filters above are forgotten.
  std::optional<int> entityId{};
  std::optional<::BuildingType> buildingType{};  // these two only without an id
  std::optional<::DecorType> decorType{};

  std::optional<EntityType> entityType{};
  std::function<bool(EntityStateType)> stateType{};
  std::optional<bool> enabled{};  // has the road that it needs
  std::optional<bool> unlocked{};
  bool onUnlockedExpansion = false;
  std::optional<int> expansionId{};
  std::function<bool(const EntityData&)> dataCondition{};
  std::function<bool(const Entity&)> entityCondition{};

  // Those in the location on show go before all others.
  bool nearest = false;  // to what the camera looks at
  const Entity* nearestEntity = nullptr;

  bool belongsToFriend = false;

  std::vector<Entity*> FindExistingEntities() const;
  Entity* FindExisting() const;
  const EntityData* FindInDB() const;  // the first one that the shop has

 private:
  EntityController& City() const;
  bool IsWanted(const EntityData& data) const;
  bool IsOnItsLand(const Entity& entity) const;
  static void SortByDistance(std::vector<Entity*>& found, Vector2i from);
};
