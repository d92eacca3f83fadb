#pragma once
#include <set>

#include "engine/base/Streams.h"
#include "game/city/map/IntRect.h"
#include "game/config/PathType.h"

class DecorEntity;
class Entity;
class SimpleEntity;
struct DbLocation;

// Who stands on which cell of one location. Cells are logical ones and may be negative; a cell outside the map is empty and can't be
// built on.
class Grid : public Living {
 public:
  int MAP_SIZE = 0;  // cells along each side
  int X_INDENT = 0;  // the first cell is -X_INDENT, on both axes

  Event<Ref<Entity>, Vector2i> OnSetToPoint;              // for each cell, before it is taken
  Event<Ref<Entity>, Vector2i> OnRemoveFromPoint;         // for each cell, before it is freed
  Event<Ref<Entity>, Vector2i, bool> OnSetToPointEntity;  // once for each entity; true if it was added
  Subject<Ref<Entity>> EntityAddedObservable, EntityRemovedObservable;

  void Init(const DbLocation& location);
  void Init(const DbLocation& location, int mapSize, int xIndent);
  bool IsLoaded() const { return MAP_SIZE > 0; }
  static Vector2i DimensionsOf(const DbLocation& location);  // size and indent

  // Between cells and places in arrays, which begin at 0.
  Vector2i LogicToVisual(Vector2i cell) const { return cell + Vector2i(X_INDENT, X_INDENT); }
  Vector2i VisualToLogic(Vector2i place) const { return place - Vector2i(X_INDENT, X_INDENT); }

  // Whose land is it? All is open until somebody closes it.
  void CloseLand();
  void OpenLand(Vector2i firstCell, int size);
  bool IsLandOpen(Vector2i cell) const;

  Entity* GetEntity(Vector2i cell) const;
  bool Contains(Vector2i cell) const { return PlaceOf(cell) >= 0; }

  void SetOnMap(Entity& entity, Vector2i position);
  void RemoveFromMap(Entity& entity);

  // May it be built here?
  bool CanBePlacedHere(const Entity& entity, Vector2i position) const;
  bool CheckForbiddenZone(const Entity& entity) const;
  std::vector<Entity*> CheckForbiddenZoneEntities(const Entity& entity) const;
  bool CheckPath(const Entity& entity, Vector2i position) const;
  bool CheckPathMap(const Entity& entity, Vector2i position) const;  // only what the land itself forbids

  std::vector<Entity*> GetIntersectedEntities(const Entity& entity) const;  // each once, itself included
  std::vector<Entity*> CheckObstaclesUnderBuilding(const Entity& entity, Vector2i position) const;

  bool HaveRoad(const Entity& entity) const;  // beside it, corners included
  // Whether a piece of the same kind joins it on this side.
  bool CheckXRoad(const Entity& entity, bool isLeft) const;
  bool CheckYRoad(const Entity& entity, bool isTop) const;

  std::vector<DecorEntity*> GetClosestDecorWithBonus(const Entity& entity, int rad) const;
  std::vector<SimpleEntity*> GetClosestSimpleEntities(const DecorEntity& decor) const;

  void CopyFrom(const Grid& source, int entityId);
  std::vector<std::vector<bool>> GetBizyMap() const;  // [row][column]

 private:
  int PlaceOf(Vector2i cell) const;
  bool IsForbiddenByPath(const Entity& entity, Vector2i cell) const;
  bool JoinsAt(const Entity& entity, Vector2i cell) const;
  void RecheckRoadsBeside(const Entity& road) const;
  template <class Action>
  void ApplyActionToAllNeighboursOf(const Entity& entity, Vector2i position, Action action) const;

  std::vector<Ref<Entity>> entityMap;
  std::vector<PathTypes> pathTypes;  // of each cell
};
