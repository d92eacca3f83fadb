#pragma once
#include <unordered_map>

#include "game/city/entities/Entity.h"

// All entities of one city, and the quick ways to them. Lists are in the order in which entities were added.
class EntitiesDictionary {
 public:
  void Add(std::unique_ptr<Entity> entity);  // its scene id must be new
  std::unique_ptr<Entity> RemoveBySceneId(int sceneId);

  bool HasEntityWithSceneId(int sceneId) const { return entitiesBySceneId.contains(sceneId); }
  Entity* TryGetEntityBySceneId(int sceneId) const;
  const std::vector<Entity*>& GetEntitiesById(int entityId) const;
  Entity* TryGetFirstOrDefaultEntityById(int entityId) const;

  // Changes when entities come or go: copy it to be safe from what you call meanwhile.
  const std::vector<Entity*>& Values() const { return entitiesList; }
  size_t Count() const { return entitiesList.size(); }

  template <class Test>
  Entity* FirstOrDefault(Test test) const {
    auto found = std::find_if(entitiesList.begin(), entitiesList.end(), [&](Entity* one) { return test(*one); });
    return found == entitiesList.end() ? nullptr : *found;
  }
  template <class Test>
  bool HaveEntity(Test test) const {
    return FirstOrDefault(test);
  }

 private:
  std::unordered_map<int, std::unique_ptr<Entity>> entitiesBySceneId;
  std::unordered_map<int, std::vector<Entity*>> entitiesById;
  std::vector<Entity*> entitiesList;
};
