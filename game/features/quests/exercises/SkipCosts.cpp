/*
 * Estimates the price of one unit of a task in Brimbucks. Some items have a price in the tables;
 * for the others the time needed to produce the whole amount is priced as a speed-up and divided
 * by the amount. That time comes from FindProductions, which gathers the buildings able to make
 * the item, and CalculateTime, which spreads the runs over them.
 */
#include "game/features/quests/exercises/SkipCosts.h"

#include <algorithm>
#include <cmath>

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"
#include "game/config/SkipCostsDB.h"
#include "game/config/SpeedUpCostDB.h"
#include "game/profile/Player.h"

namespace {

// The time is for the whole amount and the result for one unit, so needCount must not be zero. If
// speeding up all 10 costs 30, one costs 3 plus energyPrice.
float PriceOf(CollectItemsSkipCost::Time time, int needCount) {
  auto& tables = DataBaseController::Instance();
  int whole = tables.speedUpCostDB->GetSpeedUpCost(std::chrono::duration_cast<Duration>(time), SpeedUpCostType::skip_quests_time);
  return float(whole) / float(needCount) + tables.skipCostsDB->energyPrice;
}

}  // namespace

std::optional<float> CollectItemsSkipCost::GetItemPrice(int itemId, int needCount) {
  auto& tables = DataBaseController::Instance();
  auto* item = tables.GetItemData(itemId);
  if (!item) return {};
  switch (item->source) {
    case ItemSource::Ask: return tables.skipCostsDB->askItemPrice;
    case ItemSource::FriendDrop: return tables.skipCostsDB->friendItemPrice;
    case ItemSource::Craft:
    case ItemSource::Earn:
    case ItemSource::Colledge:
    case ItemSource::University:
    case ItemSource::Orderboard:
    case ItemSource::SeaOrderBoard:
    case ItemSource::PromotionCraft:
    // An item without a price in the tables can't be priced here, and the result is empty.
    case ItemSource::ExpeditionDrop: return item->price ? std::optional(float(item->price->count)) : std::nullopt;
    case ItemSource::Drop:
    case ItemSource::Ticket: {
      auto time = CalculateTime(FindProductions(itemId), needCount);
      return time ? std::optional(PriceOf(*time, needCount)) : std::nullopt;
    }
    default: return {};
  }
}

// The buildings work in batches.
float CollectItemsSkipCost::GetProductionPrice(int entityId, int productionId, int needCount) {
  auto& entities = Player::City().Entities.GetEntitiesById(entityId);
  auto isAtWork = [](Entity* entity) {
    auto* building = dynamic_cast<BuildingEntity*>(entity);
    return building && building->IsBuildingFinished() && !building->Stored();
  };
  // Without a finished building in place the price is that of a single one, which also keeps the
  // division below from dividing by zero.
  int buildings = std::max(1, int(std::ranges::count_if(entities, isAtWork)));
  auto& production = DataBaseController::Instance().GetNonNullEntityData(entityId).buildingData->productions.at(productionId);
  // Rounded up: 7 units in 3 buildings take (7 + 2) / 3 = 3 batches, the last one not full.
  int batches = (needCount + buildings - 1) / buildings;
  return PriceOf(production.time * float(batches), needCount);
}

// One entry for each building standing in the city, so two of a kind count twice. Stored ones are
// left out.
std::vector<CollectItemsSkipCost::ProductionData> CollectItemsSkipCost::FindProductions(int itemId) {
  std::vector<ProductionData> found;
  for (Entity* entity : Player::City().Entities.Values()) {
    if (entity->Data->type != EntityType::Building || entity->Stored()) continue;
    if (auto production = FindProduction(*entity->Data, itemId)) found.push_back(*production);
  }
  if (!found.empty()) return found;
  // The city has none, so the first building in the tables that makes the item stands in, as a
  // single one.
  for (auto* building : DataBaseController::Instance().GetEntityDataByType(EntityType::Building)) {
    if (auto production = FindProduction(*building, itemId)) return {*production};
  }
  return {};
}

std::optional<CollectItemsSkipCost::ProductionData> CollectItemsSkipCost::FindProduction(const EntityData& building, int itemId) {
  std::optional<ProductionData> fastest;
  if (!building.buildingData) return fastest;
  for (auto& [id, production] : building.buildingData->productions) {
    auto yield = production.Outcoming();
    auto loot = std::ranges::find_if(yield, [&](auto& loot) { return loot.resource.IsItemWithId(itemId); });
    // On equal times the production found first stays.
    if (loot == yield.end() || (fastest && fastest->time <= production.time)) continue;
    fastest = {production.time, loot->resource.count};
  }
  return fastest;
}

// The fastest takes all the runs, and then hands some over to slower ones, as long as that ends the work earlier.
std::optional<CollectItemsSkipCost::Time> CollectItemsSkipCost::CalculateTime(std::vector<ProductionData> productions, int needCount) {
  // A run that yields nothing would lead to a division by zero below.
  std::erase_if(productions, [](auto& production) { return production.count < 1; });
  if (productions.empty()) return {};
  // The order matters: index 0 must be the fastest, and the loop below may stop at the first one
  // that is too slow.
  std::ranges::stable_sort(productions, {}, &ProductionData::time);

  std::vector<int64_t> runs(productions.size());
  auto busy = [&](size_t i) { return productions[i].time * float(runs[i]); };
  auto longestOfAll = [&] {
    Time longest{};
    for (size_t i = 0; i < runs.size(); ++i) longest = std::max(longest, busy(i));
    return longest;
  };
  runs[0] = (int64_t(needCount) + productions[0].count - 1) / productions[0].count;
  int64_t made = runs[0] * productions[0].count;
  Time longest = busy(0);
  // A building whose single run takes as long as all the work does now can't shorten it, and
  // neither can those after it.
  for (size_t slower = 1; slower < productions.size() && productions[slower].time < longest; ++slower) {
    for (size_t faster = 0; faster < slower; ++faster) {
      while (runs[faster] > 0) {
        // What would be lacking if the faster one gave up a run. Spare units from rounding may
        // cover it, and then no run is added elsewhere.
        int64_t missing = needCount - (made - productions[faster].count);
        int64_t more = missing <= 0 ? 0 : (missing + productions[slower].count - 1) / productions[slower].count;
        // For 4 units, with one building taking 10 s and another 15 s per unit, the start is 4
        // runs and 40 s. One run moves over, for 30 and 15 s, then a second, for 20 and 30 s. A
        // third would need 45 s, more than the 30 s reached, so it stops there.
        if (busy(slower) + productions[slower].time * float(more) > longest) break;
        runs[slower] += more;
        --runs[faster];
        made += more * productions[slower].count - productions[faster].count;
        // Taken over all of them, since another building may now be the one that ends last.
        longest = longestOfAll();
      }
    }
  }
  return longest;
}
