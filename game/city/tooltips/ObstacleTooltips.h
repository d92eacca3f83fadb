#pragma once
#include "game/city/placement/IPlacementActions.h"
#include "game/city/tooltips/ActionTooltip.h"

class ObstacleEntity;

// What it costs to clear the chosen obstacle. A tap on the price clears it, like a second tap on the obstacle.
class RemoveObstaclePriceTooltip : public ActionTooltip {
 public:
  void Init(::Entity& over) override;
  void OnClick();

  template <class Fields>
  void Describe(Fields& f) {
    ActionTooltip::Describe(f);
    f("priceLayout", priceLayout, Required);
    f("priceItem", priceItem, Required);
    f("gift", gift, Required);
  }

 protected:
  void UpdatePosition() override;

 private:
  Ref<SceneObject> priceLayout;
  std::string priceItem;  // the template of one price
  Ref<SceneObject> gift;  // shown when it costs nothing
};

// One obstacle is chosen at a time. When it is cleared, the next one offers itself, so that a player clears a field tap by tap.
class SingleSelectDirector : public ISelectDirector {
 public:
  void OnSelected(Entity& obstacle) override;
  void OnUnselected(Entity& obstacle, UnselectReason reason) override;
  void Demolish(Entity& obstacle) override;

 private:
  static ObstacleEntity* NextAfter(const Entity& cleared);

  Ref<Entity> selectedEntity;
};
