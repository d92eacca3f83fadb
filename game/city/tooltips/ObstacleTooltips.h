#pragma once
#include "game/city/tooltips/ActionTooltip.h"

// What it costs to clear the chosen obstacle. A tap on the price clears it, like a second tap on the obstacle.
class RemoveObstaclePriceTooltip : public ActionTooltip {
 public:
  bool IsSelected = true;  // else it stands back behind the price of a neighbour

  void Init(::Entity& over) override;
  void KeepClearOf(const ::Entity& cleared);  // whose tractor and awards shall stay in sight
  void OnClick();

  template <class Fields>
  void Describe(Fields& f) {
    ActionTooltip::Describe(f);
    f("priceLayout", priceLayout, Required);
    f("priceItem", priceItem, Required);
    f("gift", gift, Required);
    f("tailUp", tailUp, Required);
    f("tailDown", tailDown, Required);
  }

 protected:
  void UpdatePosition() override;

 private:
  Ref<SceneObject> priceLayout;
  std::string priceItem;  // the template of one price
  Ref<SceneObject> gift;  // shown when it costs nothing
  Ref<SceneObject> tailUp, tailDown;
  bool isBelow = false;
};

// What lies in an obstacle of an expedition, before anybody has paid for it.
class DemolishBonusTooltip : public SmartActionTooltip {
 public:
  void Init(::Entity& over) override;

  template <class Fields>
  void Describe(Fields& f) {
    SmartActionTooltip::Describe(f);
    f("layout", Layout, Required);
    f("item", item, Required);
  }

 private:
  Ref<SceneObject> Layout;
  std::string item;  // the template of one find
};
