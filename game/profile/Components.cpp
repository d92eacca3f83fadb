/*
 * Registers the profile's windows and scene components under text names, so that they can be asked
 * for by name. Windows go through RegisterWindow and plain components through
 * ComponentClass::Register; where a method has to be reachable by name too, Operation adds it to
 * the entry. The names are strings with no tie to the C++ identifiers, so renaming a class leaves
 * its registered name as it was.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/profile/BuyConfirmationWindow.h"
#include "game/profile/BuyWithCashButton.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/EnergyWidget.h"
#include "game/profile/EnergyWindow.h"
#include "game/profile/FromLevel.h"
#include "game/profile/InventoryWindows.h"
#include "game/profile/NotEnoughWindow.h"
#include "game/profile/PriceTag.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/RegisterWindow.h"

// Exists for what its constructor does with the lambda; nothing refers to it by name.
static const AtStart components([] {
  ComponentClass::Register<ProfileController>("ProfileController");
  RegisterWindow<EnergyWindow>("EnergyWindow");
  // The compiler checks the method but not the text beside it, so a typing error in the
  // operation's name would still build.
  RegisterWindow<BuyConfirmationWindow>("BuyConfirmationWindow").Operation("OnClickOk", &BuyConfirmationWindow::OnClickOk);
  RegisterWindow<MultipleNotEnoughWindow>("MultipleNotEnoughWindow");
  RegisterWindow<NotEnoughCashWindow>("NotEnoughCashWindow").Operation("GoToBank", &NotEnoughCashWindow::GoToBank);
  RegisterWindow<InventoryCategoryWindow>("InventoryCategoryWindow");
  RegisterWindow<InventoryWindow>("InventoryWindow").Operation("Back", &InventoryWindow::Back);
  ComponentClass::Register<InventoryItem>("InventoryItem").Operation("Use", &InventoryItem::Use);
  ComponentClass::Register<ResourceItem>("ResourceItem");
  ComponentClass::Register<BuyWithCashButton>("BuyWithCashButton");
  ComponentClass::Register<PriceTag>("PriceTag");
  ComponentClass::Register<ResourceElement>("ResourceElement");
  ComponentClass::Register<NeedResourceElement>("NeedResourceElement");
  ComponentClass::Register<NeedResourceWidget>("NeedResourceWidget");
  ComponentClass::Register<ResourceCounter>("ResourceCounter");
  ComponentClass::Register<ExpeditionEnergyWidgetSetup>("ExpeditionEnergyWidgetSetup");
  ComponentClass::Register<ChangingCounter>("ChangingCounter");
  ComponentClass::Register<CurrencyCounter>("CurrencyCounter");
  ComponentClass::Register<EnergyWidget>("EnergyWidget");
  ComponentClass::Register<NextFilm>("NextFilm");
  ComponentClass::Register<FromLevel>("FromLevel");
});
