/*
 * Restores how much energy an expedition entity still needs and what is still hidden in it, from
 * its additional data or else from its configured price.
 */
#include "game/city/entities/ExpeditionEntity.h"

void ExpeditionEntity::Init(const Place& place, const EntityData& data, const Json::Object* adInfo) {
  DecorEntity::Init(place, data, adInfo);
  const Json* bonus = adInfo ? adInfo->Find("destroyBonus") : nullptr;
  if (bonus && !bonus->IsNull()) DestroyBonus = Resource::DeserializeFromJsonArray(*bonus);
  const Json* health = adInfo ? adInfo->Find("health") : nullptr;
  // Without a readable health the entity counts as untouched. The fallback is 0 when its price
  // contains no energy.
  if (!health || !health->Get(Health)) Health = GetOriginalHealth();
}

int ExpeditionEntity::GetOriginalHealth() const {
  if (!Data->decorData) return 0;
  auto& price = Data->decorData->destroyPrice;
  auto energy = std::ranges::find(price, AwardType::expedition_energy, [](auto& part) { return part.type; });
  return energy == price.end() ? 0 : energy->count;
}
