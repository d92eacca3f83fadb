/*
 * Registers the component classes of the city tooltips, each under a string equal to its class
 * name, and binds some of their methods to named operations. The registration sits in a lambda
 * handed to a static object. Kinds derived from AnimatedTooltip go through one helper, which adds
 * the two operations they share. The strings are independent of the C++ identifiers, so renaming a
 * class or method in code leaves its registered name as it was.
 */
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/city/tooltips/BuyExpansionTooltip.h"
#include "game/city/tooltips/DecorBonusTooltips.h"
#include "game/city/tooltips/FeedingTooltips.h"
#include "game/city/tooltips/ObstacleTooltips.h"
#include "game/city/tooltips/SpeedUpTooltips.h"
#include "game/city/tooltips/StateTooltips.h"
#include "game/city/tooltips/YieldPanels.h"

static const AtStart components([] {
  ComponentClass::Register<DecorBonusTooltip>("DecorBonusTooltip");
  ComponentClass::Register<TooltipBase>("TooltipBase");
  ComponentClass::Register<BuildingTooltip>("BuildingTooltip");
  ComponentClass::Register<CooldownBuildingTooltip>("CooldownBuildingTooltip");
  ComponentClass::Register<WorkingTooltip>("WorkingTooltip");
  ComponentClass::Register<SliderTooltip>("SliderTooltip");
  ComponentClass::Register<TicketTooltip>("TicketTooltip");
  ComponentClass::Register<ProductionQueueCompleteTooltip>("ProductionQueueCompleteTooltip");

  // Takes whatever the chained Operation calls return, so a kind can add its own operations first
  // and then get the two that mark the end of its opening and closing.
  auto animated = [](auto& kind) {
    kind.Operation("OnOpeningEnd", &AnimatedTooltip::OnOpeningEnd).Operation("OnClosingEnd", &AnimatedTooltip::OnClosingEnd);
  };
  animated(ComponentClass::Register<SmartActionTooltip>("SmartActionTooltip"));
  animated(ComponentClass::Register<NoRoadTooltip>("NoRoadTooltip").Operation("ShowRoads", &NoRoadTooltip::ShowRoads));
  animated(ComponentClass::Register<DecorTimeTooltip>("DecorTimeTooltip"));
  // OnClickSpeedUp is bound from the base TimedTooltip, here and for the cooldown panel, so both
  // share one way of paying.
  animated(ComponentClass::Register<SpeedUpTooltip>("SpeedUpTooltip")
               .Operation("OnClickSpeedUp", &TimedTooltip::OnClickSpeedUp)
               .Operation("OpenSkinWindow", &SpeedUpTooltip::OpenSkinWindow));
  animated(ComponentClass::Register<CooldownSpeedUpTooltip>("CooldownSpeedUpTooltip")
               .Operation("OnClickSpeedUp", &TimedTooltip::OnClickSpeedUp));
  animated(ComponentClass::Register<RemoveObstaclePriceTooltip>("RemoveObstaclePriceTooltip")
               .Operation("OnClick", &RemoveObstaclePriceTooltip::OnClick));
  animated(ComponentClass::Register<DemolishBonusTooltip>("DemolishBonusTooltip"));
  animated(ComponentClass::Register<FeedingTooltip>("FeedingTooltip").Operation("OnClick", &FeedingTooltip::OnClick));
  animated(ComponentClass::Register<BuyExpansionTooltip>("BuyExpansionTooltip")
               .Operation("BuyMoney", &BuyExpansionTooltip::BuyMoney)
               .Operation("BuyCash", &BuyExpansionTooltip::BuyCash)
               .Operation("ShowLockObject", &BuyExpansionTooltip::ShowLockObject));
  ComponentClass::Register<BonusItemSpeedUp>("BonusItemSpeedUp");
  // The drop and profit tooltips name TooltipPanel as their base here, and neither gets the
  // opening and closing operations.
  ComponentClass::Register<DropTooltip>("DropTooltip").Extends<TooltipPanel>();
  ComponentClass::Register<ProfitTooltip>("ProfitTooltip").Extends<TooltipPanel>();
  ComponentClass::Register<ProfitTooltipItem>("ProfitTooltipItem");
});
