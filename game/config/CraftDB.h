/*
 * Offers recipes by their own id, by the item they make and by the workshop that offers them. The
 * results point into this object, so they must not be kept after it is replaced.
 */
#pragma once
#include <chrono>
#include <set>

#include "game/config/ConfigDbHandler.h"
#include "game/config/CraftData.h"
#include "game/config/RecordMap.h"
#include "game/rules/Resource.h"
#include "game/rules/records/DbCraft.h"

class CraftDB : public ConfigDbHandler<DbCraft> {
 public:
  using Crafts = std::vector<const CraftData*>;  // in the order of the table

  const CraftData* GetCraftData(int craftId) const { return craftById.Find(craftId); }
  const Crafts* GetCraftByItemId(int itemId) const;  // null if nothing makes it
  // Gives an empty list for an unknown workshop.
  const Crafts& GetEntityCrafts(int entityId) const;
  const std::set<int>& GetIngredientsByEntityId(int entityId) const;  // item ids
  bool IsCraftIngredient(int itemId) const;

 protected:
  void DbInitialized() override;

 private:
  RecordMap<int, CraftData> craftById;
  std::unordered_map<int, Crafts> craftByItemId;
  std::unordered_map<int, Crafts> craftsByEntityId;
  // Workshop id to the items its recipes need, each item once.
  std::unordered_map<int, std::set<int>> ingredientsByEntityId;
};
