#pragma once
#include "game/base/Vector2i.h"
#include "game/city/placement/IPlacementActions.h"

class RemoveObstaclePriceTooltip;

class SelectDirector : public ISelectDirector {
 public:
  void Demolish(Entity& obstacle) override;
};

// One obstacle is chosen at a time. When it is cleared, the next one offers itself, so that a player clears a field tap by tap.
class SingleSelectDirector : public SelectDirector {
 public:
  SingleSelectDirector();
  void OnSelected(Entity& obstacle) override;
  void OnUnselected(Entity& obstacle, UnselectReason reason) override;

 private:
  static Entity* NextAfter(const Entity& cleared);

  Ref<Entity> selectedEntity;
};

// In an expedition the player sees at once what the neighbours of an obstacle cost, and clears one of them after the other.
class MultipleSelectDirector : public SelectDirector {
 public:
  static constexpr int selectionLimit = 3;
  static constexpr int offset = 2;  // so far from it, in cells, neighbours may stand

  static std::vector<Vector2i> CellsAround(Vector2i position, Vector2i size);

  void OnSelected(Entity& obstacle) override;
  void OnUnselected(Entity& obstacle, UnselectReason reason) override;

 private:
  struct Member {
    Ref<Entity> obstacle;
    Ref<RemoveObstaclePriceTooltip> price;
  };

  void FormGroup(Entity& around);
  void CloseGroup();
  void Mark(const Entity& selected);

  std::vector<Member> selection;
};
