#include "game/city/entities/ProductionHelper.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/states/ProductionState.h"

const Production* ProductionHelper::GetCurrentProduction(const BuildingEntity& building) {
  auto& productions = building.Data->buildingData->productions;
  auto* running = dynamic_cast<ProductionState*>(building.State());
  auto found = running ? productions.find(running->CurrentProductionId()) : productions.begin();
  return found == productions.end() ? nullptr : &found->second;
}

std::vector<ResourceRate> ProductionHelper::GetResourceRates(const std::vector<Loot>& loot, float bonusCoef) {
  std::vector<ResourceRate> rates;
  for (auto& [resource, chance, need, start, finish, promotions] : loot) {
    if (need) continue;  // nobody says yet whether somebody waits for it
    float coef = resource.type == AwardType::money ? bonusCoef : 1;
    int most = int(std::ceil(float(resource.count) * coef));
    auto same = std::ranges::find(rates, resource.Kind(), &ResourceRate::resourceType);
    if (same == rates.end()) same = rates.insert(rates.end(), {resource.Kind(), {}});
    same->rate.min += chance < 1 ? 0 : most;
    same->rate.max += most;
  }
  std::ranges::stable_partition(rates, [](auto& rate) { return rate.resourceType.IsItem(); });
  return rates;
}
