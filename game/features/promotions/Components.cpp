/*
 * Ties the promotions into the program through static objects, each of which hands a function to a
 * stage of it. The components and windows are registered under their names at the start, the
 * controllers are made from the profile as it loads, tracking begins in a step of its own, and a
 * step of the start-up shows the windows.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/base/DebugController.h"
#include "game/base/StartUp.h"
#include "game/features/promotions/ActionsEventsController.h"
#include "game/features/promotions/PromotionJourney.h"
#include "game/features/promotions/PromotionWindows.h"
#include "game/features/promotions/QuestChainPromotion.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/RegisterWindow.h"

static const AtStart components([] {
  ComponentClass::Register<PromotionButtons>("PromotionButtons");
  ComponentClass::Register<PromotionButton>("PromotionButton");
  ComponentClass::Register<FirstPaymentPromotionButton>("FirstPaymentPromotionButton").Extends<PromotionButton>();
  ComponentClass::Register<ExpansionSalePromotionButton>("ExpansionSalePromotionButton").Extends<PromotionButton>();
  ComponentClass::Register<PromotionButtonTimer>("PromotionButtonTimer").Extends<BaseTimer>();
  ComponentClass::Register<PromotionWindowTimer>("PromotionWindowTimer").Extends<BaseTimer>();
  ComponentClass::Register<PromotionTooltipMessageController>("PromotionTooltips").Extends<TooltipMessageController>();
  ComponentClass::Register<PromotionStatusHelper>("PromotionStatusHelper");
  ComponentClass::Register<AwardsWindowImage>("AwardsWindowImage");
  ComponentClass::Register<CloseWindowOnPromoFinish>("CloseWindowOnPromoFinish");
  RegisterWindow<ComeBackWindow>("ComeBackWindow");
  RegisterWindow<ConnectFBWindow>("ConnectFBWindow");
  RegisterWindow<SimpleGiftPromotionWindow>("SimpleGiftWindow");
  RegisterWindow<BuildEntityPromotionWindow>("BuildEntityPromotionWindow");
  // Gives the method a name as well, by which it can be called where no C++ type is at hand.
  RegisterWindow<ExpansionSalePromotionWindow>("ExpansionSaleWindow").Operation("OnClickShow", &ExpansionSalePromotionWindow::OnClickShow);
});

static const StepOf<ProfileLoad> load("promotions", [](ProfileLoad& load) {
  static const Json::Object none;
  auto* promotions = load.profile->Find("promotions")->As<Json::Object>();
  // A value that is no object, such as an empty list, is read as no promotions.
  if (!promotions) promotions = &none;
  auto* awards = promotions->Find("awards");
  auto* counts = awards ? awards->As<Json::Object>() : nullptr;
  // Has to come before the promotions: a bank sale, while it is built, asks the current
  // ActionsEventsController whether its actions may still be used.
  load.Make<ActionsEventsController>(counts ? *counts : none);
  load.Make<PromotionsController>(*promotions);
  load.Make<PromotionJourney>();
  load.Make<QuestPromotions>();
});
// Apart from the making, because tracking needs more than the profile's records: the bank sale
// subscribes to the shop and the map here without testing for them, so both must exist by then.
static const StepOf<ProfileLoad> begin("start of the promotions", [](ProfileLoad&) { PromotionsController::Current()->StartTracking(); });
static const StepOf<StartUp> windows("PromotionsController.ShowWindows", [](StartUp&) {
  PromotionsController::Current()->ShowWindows(DebugController::Instance().HideStartWindows);
});
