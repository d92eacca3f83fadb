/*
 * Runs the queues of the workshops, kept in player.craft by sceneId. CraftItem pays for a recipe
 * and appends a slot that starts when the one before it ends, CraftAward empties a slot whose time
 * is over, and BuyProductionSlot lets the queue grow. KeepUpWithTables runs at the start, so that
 * the recipes in waiting slots can still be found when they are collected.
 */
#include <algorithm>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

// The number bought counts first, then the slots without a price in the tables, and 1 if the
// tables list none. Two free slots and one with a price give 2, until BuyProductionSlot writes 3.
int SlotsOf(const DbEntity& workshop, const PlacedEntity& placed) {
  if (placed.productionSlotsCount) return *placed.productionSlotsCount;
  auto isFree = [](auto& slot) { return slot.priceResources.empty(); };
  return workshop.productionSlots.empty() ? 1 : int(std::ranges::count_if(workshop.productionSlots, isFree));
}

// Some recipes belong to a season or to promotions.
void CheckOffered(const Books& books, const DbCraftData& recipe) {
  auto seconds = [](Moment moment) { return std::chrono::floor<std::chrono::seconds>(moment).time_since_epoch().count(); };
  auto start = recipe.DateStart(), finish = recipe.DateFinish();
  // A missing start or finish leaves that side open, and the finish is stretched by
  // Books::patience.
  bool isInSeason = (!start || seconds(*start) <= books.now) && (!finish || books.now <= seconds(*finish) + Books::patience);
  if (!isInSeason) throw Refusal("it isn't the season for that recipe");
  if (!recipe.promotionsId.empty() && !IsAnyActive(books, recipe.promotionsId)) throw Refusal("that recipe belongs to a promotion");
}

struct CraftItem {
  int id = 0, sceneId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("sceneId", sceneId, Required);
  }

  void Do(Books& books) {
    auto& workshop = books.Entity(sceneId);
    auto& recipe = books.tables.Craft(id);
    if (recipe.entityId != workshop.entityId) throw Refusal("this workshop doesn't make it");
    books.CheckLevel(recipe.level);
    CheckOffered(books, recipe);
    // Creates an empty queue for a workshop that has made nothing yet.
    auto& slots = books.player.craft[sceneId];
    if (int(slots.size()) >= SlotsOf(books.tables.Entity(workshop.entityId), workshop)) throw Refusal("no slot is free");
    books.Pay(recipe.items);
    // If it is 100 and the last slot ends at 160, a recipe of 30 ends at 190. Had the last one
    // ended at 80, it would start at 100 and end at 130.
    int64_t start = slots.empty() ? books.now : std::max(books.now, slots.back().endTime);
    slots.push_back({id, start + recipe.time});
  }
};

struct CraftAward {
  int sceneId = 0, slotIndex = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("slotIndex", slotIndex, Required);
  }

  void Do(Books& books) {
    auto& slots = books.player.craft[sceneId];
    if (slotIndex < 0 || size_t(slotIndex) >= slots.size()) throw Refusal("there is no such slot");
    books.CheckOver(slots[slotIndex].endTime);
    // Looked up before the slot is erased, because the slot holds the recipe's number. The recipe
    // itself lies in the tables and outlives it.
    auto& recipe = books.tables.Craft(slots[slotIndex].productionId);
    slots.erase(slots.begin() + slotIndex);
    if (recipe.production) books.Give(Resource::Create(*recipe.production));
    for (auto& bonus : Resource::CreateAll(recipe.productionBonus)) books.Give(bonus);
  }
};

struct BuyProductionSlot {
  int sceneId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
  }

  void Do(Books& books) {
    auto& placed = books.Entity(sceneId);
    auto& workshop = books.tables.Entity(placed.entityId);
    int owned = SlotsOf(workshop, placed);
    // The count owned is also the index of the next slot to buy: with 2 of 4, the price is that of
    // index 2. This check keeps the index inside the list.
    if (owned >= int(workshop.productionSlots.size())) throw Refusal("it has all its slots");
    books.Pay(workshop.productionSlots[owned].priceResources);
    placed.productionSlotsCount = owned + 1;
  }
};

// Who waits for what isn't made any more gets the first thing that is.
void KeepUpWithTables(Books& books) {
  auto& recipes = books.tables.Of<DbCraft>().items;
  for (auto& [sceneId, slots] : books.player.craft) {
    auto workshop = std::ranges::find(books.player.entities, sceneId, &PlacedEntity::sceneId);
    if (workshop == books.player.entities.end()) continue;
    auto first = std::ranges::find(recipes, workshop->entityId, &DbCraftData::entityId);
    for (auto& slot : slots) {
      bool isKnown = std::ranges::count(recipes, slot.productionId, &DbCraftData::id) > 0;
      // Only the recipe changes, the end time stays. Where the workshop has no recipe left, the
      // slot is left as it is.
      if (!isKnown && first != recipes.end()) slot.productionId = first->id;
    }
  }
}

}  // namespace

static const Joins craft({
    .methods =
        [](Methods& methods) {
          methods.Add<CraftItem>("Craft\\CraftItem");
          methods.Add<CraftAward>("Craft\\CraftAward");
          methods.Add<BuyProductionSlot>("Building\\BuyProductionSlot");
        },
    .onStart = KeepUpWithTables,
});

}  // namespace practice
