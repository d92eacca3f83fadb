#pragma once
#include "game/map/Grid.h"
#include "game/shell/Singleton.h"

// The map of the location on show, the player's own or a friend's.
class Map : public Component {
 public:
  static constexpr int DECOR_SEARCH_RADIUS = 7;

  ::Grid Grid;
  const DbLocation* CurrentLocation = nullptr;
  Rect BackgroundBounds{-1e6f, -1e6f, 2e6f, 2e6f};  // in map pixels; nothing is moved beyond it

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
};

// Holds the one map of the main scene.
class MapController : public SingletonBehaviour<MapController> {
 public:
  Ref<::Map> Map;
};
