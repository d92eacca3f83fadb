/*
 * Runs the panels that show remaining time and let the player shorten it for a price. A derived
 * panel hands its offer and the whole duration to TimedTooltip, which chooses the button and
 * refreshes clock, cost and slider together with the position. A click passes the payment to the
 * offer, and the answer closes the panel or asks for a second tap. The panel of a working building
 * also lists its yields and fits its frame to them, while the one for decor shows a clock without
 * an offer.
 */
#include "game/city/tooltips/SpeedUpTooltips.h"

#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildWithResourcesWindow.h"
#include "game/city/entities/DecorEntity.h"
#include "game/city/entities/ProductionHelper.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/entities/SkinsController.h"
#include "game/city/entities/states/TimerState.h"
#include "game/city/tooltips/DecorBonusTooltips.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/profile/CurrencyCounter.h"
#include "game/ui/IconsManager.h"
#include "game/ui/TooltipMessage.h"
#include "game/ui/WindowManager.h"

namespace {

std::string ClockText(Duration left) {
  // A timer that has run over shows as zero, not as a negative time.
  return TimeFormatter::RunningTimeToString(std::max(left, Duration(0)), RunningTimeFormat::MMSS, StaticTimeFormat::SHORT);
}

}  // namespace

void TimedTooltip::Offer(std::unique_ptr<ISpeedUp> offered, Duration wholeTime) {
  speedUp = std::move(offered);
  totalTime = wholeTime;
  // The offer may be null: then both buttons are hidden and UpdateValues leaves the fields alone.
  // Otherwise exactly one of the two buttons shows.
  bool isFree = speedUp && speedUp->IsFree();
  speedUpButton->Object().SetActive(speedUp && !isFree);
  freeButton->Object().SetActive(isFree);
  UpdateValues();
}

void TimedTooltip::UpdatePosition() {
  SmartActionTooltip::UpdatePosition();
  UpdateValues();
}

void TimedTooltip::UpdateValues() {
  // Once the offer is no longer active, the last values stay on the panel.
  if (!speedUp || !entity || !speedUp->IsActive()) return;
  Duration left = speedUp->TimeLeft();
  timerField->SetText(ClockText(left));
  cost->SetPrice(speedUp->Cost());
  // With 15 of 60 seconds left the slider stands at 0.75. A whole time of zero would divide by
  // zero, so the slider is left as it is.
  if (totalTime > Duration(0)) slider->SetWithoutEvent(1 - float(left.count()) / float(totalTime.count()));
}

// Who has to buy gems first loses the panel to that window. What he has paid for goes on all the same.
void TimedTooltip::OnClickSpeedUp() {
  if (!speedUp || !Opened() || !entity) return;
  auto& building = dynamic_cast<BuildingEntity&>(*entity);
  // The answer may come after the panel has closed. So whether the site is built on is read now,
  // and the panel is held weakly, while the building can go on without it.
  auto onAnswer = [panel = Ref(this), &building, isBuiltOn = IsBuiltOn()](PayResult result) {
    if (isBuiltOn && result == PayResult::Success) building.TryBuild();
    if (panel) panel->OnAnswer(result);
  };
  speedUp->TryToSpeedUp(payConfirmType, Callback<PayResult>(&building, onAnswer));
}

void TimedTooltip::OnAnswer(PayResult result) {
  if (result == PayResult::Success) return Close();
  if (result != PayResult::NeedConfirm) return;
  // The next click passes this value on, so the second tap goes ahead without being asked again.
  payConfirmType = PayConfirmType::IgnoreConfirm;
  TooltipMessageController::CreateDoubleTapController(speedUpButton->Object(), true);
}

void SpeedUpTooltip::Init(::Entity& over) {
  SmartActionTooltip::Init(over);
  auto& building = dynamic_cast<BuildingEntity&>(over);
  skinButton->SetActive(SkinsController::Current() && SkinsController::Current()->CanReskin(over));
  auto work = ProductionHelper::GetCurrentLoot(building);
  // The yields come before the offer. GiveLineBack may update the position meanwhile, which is
  // harmless to the values because there is no offer yet.
  if (work.production) ShowYields(building, *work.production);
  Offer(ISpeedUp::Create(building), work.totalTime);
}

