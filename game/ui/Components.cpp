#include "game/ui/Components.h"

#include "engine/scene/Template.h"
#include "game/city/entities/BuildWithResourcesWindow.h"
#include "game/city/hud/AwardElement.h"
#include "game/city/hud/DefHud.h"
#include "game/city/hud/LevelUpWindow.h"
#include "game/city/hud/PopularItem.h"
#include "game/features/tutorials/TutorialInfoWindow.h"
#include "game/profile/BuyConfirmationWindow.h"
#include "game/profile/EnergyWindow.h"
#include "game/profile/NotEnoughWindow.h"
#include "game/profile/ResourceElement.h"
#include "game/ui/ExtButton.h"
#include "game/ui/ImageEffects.h"
#include "game/ui/MessageController.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/SmallWidgets.h"
#include "game/ui/TooltipPanel.h"
#include "game/ui/UIController.h"
#include "game/ui/UIScreenShotMaker.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowWidgets.h"

namespace {

template <class Window>
ComponentClass& RegisterWindow(std::string name) {
  return ComponentClass::Register<Window>(std::move(name)).template Extends<BaseWindow>();
}

void RegisterWidgets() {
  ComponentClass::Register<ExtButton>("Button");  // all buttons of the game turn grey and bright in the same way
  ComponentClass::Register<ExtButtonWithLinks>("ExtButtonWithLinks");
  ComponentClass::Register<ButtonSound>("ButtonSound");
  ComponentClass::Register<ToggleSound>("ToggleSound");
  ComponentClass::Register<ColliderButtonBehaviour>("ColliderButtonBehaviour");
  ComponentClass::Register<ColliderDownAndUpBehaviour>("ColliderDownAndUpBehaviour");
  ComponentClass::Register<WaitingSpinner>("WaitingSpinner");
  ComponentClass::Register<ImprovedDropdown>("ImprovedDropdown");

  ComponentClass::Register<ToggleHider>("ToggleHider");
  ComponentClass::Register<ToggleChildrenHider>("ToggleChildrenHider");
  ComponentClass::Register<Tab>("Tab");
  ComponentClass::Register<SwapImageToggle>("SwapImageToggle");
  ComponentClass::Register<ToggleEnum>("ToggleEnum");
  ComponentClass::Register<ToggleGroupAssister>("ToggleGroupAssister");

  ComponentClass::Register<GreyScale>("GreyScale");
  ComponentClass::Register<GradientRadialProgressBar>("GradientRadialProgressBar");
  ComponentClass::Register<CustomMeshImage>("CustomMeshImage");
  ComponentClass::Register<SpriteMeshOnCanvasComponent>("SpriteMeshOnCanvasComponent");
  ComponentClass::Register<UIAtlasPackerHelper>("UIAtlasPackerHelper");

  ComponentClass::Register<ScaleFitter>("ScaleFitter");
  ComponentClass::Register<BubleFitter>("BubleFitter");
  ComponentClass::Register<TruncatedText>("TruncatedText");
  ComponentClass::Register<TextEffectFader>("TextEffectFader");
  ComponentClass::Register<ElementNumberField>("ElementNumberField");
  ComponentClass::Register<PlusMinusArrow>("PlusMinusArrow");
  ComponentClass::Register<ActivateWidget>("ActivateWidget");
  ComponentClass::Register<SimpleRuntimeMigrator>("SimpleRuntimeMigrator");
  ComponentClass::Register<IPhoneXEnabler>("IPhoneXEnabler");
}

}  // namespace

void RegisterWindowComponents() {
  RegisterWidgets();

  ComponentClass::Register<UIController>("UIController");
  ComponentClass::Register<UIScreenShotMaker>("UIScreenShotMaker");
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
  RegisterWindow<TutorialInfoWindow>("TutorialInfoWindow");
  ComponentClass::Register<PopularItem>("PopularItem");
  ComponentClass::Register<ResourceItem>("ResourceItem");
  ComponentClass::Register<ResourceElement>("ResourceElement");
  ComponentClass::Register<NeedResourceElement>("NeedResourceElement");
  ComponentClass::Register<NeedResourceWidget>("NeedResourceWidget");
  ComponentClass::Register<ResourceCounter>("ResourceCounter");
  ComponentClass::Register<ItemResourceCounterSetup>("ItemResourceCounterSetup");
  ComponentClass::Register<AwardElement>("AwardElement");
  ComponentClass::Register<PartAwardElement>("PartAwardElement");
  ComponentClass::Register<MessageController>("MessageController");
  ComponentClass::Register<SimpleMessage>("SimpleMessage")
      .Operation("OnAnimationEnd", &SimpleMessage::OnAnimationEnd)
      .NeedsCall("OnAnimationEnd");
  ComponentClass::Register<PictureMessage>("PictureMessage");

  ComponentClass::Register<TooltipPanel>("TooltipPanel")
      .Operation("Close", &TooltipPanel::Close)
      .Operation("OnAppeared", &TooltipPanel::OnAppeared)
      .Operation("OnCloseAnimationEvent", &TooltipPanel::OnCloseAnimationEvent);
  ComponentClass::Register<OpenedTooltip>("OpenedTooltip").Extends<TooltipPanel>();
  ComponentClass::Register<Closable>("Closable")
      .Operation("Close", &Closable::Close)
      .Operation("Destroy", &Closable::DestroyObject)
      .NeedsCall("Destroy");
  ComponentClass::Register<CloseButtonBehaviour>("CloseButtonBehaviour");
  ComponentClass::Register<OpenWindowButton>("OpenWindowButton");
  ComponentClass::Register<StaticWindow>("StaticWindow").Extends<BaseWindow>();
  ComponentClass::Register<BlockCanvasRaycast>("BlockCanvasRaycast");

  ComponentClass::Register<HUDAnimElement>("HUDAnimElement");
  ComponentClass::Register<HUDAnimElementScale>("HUDAnimElementScale");
  ComponentClass::Register<Notificator>("Notificator");
  ComponentClass::Register<ExpeditionEnergyWidgetSetup>("ExpeditionEnergyWidgetSetup");
  ComponentClass::Register<CurrencyCounter>("CurrencyCounter");
  ComponentClass::Register<EnergyWidget>("EnergyWidget");
  ComponentClass::Register<HudBase>("HudBase");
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
