/*
 * Registers the warehouse and reskin windows and the cards in them by name at start, with the
 * operations Choose, Place and OnClick each bound to a method.
 */
#include "game/base/AtStart.h"
#include "game/features/warehouse/ReskinWindow.h"
#include "game/features/warehouse/WarehouseWindow.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  RegisterWindow<WarehouseWindow>("WarehouseWindow");
  RegisterWindow<ReskinWindow>("ReskinWindow").Operation("Choose", &ReskinWindow::Choose);
  ComponentClass::Register<WarehouseWindowItem>("WarehouseWindowItem").Operation("Place", &WarehouseWindowItem::Place);
  ComponentClass::Register<ReskinItem>("ReskinItem").Operation("OnClick", &ReskinItem::OnClick);
});
