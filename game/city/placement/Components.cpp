/*
 * Binds component classes and some of their methods to the names under which they are registered.
 * The strings are written by hand beside the C++ names, so the compiler doesn't notice when the
 * two drift apart, and a renamed class or method keeps its old string until that is changed too.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/placement/BuyUpWindow.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/GridRenderer.h"
#include "game/city/placement/InputManager.h"
#include "game/city/placement/MapActionTooltip.h"
#include "game/city/placement/PlacementRenderer.h"
#include "game/city/placement/PlacementViewModel.h"
#include "game/city/placement/SideArrow.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  ComponentClass::Register<CameraBehaviour>("CameraBehaviour");
  // Registered on the base class that the two tooltips below extend, so neither of them lists
  // OnClickRotate again.
  ComponentClass::Register<MapActionTooltip>("MapActionTooltip").Operation("OnClickRotate", &MapActionTooltip::OnClickRotate);
  ComponentClass::Register<MovingTooltip>("MovingTooltip")
      .Extends<MapActionTooltip>()
      .Operation("OnSet", &MovingTooltip::OnSet)
      .Operation("OnClickCancel", &MovingTooltip::OnClickCancel)
      .Operation("OnClickToWarehouse", &MovingTooltip::OnClickToWarehouse)
      .Operation("OnClickToWarehouseMulti", &MovingTooltip::OnClickToWarehouseMulti);
  // OnClickCancel is registered for this tooltip and for MovingTooltip, each time with that
  // class's own method, as the base doesn't register one.
  ComponentClass::Register<PlaceTooltip>("PlaceTooltip")
      .Extends<MapActionTooltip>()
      .Operation("OnClickApply", &PlaceTooltip::OnClickApply)
      .Operation("OnClickCancel", &PlaceTooltip::OnClickCancel);
  ComponentClass::Register<SideArrow>("SideArrow");
  ComponentClass::Register<ContinuousSideHelper>("ContinuousSideHelper");
  ComponentClass::Register<ContinuousSideElement>("ContinuousSideElement");
  RegisterWindow<BuyUpWindow>("BuyUpWindow").Operation("OnBuyClick", &BuyUpWindow::OnBuyClick);
  ComponentClass::Register<InputManager>("InputManager");
  ComponentClass::Register<PlaceMesh>("PlaceMesh");
  ComponentClass::Register<GridRenderer>("GridRenderer");
  ComponentClass::Register<PlacementViewModel>("PlacementViewModel");
  ComponentClass::Register<StampViewModel>("StampViewModel");
});
