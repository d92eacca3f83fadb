#include <algorithm>

#include "practice/actions/SlotQuests.h"

namespace practice {

// The captain's orders: things that this city can make, for more than the shops would pay, and the more so the larger it is. Each brings a
// pearl, and now and then pearls buy something rare.

namespace {

constexpr int pearl = 121;
constexpr int rareThings[] = {122, 123, 124}, pearlsForARareThing = 10, ordersBetweenRareThings = 8;
constexpr int coinsForCarrying = 15;  // whatever the thing is worth
constexpr SlotQuest::Timeouts timeouts{{.timeout = 1200, .skipCost = 2}};

struct SlotLimit {
  int level = 0, slots = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("level", level);
    f("slots_count", slots);
  }
};
const std::vector<SlotLimit> slotLimits{{10, 3}, {14, 4}, {18, 6}};

struct SeaOrders : SlotQuests {
  static constexpr const char* section = "seaOrders";

  int rareGiven = 0;  // orders for one that were completed

  template <class Fields>
  void Describe(Fields& f) {
    SlotQuests::Describe(f);
    f("rare_given", rareGiven);
  }
};

SeaOrders& Of(Books& books) { return books.player.sections.Of<SeaOrders>(); }

int SlotsAt(int level) {
  int slots = 0;
  for (auto& limit : slotLimits) {
    if (limit.level <= level) slots = limit.slots;
  }
  return slots;
}

RegularTask Bring(int itemId, int count) { return {.type = "CollectItems", .need = count, .parameters = {.itemId = itemId}}; }

// One to three kinds, one to four of each.
SlotQuest MakeOrder(const Books& books, int number) {
  auto items = ItemsMadeHere(books);
  SlotQuest order{.timeouts = timeouts};
  int coins = 0, things = 0;
  for (size_t i = 0; i <= size_t(number) % 3 && i < items.size(); ++i) {
    int item = items[(size_t(number) * 2 + i) % items.size()], count = 1 + int(size_t(number) + i * 3) % 4;
    order.exercises.push_back(Bring(item, count));
    coins += books.tables.Item(item).sellingPrice.value_or(0) * count;
    things += count;
  }
  coins = (coins + things * coinsForCarrying) * (books.player.info.level + 4) / 4;
  order.awards = {{AwardType::money, coins}, {AwardType::experience, things}, ItemResource(pearl, 1)};
  return order;
}

// Each in turn. One that is sent back comes again.
SlotQuest MakeRareOrder(int given) {
  SlotQuest order{.timeouts = timeouts};
  order.exercises = {Bring(pearl, pearlsForARareThing)};
  order.awards = {ItemResource(rareThings[size_t(given) % std::size(rareThings)], 1)};
  return order;
}

bool IsRare(const SlotQuest& order) { return order.exercises.front().parameters.itemId == pearl; }

// Counted on the board: pearls, and the rare things that its orders bring just now.
std::vector<int> ItemsToShow(const SeaOrders& orders) {
  std::vector<int> items{pearl};
  for (auto& order : orders.quests) {
    for (auto& award : order.awards) {
      if (order.IsRunning() && award.IsItem() && !std::ranges::count(items, *award.id)) items.push_back(*award.id);
    }
  }
  return items;
}

using OfSlot = AboutSlot<>;

struct GetState {
  Json::Object Do(Books& books) {
    return MakeObject({{"quests", WriteJson(Of(books).quests)},
                       {"slot_limits", WriteJson(slotLimits)},
                       {"award_items_to_show", WriteJson(ItemsToShow(Of(books)))}});
  }
};

struct GiveQuest : AskForQuest<> {
  Json::Object Do(Books& books) {
    if (slotId < 0 || slotId >= SlotsAt(books.player.info.level)) throw Refusal("the board has no such place yet");
    auto& orders = Of(books);
    int number = orders.lastId + 1;
    // Only other orders bring the pearls for one, so that two at a time could fill the board for good.
    bool waitsForOne = std::ranges::any_of(orders.quests, [](auto& order) { return order.IsRunning() && IsRare(order); });
    bool isRare = number % ordersBetweenRareThings == 0 && !waitsForOne;
    SlotQuest order = isRare ? MakeRareOrder(orders.rareGiven) : MakeOrder(books, number);
    order.slotId = slotId;
    return *WriteJson(orders.Give(books, std::move(order))).As<Json::Object>();
  }
};

// The things are taken here: the board tells nothing of its single tasks.
struct CompleteQuest : OfSlot {
  void Do(Books& books) {
    auto& orders = Of(books);
    auto& order = orders.Running(slotId);
    if (IsRare(order)) ++orders.rareGiven;
    for (auto& task : order.exercises) HandIn(books, task, task.need);
    orders.Finish(books, slotId);
  }
};

struct RemoveQuest : OfSlot {
  void Do(Books& books) { Of(books).Remove(books, slotId); }
};

struct SpeedUpQuest : OfSlot {
  void Do(Books& books) { Of(books).SpeedUp(books, slotId); }
};

}  // namespace

static const Joins seaOrders({
    .methods =
        [](Methods& methods) {
          methods.Add<GetState>("SeaJourneys\\GetState");
          methods.Add<GiveQuest>("SeaJourneys\\GiveQuest");
          methods.Add<CompleteQuest>("SeaJourneys\\CompleteQuest");
          methods.Add<RemoveQuest>("SeaJourneys\\RemoveQuest");
          methods.Add<SpeedUpQuest>("SeaJourneys\\SpeedUpQuest");
        },
    .onStart = [](Books& books) { Of(books).ForgetUnknown(books.tables); },
    .tasks = [](Books& books) { return Of(books).RunningTasks(); },
});

}  // namespace practice
