/*
 * Turns raw craft records into recipes and indexes them while the table loads, so that finding
 * them by craft id, by product or by workshop needs no scan. DbInitialized fills every index in
 * one pass and the getters only read them. The indexes hold pointers to the recipes inside
 * craftById, so that map has to keep its records in place.
 */
#include "game/config/CraftDB.h"

#include "game/base/MainController.h"
#include "game/config/CraftData.h"
#include "game/config/IPromotions.h"

CraftData::CraftData(const DbCraftData& record)
    : id(record.id),
      entityId(record.entityId),
      ingredients(Resource::CreateAll(record.items)),
      production(record.production ? Resource::Create(*record.production) : Resource()),
      productionBonus(Resource::CreateAll(record.productionBonus)),
      time(record.time),
      dateStartUtc(record.DateStart()),
      dateFinishUtc(record.DateFinish()),
      level(record.level),
      promotionsId(record.promotionsId) {}

bool CraftData::IsAvailable() const {
  Moment now = MainController::Instance()->TimeManager()->ServerNowUtc();
  // A missing date leaves that side open. Both ends are inclusive: a recipe that finishes at
  // 12:00:00 is still offered at exactly that moment.
  if (dateStartUtc && *dateStartUtc > now) return false;
  if (dateFinishUtc && *dateFinishUtc < now) return false;
  // Without promotion ids the dates alone decide. With them, the recipe is unavailable as long as
  // IPromotions::current is unset.
  return promotionsId.empty() || (IPromotions::current && IPromotions::current->IsAnyActive(promotionsId));
}

std::string CraftData::ToString() const {
  std::vector<std::string> needed;
  for (auto& ingredient : ingredients) needed.push_back(ingredient.ToString());
  return fmt::format("CraftData {} Production: {} Ingredients: {}", id, production.ToString(), fmt::join(needed, ", "));
}

void CraftDB::DbInitialized() {
  for (auto& record : db.items) {
    auto& craft = craftById.Add(record.id, CraftData(record));
    // Other productions have no item id to index by; such a recipe is still found by its own id
    // and its workshop.
    if (craft.production.IsItem()) craftByItemId[*craft.production.id].push_back(&craft);
    craftsByEntityId[craft.entityId].push_back(&craft);
    auto& ingredients = ingredientsByEntityId[craft.entityId];
    for (auto& ingredient : craft.ingredients) {
      if (ingredient.IsItem()) ingredients.insert(*ingredient.id);
    }
  }
}

const CraftDB::Crafts* CraftDB::GetCraftByItemId(int itemId) const {
  auto found = craftByItemId.find(itemId);
  return found == craftByItemId.end() ? nullptr : &found->second;
}

const CraftDB::Crafts& CraftDB::GetEntityCrafts(int entityId) const {
  // The caller gets a reference, so unknown workshops share one empty list that outlives the call.
  static const Crafts none;
  auto found = craftsByEntityId.find(entityId);
  return found == craftsByEntityId.end() ? none : found->second;
}

const std::set<int>& CraftDB::GetIngredientsByEntityId(int entityId) const {
  static const std::set<int> none;
  auto found = ingredientsByEntityId.find(entityId);
  return found == ingredientsByEntityId.end() ? none : found->second;
}

bool CraftDB::IsCraftIngredient(int itemId) const {
  return std::ranges::any_of(ingredientsByEntityId, [itemId](auto& workshop) { return workshop.second.contains(itemId); });
}