void SpeedUpTooltip::OpenSkinWindow() {
  constexpr const char* path = "Prefabs/UI/Windows/ReskinWindow/ReskinWindow";
  Windows().OpenWindowOnTop(path, Ref<BuildingEntity>(&dynamic_cast<BuildingEntity&>(*entity)));
}

void SpeedUpTooltip::ShowYields(const BuildingEntity& building, const Production& production) {
  if (!production.locKey.empty()) {
    Json::Object values;
    values["product"] = Localization::Loc(production.locKey);
    bool isFarm = building.Data->buildingData->isFarm;
    productionName->SetText(Localization::LocEx(isFarm ? "#TOOLTIP_PRODUCTION_FARM_MOBILE" : "#TOOLTIP_PRODUCTION_FACTORY_MOBILE", values));
  }
  auto* house = dynamic_cast<const SimpleEntity*>(&building);
  int bonus = house ? house->TotalBonus() : 0;
  // For a house the bonus replaces the product name set above; without a bonus the line is
  // emptied, and its space is given back at the end.
  if (house) productionName->SetText(bonus > 0 ? DecorBonusTooltip::TextOf(bonus) : "");
  for (auto& rate : ProductionHelper::GetResourceRates(production.Outcoming(), bonus)) {
    auto* item = rate.resourceType.IsItem() ? DataBaseController::Instance().GetItemData(*rate.resourceType.id) : nullptr;
    // Ticket items are left out of the list of yields.
    if (item && item->source == ItemSource::Ticket) continue;
    ResourcesManager::Instance()->InstantiateTemplate<BonusItemSpeedUp>(bonusItem, layout.Get())->SetData(rate);
  }
  FitYields();
  if (productionName->GetText().empty()) GiveLineBack();
}

// A farm may bring five things.
void SpeedUpTooltip::FitYields() {
  constexpr float margins = 60;
  auto &frame = RectTransform::Of(Object()), &yields = RectTransform::Of(*layout);
  // The items were added a moment ago, so the layout is rebuilt before its preferred width is
  // read.
  Layout::RebuildNow(yields);
  float wanted = Layout::SizesOf(yields, Axis::Horizontal).preferred + margins;
  // The frame grows but does not shrink: at a width of 300, yields of 320 make it 380, while
  // yields of 200 leave it at 300.
  frame.SetSize(Axis::Horizontal, std::max(frame.Size().x, wanted));
}

void SpeedUpTooltip::GiveLineBack() {
  constexpr float line = 38;
  auto &frame = RectTransform::Of(Object()), &yields = RectTransform::Of(*layout);
  // The yields move up by the line that the frame loses. Every further call would take off another
  // 38, so it may run once per panel.
  yields.SetAnchoredPosition(yields.AnchoredPosition() + Vector2(0, line));
  frame.SetSize(Axis::Vertical, frame.Size().y - line);
  UpdatePosition();
}

void BonusItemSpeedUp::SetData(const ResourceRate& rate, std::string_view sign) {
  IconsManager::SetResourceToIcon(icon.Get(), rate.resourceType, {}, true);
  auto [least, most] = rate.rate;
  // A rate from 5 to 8 reads "5-8", one from 5 to 5 just "5"; the sign stands before the first
  // number alone.
  text->SetText(std::string(sign) + ChangingCounter::Format(least) + (most > least ? "-" + ChangingCounter::Format(most) : ""));
}

void CooldownSpeedUpTooltip::Init(::Entity& over) {
  SmartActionTooltip::Init(over);
  auto& site = dynamic_cast<BuildingEntity&>(over);
  stepsTextField->SetText(BuildWithResourcesWindow::StepText(site));
  // A step without a cooldown counts as zero, which leaves the slider untouched.
  Offer(std::make_unique<CooldownSpeedUpHelper>(site), site.BuildStep().cooldown.value_or(std::chrono::seconds(0)));
}

void DecorTimeTooltip::UpdatePosition() {
  SmartActionTooltip::UpdatePosition();
  auto* timer = entity ? dynamic_cast<DecorEntity&>(*entity).Timer() : nullptr;
  // Closes itself when the decor has no timer or its time is up, as nothing is left to count.
  if (!timer || timer->TimeLeft() <= Duration(0)) return Close();
  timerField->SetText(ClockText(timer->TimeLeft()));
}
