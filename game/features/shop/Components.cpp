/*
 * Registers the shop's window, panels and cards at start under the names by which templates refer
 * to them, along with the operations their buttons can call. It also gives the building tutorial a
 * way to ask about shop pages.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/features/shop/EntityItem.h"
#include "game/features/shop/ShopEntries.h"
#include "game/features/shop/ShopWindow.h"
#include "game/features/tutorials/scripts/BuildTutorials.h"
#include "game/ui/RegisterWindow.h"

template <class Card>
static void RegisterCard(std::string name) {
  // The operations belong to BaseEntityItem, so both kinds of card share one list.
  ComponentClass::Register<Card>(std::move(name))
      .Operation("Tap", &BaseEntityItem::Tap)
      .Operation("Buy", &BaseEntityItem::Buy)
      .Operation("Unlock", &BaseEntityItem::Unlock)
      .Operation("Show", &BaseEntityItem::Show)
      .Operation("ShowHint", &BaseEntityItem::ShowHint)
      .Operation("ShowStored", &BaseEntityItem::ShowStored);
}

static const AtStart components([] {
  RegisterWindow<ShopWindow>("ShopWindow")
      .Operation("Back", &ShopWindow::Back)
      .Operation("ShowHint", &ShopWindow::ShowHint)
      .Operation("OpenBank", &ShopWindow::OpenBank)
      .Operation("OpenCoins", &ShopWindow::OpenCoins)
      .Operation("OpenMaterials", &ShopWindow::OpenMaterials)
      .Operation("CloseByButton", &ShopWindow::CloseByButton);
  // The tutorial gets a function to call, which looks the page up in ShopEntries::Pages.
  BuildBuildingTutorial::HavePageInShop = [](ShopPage page) { return std::ranges::count(ShopEntries::Pages, page) > 0; };
  ComponentClass::Register<MainPanel>("ShopMainPanel");
  ComponentClass::Register<CategoryPanel>("ShopCategoryPanel");
  ComponentClass::Register<DecorCategoryPanel>("ShopDecorCategoryPanel");
  RegisterCard<EntityItem>("ShopEntityItem");
  RegisterCard<DecorEntityItem>("ShopDecorEntityItem");
  ComponentClass::Register<ShopBonusItem>("ShopBonusItem");
});
