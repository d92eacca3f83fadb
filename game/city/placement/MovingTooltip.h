#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/city/placement/MoveEntityAction.h"

class Entity;

// Stands over an entity that the player has lifted: sets it down, turns it, or puts it back where it was.
class MovingTooltip : public Component {
 public:
  // Opens one whenever an entity of the player is lifted.
  static void Init();

  void Init(Entity& moved);
  void OnSet();
  void OnClickRotate();
  void OnClickCancel();

  template <class Fields>
  void Describe(Fields& f) {
    f("nameField", nameField, Required);
    f("headerText", headerText, Required);
    f("okButton", okButton, Required);
    f("rotateButton", rotateButton, Required);
  }

 private:
  void SetOkButton();
  void Place();

  Ref<Label> nameField;
  Ref<Label> headerText;  // why it can't be set down here
  Ref<Button> okButton, rotateButton;
  Ref<Entity> entity;
};
