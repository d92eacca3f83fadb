#include "game/ui/Components.h"

#include "engine/scene/Template.h"
#include "game/purchases/AwardElement.h"
#include "game/ui/BuildWithResourcesWindow.h"
#include "game/ui/BuyConfirmationWindow.h"
#include "game/ui/DefHud.h"
#include "game/ui/EnergyWindow.h"
#include "game/ui/ExtButton.h"
#include "game/ui/LevelUpWindow.h"
#include "game/ui/MessageController.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/NotEnoughWindow.h"
#include "game/ui/ResourceElement.h"
#include "game/ui/TooltipPanel.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowWidgets.h"

namespace {

template <class Window>
ComponentClass& RegisterWindow(std::string name) {
  return ComponentClass::Register<Window>(std::move(name)).template Extends<BaseWindow>();
}

}  // namespace

void RegisterWindowComponents() {
  ComponentClass::Register<UIController>("UIController");
  ComponentClass::Register<WindowManager>("WindowManager");
  ComponentClass::Register<WindowBack>("WindowBack");
  ComponentClass::Register<BaseWindow>("BaseWindow")
      .Operation("Close", &BaseWindow::CloseByTap)
      .Operation("OnAppeared", &BaseWindow::OnAppeared)
      .Operation("OnCloseAnimationEvent", &BaseWindow::OnCloseAnimationEvent);
  RegisterWindow<MessageWindow>("MessageWindow")
      .Operation("OnOkClick", &MessageWindow::OnOkClick)
      .Operation("OnCancelClick", &MessageWindow::OnCancelClick);
  RegisterWindow<EnergyWindow>("EnergyWindow");
  RegisterWindow<BuyConfirmationWindow>("BuyConfirmationWindow").Operation("OnClickOk", &BuyConfirmationWindow::OnClickOk);
  RegisterWindow<BuildWithResourcesWindow>("BuildWithResourcesWindow").Operation("OnClickBuild", &BuildWithResourcesWindow::OnClickBuild);
  RegisterWindow<MultipleNotEnoughWindow>("MultipleNotEnoughWindow");
  RegisterWindow<NotEnoughCashWindow>("NotEnoughCashWindow").Operation("GoToBank", &NotEnoughCashWindow::GoToBank);
  RegisterWindow<LevelUpWindow>("LevelUpWindow");
  ComponentClass::Register<ResourceItem>("ResourceItem");
  ComponentClass::Register<ResourceElement>("ResourceElement");
  ComponentClass::Register<AwardElement>("AwardElement");
  ComponentClass::Register<MessageController>("MessageController");
  ComponentClass::Register<PictureMessage>("PictureMessage");

  ComponentClass::Register<TooltipPanel>("TooltipPanel")
      .Operation("Close", &TooltipPanel::Close)
      .Operation("OnAppeared", &TooltipPanel::OnAppeared)
      .Operation("OnCloseAnimationEvent", &TooltipPanel::OnCloseAnimationEvent);
  ComponentClass::Register<ExtButton>("ExtButton");
  ComponentClass::Register<ExtButtonWithLinks>("ExtButtonWithLinks");
  ComponentClass::Register<ButtonSound>("ButtonSound");
  ComponentClass::Register<ToggleSound>("ToggleSound");
  ComponentClass::Register<WaitingSpinner>("WaitingSpinner");
  ComponentClass::Register<Closable>("Closable")
      .Operation("Close", &Closable::Close)
      .Operation("Destroy", &Closable::DestroyObject)
      .NeedsCall("Destroy");
  ComponentClass::Register<CloseButtonBehaviour>("CloseButtonBehaviour");
  ComponentClass::Register<OpenWindowButton>("OpenWindowButton");
  ComponentClass::Register<StaticWindow>("StaticWindow").Extends<BaseWindow>();
  ComponentClass::Register<SwapImageToggle>("SwapImageToggle");
  ComponentClass::Register<ElementNumberField>("ElementNumberField");
  ComponentClass::Register<TruncatedText>("TruncatedText");

  ComponentClass::Register<HUDAnimElement>("HUDAnimElement");
  ComponentClass::Register<CurrencyCounter>("CurrencyCounter");
  ComponentClass::Register<EnergyWidget>("EnergyWidget");
  auto& hud = ComponentClass::Register<DefHud>("DefHud")
                  .Operation("OpenEnergyWindow", &DefHud::OpenEnergyWindow)
                  .Operation("OpenMail", &DefHud::OpenMail)
                  .Operation("OpenMap", &DefHud::OpenMap)
                  .Operation("OpenInventory", &DefHud::OpenInventory)
                  .Operation("OpenShop", &DefHud::OpenShop)
                  .Operation("OpenBank", &DefHud::OpenBank)
                  .Operation("OpenCityInfoWindow", &DefHud::OpenCityInfoWindow)
                  .Operation("OpenSettings", &DefHud::OpenSettings)
                  .Operation("OnQuestWindowOpen", &DefHud::OnQuestWindowOpen)
                  .Operation("OpenWarehouse", &DefHud::OpenWarehouse)
                  .Operation("OnBuildingModeClick", &DefHud::OnBuildingModeClick)
                  .Operation("BuildingModeOff", &DefHud::BuildingModeOff);
  using H = HudBehaviour;
  for (auto* path : {H::CITY_INFO_BUTTON, H::QUEST_BUTTON_WAY, H::SHOP_BUTTON_WAY, H::SOCIAL_BUTTON_WAY, H::WAREHOUSE_BUTTON_WAY,
                     H::SETTINGS_BUTTON_WAY, H::PROMOTIONS_LAYOUT, H::MAP_WINDOW_BUTTON_WAY, H::HIDE_WALLS_MODE_WAY,
                     H::EDIT_MODE_BUTTON}) {
    hud.NeedsChild(path);
  }
}
