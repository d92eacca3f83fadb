/*
 * Makes the windows and components of the city's HUD known by name, together with the methods that
 * can be called by name and the children that the main HUD must have. All of it happens in one
 * callback given to a static AtStart object. The strings are separate from the C++ names, so
 * renaming a class or method leaves the string behind as it was.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/hud/AwardElement.h"
#include "game/city/hud/DefHud.h"
#include "game/city/hud/EntityCard.h"
#include "game/city/hud/FullScreenAwards.h"
#include "game/city/hud/HudPlace.h"
#include "game/city/hud/LevelUpWindow.h"
#include "game/city/hud/MaterialElement.h"
#include "game/city/hud/PopularItem.h"
#include "game/city/hud/PromotionsUIController.h"
#include "game/city/hud/RewardWindow.h"
#include "game/city/hud/SinkingAward.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  RegisterWindow<LevelUpWindow>("LevelUpWindow");
  RegisterWindow<RewardWindow>("RewardWindow");
  RegisterWindow<UnknownRewardWindow>("UnknownRewardWindow");
  // The same three names come twice: Operation ties the name to a method, and NeedsCall marks it
  // as one that has to be called. A new event of this kind needs both entries.
  ComponentClass::Register<AnimationEvents>("AnimationEvents")
      .Operation("OnShowedEvent", &AnimationEvents::OnShowedEvent)
      .Operation("OnOpenedEvent", &AnimationEvents::OnOpenedEvent)
      .Operation("OnHiddenEvent", &AnimationEvents::OnHiddenEvent)
      .NeedsCall("OnShowedEvent")
      .NeedsCall("OnOpenedEvent")
      .NeedsCall("OnHiddenEvent");
  ComponentClass::Register<FullScreenAwardView>("FullScreenAwardView")
      .Operation("OnAnimReadyToHide", &FullScreenAwardView::OnAnimReadyToHide)
      .Operation("OnAnimHideComplete", &FullScreenAwardView::OnAnimHideComplete)
      .NeedsCall("OnAnimReadyToHide")
      .NeedsCall("OnAnimHideComplete");
  ComponentClass::Register<SinkingAward>("SinkingAward");
  ComponentClass::Register<PopularItem>("PopularItem");
  ComponentClass::Register<EntityCard>("EntityCard");
  ComponentClass::Register<AwardElement>("AwardElement");
  ComponentClass::Register<MaterialElement>("MaterialElement");
  ComponentClass::Register<PartAwardElement>("PartAwardElement");
  ComponentClass::Register<HudPlace>("HudPlace");
  ComponentClass::Register<NewsMark>("NewsMark");
  ComponentClass::Register<PromotionsUIController>("PromotionsUIController")
      .Operation("OnButtonUpClick", &PromotionsUIController::OnButtonUpClick)
      .Operation("OnButtonDownClick", &PromotionsUIController::OnButtonDownClick);
  // HudBehaviour gets its operations through Of, without a name of its own. DefHud takes them over
  // below with Extends, so a button handler added here serves DefHud too.
  ComponentClass::Of<HudBehaviour>()
      .Operation("OpenEnergyWindow", &HudBehaviour::OpenEnergyWindow)
      .Operation("OpenMail", &HudBehaviour::OpenMail)
      .Operation("OpenMap", &HudBehaviour::OpenMap)
      .Operation("OpenInventory", &HudBehaviour::OpenInventory)
      .Operation("OpenShop", &HudBehaviour::OpenShop)
      .Operation("OpenBank", &HudBehaviour::OpenBank)
      .Operation("OpenCoins", &HudBehaviour::OpenCoins)
      .Operation("OpenMaterials", &HudBehaviour::OpenMaterials)
      .Operation("OpenCityInfoWindow", &HudBehaviour::OpenCityInfoWindow)
      .Operation("OpenSettings", &HudBehaviour::OpenSettings)
      .Operation("OnQuestWindowOpen", &HudBehaviour::OnQuestWindowOpen)
      .Operation("OpenWarehouse", &HudBehaviour::OpenWarehouse);
  auto& hud = ComponentClass::Register<DefHud>("DefHud")
                  .Extends<HudBehaviour>()
                  .Operation("OnBuildingModeClick", &DefHud::OnBuildingModeClick)
                  .Operation("BuildingModeOff", &DefHud::BuildingModeOff);
  using H = HudBehaviour;
  // The paths are the constants that other code looks the buttons up by, so moving a button means
  // changing the constant. STICKERBOOK_BUTTON_WAY is not in the list, and the code that looks it
  // up copes with a missing child.
  for (auto* path : {H::CITY_INFO_BUTTON, H::QUEST_BUTTON_WAY, H::SHOP_BUTTON_WAY, H::SOCIAL_BUTTON_WAY, H::WAREHOUSE_BUTTON_WAY,
                     H::SETTINGS_BUTTON_WAY, H::PROMOTIONS_LAYOUT, H::MAP_WINDOW_BUTTON_WAY, H::HIDE_WALLS_MODE_WAY, H::EDIT_MODE_BUTTON}) {
    hud.NeedsChild(path);
  }
});
