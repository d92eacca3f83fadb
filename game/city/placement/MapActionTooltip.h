#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/city/tooltips/ActionTooltip.h"
#include "game/profile/PriceTag.h"

class SideArrow;
class TooltipBase;

// Stands over what the player has in hand, as long as he has it, with the buttons that set it down, turn it or let it go.
class MapActionTooltip : public ActionTooltip {
 public:
  void Init(::Entity& held) override;
  void OnClickRotate();
  void HideSideArrows();
  Rect Area() const;  // of its texts and buttons, on the canvas
  Button& OkButton() const { return *okButton; }
  Button& RotateButton() const { return *rotateButton; }

  template <class Fields>
  void Describe(Fields& f) {
    ActionTooltip::Describe(f);
    f("headerText", headerText, Required);
    f("okButton", okButton, Required);
    f("rotateButton", rotateButton);
  }

 protected:
  void OnClose() override;
  void UpdatePosition() override;
  virtual void SetOkButton(bool canBePlaced);
  virtual void OnMoveActionFinish(bool applied, MoveEntityAction action);
  void ShowName(int count = 0);  // "Road (4)", "Cottage • Rent +12%"
  EntityIsometricData& Place() const { return *entity->IsometricData; }

  Ref<Button> okButton;

 private:
  std::string NoteOfPlace() const;

  int count = 0;          // behind the name, if it isn't 0
  Ref<Label> headerText;  // why it can't be set down here
  Ref<Button> rotateButton;
  Ref<SideArrow> sideArrow;
  Ref<TooltipBase> noRoad;  // the sign that the building would get here
};

// Over something of the city that is being moved. A road or fence offers to take the whole row along into the warehouse.
class MovingTooltip : public MapActionTooltip {
 public:
  void Init(::Entity& moved) override;
  void OnSet();
  void OnClickCancel();
  void OnClickToWarehouse();
  void OnClickToWarehouseMulti();

  template <class Fields>
  void Describe(Fields& f) {
    MapActionTooltip::Describe(f);
    f("warehouseButton", warehouseButton);
    f("warehouseMultiButton", warehouseMultiButton);
  }

 protected:
  void UpdatePosition() override;
  void SetOkButton(bool canBePlaced) override;

 private:
  bool IsInDisaster() const;  // and says so
  void SetSelecting(bool on);

  Ref<Button> warehouseButton, warehouseMultiButton;
  Ref<::Entity> lastSelectedEntity;  // while a row is being selected
};

// Over something that has just been bought or comes out of the warehouse.
class PlaceTooltip : public MapActionTooltip {
 public:
  void Init(::Entity& placed) override;
  void OnClickApply();
  void OnClickCancel();

  template <class Fields>
  void Describe(Fields& f) {
    MapActionTooltip::Describe(f);
    f("cancelButton", cancelButton, Required);
    f("placeFace", placeFace);
    f("applyFace", applyFace);
    f("price", price, Required);
  }

 protected:
  void SetOkButton(bool canBePlaced) override;
  void OnMoveActionFinish(bool applied, MoveEntityAction action) override;

 private:
  void SetPrice(const std::vector<Resource>& cost);
  void SetPlace(bool startsRow);
  void UpdateTexts();

  Ref<Button> cancelButton;
  Ref<SceneObject> placeFace, applyFace;  // of the button that begins a row, or sets it down
  Ref<PriceTag> price;
  bool hasPrice = false;
};
