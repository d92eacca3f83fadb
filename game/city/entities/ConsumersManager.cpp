/*
 * Gathers what the registered consumers need and tells what is still wanted and which building can
 * supply it. The totals for each item are kept and are renewed by UpdateNeeds, which runs when
 * consumers come, go or report a change. The lists of single needs are put together anew for each
 * question, and the player's stock is looked up only then too.
 */
#include "game/city/entities/ConsumersManager.h"

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/ProductionHelper.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileLoad.h"

namespace {

// The list is taken by value, so it can be thinned out in place without touching the caller's.
template <class List, class Test>
List Where(List all, Test test) {
  std::erase_if(all, [&](auto& one) { return !test(one); });
  return all;
}

template <class T>
void Append(std::vector<T>& list, const std::vector<T>& more) {
  list.insert(list.end(), more.begin(), more.end());
}

}  // namespace

static const StepOf<ProfileLoad> consumers("consumers", [](ProfileLoad& load) { load.Make<ConsumersManager>(); });

// A building can supply an item in two ways: one of its productions yields it, or it has a recipe
// for it that is available now. A recipe that isn't available doesn't count.
bool NeededItem::IsFulfilledBy(const Entity& entity) const {
  if (!entity.Data->buildingData) return false;
  for (auto& [id, production] : entity.Data->buildingData->productions) {
    if (std::ranges::any_of(production.Outcoming(), [this](const Loot& loot) { return loot.resource.Kind() == item.Kind(); })) return true;
  }
  return std::ranges::any_of(DataBaseController::Instance().GetEntityCrafts(entity.Data->id),
                             [this](const CraftData* craft) { return craft->production.Kind() == item.Kind() && craft->IsAvailable(); });
}

bool NeededProduction::IsFulfilledBy(const Entity& entity) const {
  return entity.Data->id == entityId && entity.Data->buildingData && entity.Data->buildingData->productions.contains(productionId);
}

const std::vector<NeededProduction>& IConsumer::NeededProductions() const {
  // It is static because a reference to it is returned. This serves consumers that wait for items
  // alone.
  static const std::vector<NeededProduction> none;
  return none;
}

void ConsumersManager::AddConsumers(const std::vector<IConsumer*>& added) {
  for (auto* consumer : added) {
    // Whoever is known already is passed over. Otherwise his needs would count twice, and 3 planks
    // would become 6.
    bool isKnown = std::ranges::any_of(consumers, [&](auto& one) { return one.first == consumer; });
    if (!isKnown) consumers.emplace_back(consumer, consumer->OnNeedsUpdated.On(this, &ConsumersManager::UpdateNeeds));
  }
  UpdateNeeds();
}

// Consumers are kept as plain pointers, so each must be removed here before it is destroyed. Those
// that aren't registered do no harm.
void ConsumersManager::RemoveConsumers(const std::vector<IConsumer*>& removed) {
  std::erase_if(consumers, [&](auto& one) {
    if (std::ranges::find(removed, one.first) == removed.end()) return false;
    one.second.End();
    return true;
  });
  UpdateNeeds();
}

void ConsumersManager::UpdateNeeds() {
  // The totals are renewed before the event, so that listeners who ask for counts get the new
  // ones.
  neededItemResources = MergeResources(NeededItems());
  OnNeedsUpdated.Raise();
}

std::vector<NeededItem> ConsumersManager::NeededItems() const {
  std::vector<NeededItem> all;
  for (auto& [consumer, changes] : consumers) Append(all, consumer->NeededItems());
  return all;
}

std::vector<NeededItem> ConsumersManager::GetNeededItems(int itemId) const {
  return Where(NeededItems(), [itemId](auto& need) { return need.item.id == itemId; });
}

std::vector<NeededProduction> ConsumersManager::NeededProductions() const {
  std::vector<NeededProduction> all;
  for (auto& [consumer, changes] : consumers) Append(all, consumer->NeededProductions());
  return all;
}

std::vector<NeededProduction> ConsumersManager::GetNeededProductions(int entityId, int productionId) const {
  return Where(NeededProductions(), [=](auto& need) { return need.entityId == entityId && need.productionId == productionId; });
}

std::vector<Resource> ConsumersManager::MergeResources(const std::vector<NeededItem>& needs) {
  std::vector<Resource> items;
  for (auto& need : needs) items.push_back(need.item);
  return Resource::MergeResources(items);
}

int ConsumersManager::GetNeededItemCount(int itemId) const {
  auto need = std::ranges::find(neededItemResources, itemId, &Resource::id);
  if (need == neededItemResources.end()) return 0;
  // Two needs of 3 and 4 are merged to 7: with 5 in stock 2 are missing, with 9 the answer is -2.
  // An item that nobody needs gives 0 above, whatever the stock.
  return need->count - Player::Held().GetItemCount(itemId);
}

// By the work that is under way there, or by all that could be made.
ConsumersManager::Needs ConsumersManager::NeedsFulfilledBy(const Entity& entity, bool currentProductionOnly) const {
  if (!entity.Data->buildingData) return {};
  if (!currentProductionOnly) {
    // Items count only while the stock doesn't cover them; productions have no stock to compare
    // with.
    return {Where(NeededItems(), [&](auto& need) { return IsWaitingForItem(need.item.id.value_or(0)) && need.IsFulfilledBy(entity); }),
            Where(NeededProductions(), [&](auto& need) { return need.IsFulfilledBy(entity); })};
  }
  auto work = ProductionHelper::GetCurrentLoot(entity);
  Needs needs;
  // This goes the other way round: from the loot of the present work to those who want it. Loot
  // that isn't an item is left out.
  for (auto& loot : work.loot) {
    if (loot.resource.IsItem() && IsWaitingForItem(*loot.resource.id)) Append(needs.items, GetNeededItems(*loot.resource.id));
  }
  if (work.production) needs.productions = GetNeededProductions(entity.Data->id, work.production->id);
  return needs;
}
