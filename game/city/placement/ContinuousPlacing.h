#pragma once
#include <unordered_set>

#include "engine/animate/Tween.h"
#include "game/base/RequestResult.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/Grid.h"

class Map;

// Lays a row of roads, sidewalks or fences. The first piece stays under the finger and leaves a copy of itself on each cell that it
// leaves in a straight line; dragging back takes them up again. Copies stand in a grid of the row's own until they are built.
class ContinuousPlacing : public Living {
 public:
  enum class Result { ApplyAction, CancelAction, DoNothing };

  Event<> OnStart, OnEnd;
  Event<> OnChange;      // other pieces, or another price
  Event<> OnAxisChange;  // the finger goes another way, or none

  ::Grid Grid;  // in it the row joins others of its kind

  explicit ContinuousPlacing(Map& map) : map(map) {}

  void Start(Entity& first);
  void Cancel();
  Routine Build(RequestResult<Result> answer);  // pays once, and builds what can stand

  void ProcessDrag(Vector2 delta);
  void Up();
  void ProcessClick(Vector2i offset);  // a step by a button

  bool IsBuilding() const { return isBuilding; }
  bool IsCoreOnly() const { return placed.empty(); }
  bool CanPlace() const;             // the row may still grow
  bool IsFromWarehouseOnly() const;  // nothing has to be bought
  bool IsBuyUp() const;              // the warehouse doesn't hold enough
  int CountBuild() const;            // how many pieces are bought
  int WarehouseCountLeft() const;    // of those that lie there, if they are enough
  std::vector<Resource> Price() const;

  struct Way {
    AxisToMove current = AxisToMove::none, last = AxisToMove::none;
    int direction = 1;  // in which the row grows along the last axis
  };
  Way GetMoveAxis();

 private:
  struct PlacedEntity {
    Ref<Entity> entity;
    std::unique_ptr<Entity> own;  // a new one belongs to nobody else yet
    bool isOnMap = false;         // of the row
    bool canBePlaced = false;
  };

  void ProcessMove(Vector2i to, Vector2i from);
  void ProcessPositions(Vector2i to, Vector2i from);
  void ProcessPosition(Vector2i from, Vector2i to, int direction);
  bool GoesOnFrom(Vector2i cell, int direction) const;
  void MoveCoreAfterLast(int step);
  PlacedEntity MakePiece(Vector2i cell);
  void PlaceEntity(Vector2i cell);
  std::unique_ptr<Entity> CreateNewEntity(Vector2i cell) const;
  void Remove(std::vector<PlacedEntity>::iterator which);
  void LetCoreStandIn();
  void TakeAway(PlacedEntity& piece);
  void UpdatePlacingViews();
  void OnExpansionUnlocked();
  bool BuildWhatCanStand();  // whether the piece in hand is among it
  void BuildEntity(PlacedEntity piece);

  bool IsCoreInShop() const;
  bool CoreCanBePlaced(bool checkGrid) const;
  std::vector<Entity*> PotentialEntities() const;  // all that can stand where they are
  Vector2i LastCell() const { return placed.back().entity->IsometricData->Position(); }

  Map& map;
  Ref<Entity> core;
  std::vector<PlacedEntity> placed;            // the newest comes last
  std::unordered_set<Vector2i> cells;          // on which they stand
  std::vector<Ref<Entity>> warehouseEntities;  // stored ones that can still join
  Way way;
  bool isBuilding = false;
  Tween brightnessTween;
  Subscription landSales;
};
