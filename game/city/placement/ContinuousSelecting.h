#pragma once
#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/city/map/MapUtils.h"

class Entity;
class Map;

// The sides of a footprint, around the clock.
enum class EntitySide { RightTop, RightBottom, LeftBottom, LeftTop };

// Selects a row of roads, sidewalks or fences, from the one that is being moved, to take all of them into the warehouse. The row grows
// from its newest piece along the finger, and shrinks when the finger goes back.
class ContinuousSelecting : public Living {
 public:
  enum class Result { Applied, Canceled, BackToMoving };

  Event<> OnInit, OnDragEnd;
  Event<Ref<Entity>, int> OnSelectionChange;  // the newest, and how many can be stored
  Event<Result> OnSelectionEnd;

  explicit ContinuousSelecting(Map& map) : map(map) {}

  bool CanBegin(const Entity& root) const;  // what the player holds: it takes its place in the row, and nothing may grow there
  void Init(Entity& root);
  void Apply();  // all that stand on land of the player go into the warehouse
  void Cancel();
  void BackToMoving() { EndSelecting(Result::BackToMoving); }

  bool TryBeginDrag(Entity& entity);  // only the newest can be dragged
  void ProcessDrag(Vector2 delta);
  void EndDrag();
  void ProcessClick(Vector2i way);  // a step by a button

  AxisToMove DragAxis() const { return dragAxis; }
  bool IsCorrectEntity(const Entity& entity) const;  // joins the selected ones
  bool IsSelected(const Entity& entity) const {
    return std::ranges::any_of(selected, [&](auto& one) { return one == &entity; });
  }
  bool CanBeDeselected(const Entity& entity) const { return selected.size() > 1 && selected[selected.size() - 2] == &entity; }
  Entity* GetNeighborEntity(const Entity& entity, AxisToMove axis, int direction) const;
  static Vector2i StepTo(EntitySide side, Vector2i size);  // from a footprint to the one beside it

 private:
  void CheckSelection(Entity* entity);
  void AddToSelection(Entity& entity);
  void RemoveLastSelected();
  void EndSelecting(Result result);
  void StartAction(Entity& entity, bool isMoving);
  void SetRegularView(Entity& entity, bool isDeselected);
  void UpdateOutline();
  void OnExpansionUnlocked();
  bool IsOnOwnLand(const Entity& entity) const;
  int UnlockedCount() const;
  Entity* Last() const { return selected.empty() ? nullptr : selected.back().Get(); }

  Map& map;
  Ref<Entity> root;
  std::vector<Ref<Entity>> selected;  // the newest comes last
  Vector2 dragPosition{0};            // of the finger, in map pixels
  AxisToMove dragAxis = AxisToMove::none;
  Ref<SceneObject> outline;  // around the whole row
  Subscription landSales;
};
