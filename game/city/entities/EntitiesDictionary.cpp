/*
 * Keeps three indexes of the same entities in step: the map by scene id owns them, the other two
 * hold plain pointers.
 */
#include "game/city/entities/EntitiesDictionary.h"

void EntitiesDictionary::Add(std::unique_ptr<Entity> entity) {
  Entity* added = entity.get();
  // When the id is taken, try_emplace leaves the pointer unmoved, so `added` is still alive for
  // the message.
  if (!entitiesBySceneId.try_emplace(added->SceneId, std::move(entity)).second) {
    throw std::invalid_argument(fmt::format("the scene id {} is taken", added->SceneId));
  }
  entitiesById[added->Data->id].push_back(added);
  entitiesList.push_back(added);
}

std::unique_ptr<Entity> EntitiesDictionary::RemoveBySceneId(int sceneId) {
  auto found = entitiesBySceneId.find(sceneId);
  if (found == entitiesBySceneId.end()) return nullptr;
  auto removed = std::move(found->second);
  entitiesBySceneId.erase(found);
  // The list under this id stays behind even when empty, which is why
  // TryGetFirstOrDefaultEntityById tests for that.
  std::erase(entitiesById[removed->Data->id], removed.get());
  std::erase(entitiesList, removed.get());
  return removed;
}

Entity* EntitiesDictionary::TryGetEntityBySceneId(int sceneId) const {
  auto found = entitiesBySceneId.find(sceneId);
  return found == entitiesBySceneId.end() ? nullptr : found->second.get();
}

const std::vector<Entity*>& EntitiesDictionary::GetEntitiesById(int entityId) const {
  // Shared by the ids that have no list, so the returned reference stays valid.
  static const std::vector<Entity*> none;
  auto found = entitiesById.find(entityId);
  return found == entitiesById.end() ? none : found->second;
}

Entity* EntitiesDictionary::TryGetFirstOrDefaultEntityById(int entityId) const {
  auto& list = GetEntitiesById(entityId);
  return list.empty() ? nullptr : list.front();
}
