/*
 * Reduces a building's configuration to one BuildingYield and writes that into panels.
 * BuildingYield::Of picks its source by the type of building; DropTooltip and ProfitTooltipItem
 * both turn the rates into rows through ShowRows and hide the time when there is none.
 * ProfitTooltip makes one item for each offered entity and lets it fill itself.
 */
#include "game/city/tooltips/YieldPanels.h"

#include "game/city/entities/ProductionHelper.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/EntityResource.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/rules/records/DbEvents.h"

namespace {

void ShowRows(const std::vector<ResourceRate>& rates, const ResourceElement& row, SceneObject& layout) {
  for (auto& rate : rates) ResourceElement::Create(rate, row, layout).Object().SetActive(true);
}

// The more friends come, the more there is.
ResourceRate RateOf(const DbEventItem& party) {
  // The bonus and its resource must be there, which Of checks before it calls this.
  ResourceRate rate = ProductionHelper::GetResourceRates({Loot::Create(*party.bonus->resource)}).front();
  for (auto& slot : party.slots) {
    auto more = slot.bonus ? slot.bonus->resource : std::nullopt;
    // Only the upper end grows, and only by the same type. If max is 100 and two slots bring 20
    // and 30 of that type, it becomes 150; a slot with another type adds nothing.
    if (more && more->type == party.bonus->resource->type) rate.rate.max += more->count;
  }
  return rate;
}

}  // namespace

// Needs buildingData. A type or setup that no branch covers gives an empty yield, which the panels
// show as no rows and no time.
BuildingYield BuildingYield::Of(const EntityData& entity) {
  BuildingYield yield;
  auto& building = *entity.buildingData;
  if (building.type == BuildingType::Factory) {
    if (auto goods = ProductionHelper::GetMaterialRate(entity)) yield.rates = {*goods};
  } else if (building.type == BuildingType::Club) {
    auto* party = DataBaseController::Instance().GetEventDataByBuildingId(entity.id);
    // A club's figures all come from its event, so without one there is nothing to tell.
    if (!party) return yield;
    if (party->bonus && party->bonus->resource) yield.rates = {RateOf(*party)};
    yield.time = std::chrono::seconds(party->time);
    if (party->paymentMethod && party->paymentMethod->resource) yield.toStart = Resource::Create(*party->paymentMethod->resource);
  } else if (building.productions.size() == 1) {
    auto& production = building.productions.begin()->second;
    yield.rates = ProductionHelper::GetResourceRates(production.Outcoming());
    yield.time = std::chrono::duration_cast<Duration>(production.time);
    // Just the first of the incoming resources is kept as the price.
    if (!production.incoming.empty()) yield.toStart = production.incoming.front();
  }
  return yield;
}

void DropTooltip::Init(const EntityData& entity, const std::vector<Button*>& openButtons) {
  Init(openButtons);
  entityTitle->SetAsLangKey(Localization::GetEntityNameTag(entity.id));
  auto yield = BuildingYield::Of(entity);
  ShowRows(yield.rates, *layoutItem, *layout);
  dropInfo->SetActive(yield.time.has_value());
  if (!yield.time) return;
  // The function holds its own copy of the time, because yield is gone once Init returns.
  dropInfoText->SetAsFunc(
      [time = *yield.time] { return TimeFormatter::StaticTimeToString(time, "#FOR_TIME_MOBILE", StaticTimeFormat::NORMAL); });
}

void ProfitTooltipItem::Init(const EntityResource& offered) {
  auto& entity = *offered.entityData;
  title->SetAsLangKey(Localization::GetEntityNameTag(entity.id));
  auto* bonus = entity.decorData && entity.decorData->bonusData ? &*entity.decorData->bonusData : nullptr;
  decorPanel->SetActive(bonus);
  if (bonus) decorPanelText->SetAsFunc([percent = bonus->percent] { return Localization::LocEx("#DECOR_BONUS_MOBILE", percent); });
  // An offered entity need not be a building. Of would dereference the missing data, so an empty
  // yield stands in and the time panel stays hidden.
  auto yield = entity.buildingData ? BuildingYield::Of(entity) : BuildingYield();
  ShowRows(yield.rates, *buildingProfitOriginal, *profitsLayout);
  timePanel->SetActive(yield.time.has_value());
  if (yield.time)
    timePanelText->SetAsFunc([time = *yield.time] { return TimeFormatter::StaticTimeToString(time, StaticTimeFormat::SHORT); });
}

void ProfitTooltip::Init(const std::vector<EntityResource>& offered, const std::vector<Button*>& openButtons) {
  Init(openButtons);
  for (auto& entity : offered) {
    if (!entity.entityData) continue;  // the configuration has lost it
    SceneObject& copy = itemOriginal->Object().CloneInto(entityListingLayout.Get());
    copy.SetActive(true);
    copy.Find<ProfitTooltipItem>()->Init(entity);
  }
}
