#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/city/placement/MoveEntityAction.h"

class Entity;

// Stands over an entity that the player has in hand: sets it down, turns it, puts it into the warehouse or back where it was.
class MovingTooltip : public Component {
 public:
  // Opens one whenever the player takes an entity in hand.
  static void Init();

  void Init(Entity& moved);
  void OnSet();
  void OnClickRotate();
  void OnClickCancel();
  void OnClickToWarehouse();
  Button& OkButton() const { return *okButton; }
  Button& RotateButton() const { return *rotateButton; }

  template <class Fields>
  void Describe(Fields& f) {
    f("nameField", nameField, Required);
    f("headerText", headerText, Required);
    f("okButton", okButton, Required);
    f("rotateButton", rotateButton, Required);
    f("warehouseButton", warehouseButton, Required);
    f("priceTag", priceTag, Required);
    f("price", price, Required);
    f("priceIcon", priceIcon, Required);
  }

 private:
  void SetOkButton();
  void SetPrice(bool isShown);
  void Place();

  Ref<Label> nameField;
  Ref<Label> headerText;  // why it can't be set down here
  Ref<Button> okButton, rotateButton, warehouseButton;
  Ref<RectTransform> priceTag;  // of what is being bought
  Ref<Label> price;
  Ref<Image> priceIcon;
  Ref<Entity> entity;
};
