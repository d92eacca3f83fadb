/*
 * Makes up tasks that this player's buildings can fulfil, and settles them. PossibleTasks builds
 * the list in a mixed order, and NextTask picks from it by a number that the caller counts. Later
 * IsKnown tells whether the tables still have what a task names. HandIn and Skip both pay first
 * and then fill up the task through Collect, while CheckDone judges whether it may be closed.
 */
#include "practice/actions/Tasks.h"

#include <algorithm>
#include <map>

namespace practice {

namespace {

// Twelve taps' worth: at level 2 a tap brings 45 coins, so the task asks for 540.
RegularTask Earn(int level) { return {.type = "EarnMoney", .need = CoinsOfATap(level) * 12}; }

// Tickets are only for stories.
std::optional<RegularTask> TaskOf(const Tables& tables, const DbEntity& building, const DbProduction& product) {
  if (building.buildingType == BuildingType::Factory) {
    return RegularTask{.type = "MakeProduction", .need = 2, .parameters = {.entityId = building.id, .productionId = product.id}};
  }
  // Only the first item among the yields is looked at. A product without one makes no task, nor
  // does any building that is neither a factory nor a business.
  auto item = std::ranges::find(product.outcomingResources, AwardType::item, &DbResource::type);
  if (building.buildingType != BuildingType::Business || item == product.outcomingResources.end()) return {};
  if (tables.Item(item->itemId).source == ItemSource::Ticket) return {};
  return RegularTask{.type = "CollectItems", .need = 3, .parameters = {.itemId = item->itemId}};
}

}  // namespace

std::vector<RegularTask> PossibleTasks(const Books& books, int longest) {
  // The task to earn money is there from the start, with 0 seconds, so the list is never empty.
  // NextTask relies on that when it divides by the size.
  std::multimap<int, RegularTask> bySeconds{{0, Earn(books.player.info.level)}};
  std::vector<int> seen;
  for (auto& placed : books.player.entities) {
    if (placed.stored || !books.player.readyBuildings.contains(placed.sceneId) || std::ranges::count(seen, placed.entityId)) continue;
    // Several buildings of one kind would only repeat the same tasks.
    seen.push_back(placed.entityId);
    for (auto& product : books.tables.ProductionsOf(placed.entityId)) {
      if (product.level > books.player.info.level || product.time > longest) continue;
      if (auto task = TaskOf(books.tables, books.tables.Entity(placed.entityId), product)) bySeconds.emplace(product.time, *task);
    }
  }
  // Two that are soon done go before one that takes long.
  std::vector<RegularTask> tasks;
  // The list is sorted by seconds, and `late` starts at its slowest third. Of six tasks, numbered
  // 0 to 5, it starts at 4, and the order becomes 0, 1, 4, 2, 3, 5. With fewer than three tasks
  // `late` is the end, but it is never read then.
  auto soon = bySeconds.begin(), late = std::prev(bySeconds.end(), std::ptrdiff_t(bySeconds.size() / 3));
  while (tasks.size() < bySeconds.size()) tasks.push_back((tasks.size() % 3 == 2 ? late : soon)++->second);
  return tasks;
}

size_t NextTask(const std::vector<RegularTask>& tasks, int number, const std::vector<RegularTask*>& running) {
  auto isRunning = [&running](const RegularTask& task) {
    return std::ranges::any_of(running, [&task](auto* other) { return other->type == task.type && other->parameters == task.parameters; });
  };
  size_t first = size_t(number) % tasks.size(), next = first;
  while (isRunning(tasks[next])) {
    next = (next + 1) % tasks.size();
    // Once around, and all of them are running: the first choice is returned after all.
    if (next == first) break;
  }
  return next;
}

bool IsKnown(const Tables& tables, const RegularTask& task) {
  auto& wanted = task.parameters;
  if (wanted.itemId && !tables.HasItem(*wanted.itemId)) return false;
  if (!wanted.entityId) return true;
  auto& products = tables.ProductionsOf(*wanted.entityId);
  // With a product named, the building must still make it; without one, it is enough that the
  // building is known.
  return wanted.productionId ? std::ranges::count(products, *wanted.productionId, &DbProduction::id) > 0 : tables.IsKnown(*wanted.entityId);
}

std::vector<int> ItemsMadeHere(const Books& books, int dearest) {
  int level = books.player.info.level;
  std::vector<int> items;
  auto add = [&](const DbResource& yield) {
    if (yield.type != AwardType::item || std::ranges::count(items, yield.itemId)) return;
    auto& item = books.tables.Item(yield.itemId);
    bool isMade = item.source == ItemSource::Earn || item.source == ItemSource::Craft;  // and not found, or a ticket
    // An item without a price in cash counts as 0 here, so it passes any limit that isn't
    // negative.
    if (isMade && item.sellingPrice && item.cash.value_or(0) <= dearest) items.push_back(item.id);
  };
  for (auto& placed : books.player.entities) {
    if (placed.stored || !books.player.readyBuildings.contains(placed.sceneId)) continue;
    for (auto& product : books.tables.ProductionsOf(placed.entityId)) {
      for (auto& yield : product.outcomingResources)
        if (product.level <= level) add(yield);
    }
    for (auto& recipe : books.tables.Of<DbCraft>().items) {
      // Recipes tied to a promotion or a start date are left out, as they can't be made at all
      // times.
      bool isForAll = recipe.level <= level && recipe.promotionsId.empty() && !recipe.DateStart();
      if (isForAll && recipe.entityId == placed.entityId && recipe.production) add(*recipe.production);
    }
  }
  constexpr int bread = 105;
  // This one isn't measured against `dearest`.
  if (items.empty()) items.push_back(bread);
  return items;
}

// Grows with the square of the level: 30 at level 1, 150 at level 5, 525 at level 10.
int CoinsOfATap(int level) { return 25 + 5 * level * level; }

void CheckDone(Books& books, const RegularTask& task) {
  if (task.IsFinished()) return;
  // Only a task to earn money may pass unfinished, and the note then records how much was missing.
  if (task.type != "EarnMoney") throw Refusal("that task isn't done yet");
  books.notes.push_back(fmt::format("of {} coins that a task asks for, {} were earned", task.need, task.collected));
}

void HandIn(Books& books, RegularTask& task, int total) {
  if (task.IsFinished()) throw Refusal("that task is done already");
  if (!task.parameters.itemId) throw Refusal("there is nothing to hand in");
  // There are no partial deliveries: the whole need is paid at once, so Collect finishes the task.
  if (total != task.need) throw Refusal("that isn't all that the task asks for", Refusal::wrongData);
  books.Pay(ItemResource(*task.parameters.itemId, total));
  task.Collect(total);
}

// What is counted here at once reaches the player later: he may have paid for a task that is just done.
void Skip(Books& books, RegularTask& task, int cash, std::optional<int> boosterId) {
  auto itemId = task.parameters.itemId;
  // Only tasks for items are refused here when finished. For others the payment still goes
  // through, and Collect leaves the count at `need`.
  if (itemId && task.IsFinished()) throw Refusal("that task is done already");
  PaySkip(books, cash, boosterId, itemId ? std::optional(ItemResource(*itemId, task.need)) : std::nullopt, task.unitCost);
  task.Collect(task.need);
}

}  // namespace practice
