/*
 * Works out what a building yields, for display as ranges of amounts. GetCurrentLoot finds the
 * loot, its production and its duration; GetResourceRates turns such loot into a minimum and
 * maximum for each kind of resource. GetMaterialRate looks at all productions of a factory instead
 * and gives the span of materials to be had for money.
 */
#include "game/city/entities/ProductionHelper.h"

#include "game/city/entities/ConsumersManager.h"
#include "game/city/entities/Entity.h"
#include "game/city/entities/states/ProductionQueueState.h"
#include "game/city/entities/states/ProductionState.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/rules/DecorBonus.h"

ProductionHelper::Work ProductionHelper::GetCurrentLoot(const Entity& entity) {
  if (!entity.Data->buildingData) return {};
  auto* queue = dynamic_cast<ProductionQueueState*>(entity.State());
  auto* recipe = queue && queue->Running() ? DataBaseController::Instance().GetCraftData(queue->Running()->productionId) : nullptr;
  // A recipe has no Production, so the pointer is null here and callers must check it.
  if (recipe) return {{Loot{.resource = recipe->production}}, nullptr, recipe->time};
  auto& productions = entity.Data->buildingData->productions;
  auto* running = dynamic_cast<ProductionState*>(entity.State());
  // An idle building shows its first production. If there is none, or the running id isn't among
  // them, the result is empty.
  auto found = running ? productions.find(running->CurrentProductionId()) : productions.begin();
  if (found == productions.end()) return {};
  auto& production = found->second;
  return {production.Outcoming(), &production, std::chrono::duration_cast<Duration>(production.time)};
}

std::vector<ResourceRate> ProductionHelper::GetResourceRates(const std::vector<Loot>& loot, int bonusPercent) {
  std::vector<ResourceRate> rates;
  for (auto& [resource, chance, need, start, finish, promotions] : loot) {
    auto consumers = ConsumersManager::Current();
    // Items marked as needed are left out unless a consumer is waiting for them, and also when
    // there is no ConsumersManager.
    if (need && resource.IsItem() && !(consumers && consumers->IsWaitingForItem(*resource.id))) continue;
    int most = DecorBonus::Raise(resource.count, resource.type == AwardType::money ? bonusPercent : 0);
    auto same = std::ranges::find(rates, resource.Kind(), &ResourceRate::resourceType);
    if (same == rates.end()) same = rates.insert(rates.end(), {resource.Kind(), {}});
    // Uncertain loot adds to the maximum only: 5 for sure and 3 with chance 0.5 of the same kind
    // give 5 to 8.
    same->rate.min += chance < 1 ? 0 : most;
    same->rate.max += most;
  }
  // Items go first; stable, so that the order within both groups is kept.
  std::ranges::stable_partition(rates, [](auto& rate) { return rate.resourceType.IsItem(); });
  return rates;
}

// The factory must have buildingData. Productions that cost no money or yield no material are
// skipped, and without a match nothing is returned.
std::optional<ResourceRate> ProductionHelper::GetMaterialRate(const EntityData& factory) {
  std::optional<ResourceRate> range;
  for (auto& [id, production] : factory.buildingData->productions) {
    auto loot = production.Outcoming();
    auto goods = std::ranges::find(loot, AwardType::material, [](auto& one) { return one.resource.type; });
    bool isForMoney = std::ranges::any_of(production.incoming, [](auto& price) { return price.type == AwardType::money; });
    if (!isForMoney || goods == loot.end()) continue;
    int count = goods->resource.count;
    // The first match sets both ends and later ones widen them: 10, 25 and 15 give 10 to 25.
    if (!range) range = ResourceRate{goods->resource.Kind(), {count, count}};
    range->rate.min = std::min(range->rate.min, count);
    range->rate.max = std::max(range->rate.max, count);
  }
  return range;
}
