/*
 * Registers the production windows and the components inside them under string names, together
 * with the methods that can be called on them by name. It runs as an AtStart step; the windows go
 * through RegisterWindow, their parts through ComponentClass.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/production/CraftWindow.h"
#include "game/features/production/MayorUpWindow.h"
#include "game/features/production/MultiProductionWindow.h"
#include "game/features/production/ProductionWindow.h"
#include "game/ui/RegisterWindow.h"

// The strings are separate from the C++ names: renaming a method leaves the operation's name as it
// was, and whoever calls the operation by that string depends on it.
static const AtStart components([] {
  RegisterWindow<ProductionWindow>("ProductionWindow");
  RegisterWindow<CraftWindow>("CraftWindow").Operation("OpenSkinWindow", &CraftWindow::OpenSkinWindow);
  RegisterWindow<MultiProductionWindow>("MultiProductionWindow").Operation("StartProduction", &MultiProductionWindow::StartProduction);
  RegisterWindow<MayorUpWindow>("MayorUpWindow")
      .Operation("OnClickUpgrade", &MayorUpWindow::OnClickUpgrade)
      .Operation("OnClickUnlockUpgrade", &MayorUpWindow::OnClickUnlockUpgrade);
  ComponentClass::Register<MayorHouseElement>("MayorHouseElement");
  // The panel needs no operation of its own, as it subscribes to its slots' OnClicked.
  ComponentClass::Register<ProductionQueuePanel>("ProductionQueuePanel");
  ComponentClass::Register<ProductionSlotItem>("ProductionSlotItem").Operation("OnClick", &ProductionSlotItem::OnClick);
  ComponentClass::Register<CraftItem>("CraftItem")
      .Operation("OnClickCreate", &CraftItem::OnClickCreate)
      .Operation("OnClickBuy", &CraftItem::OnClickBuy);
  ComponentClass::Register<CraftIngredientItem>("CraftIngredientItem")
      .Operation("Buy", &CraftIngredientItem::Buy)
      .Operation("ShowSource", &CraftIngredientItem::ShowSource);
  ComponentClass::Register<NamedYield>("NamedYield").Operation("Tell", &NamedYield::Tell);
  ComponentClass::Register<ProductionItem>("ProductionItem").Operation("OnClick", &ProductionItem::OnClick);
});
