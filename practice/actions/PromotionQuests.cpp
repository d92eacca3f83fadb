#include <algorithm>

#include "practice/actions/Leagues.h"
#include "practice/actions/SlotQuests.h"

namespace practice {

// What citizens ask for while a promotion runs. Its record says how long they rest and what their quests bring:
//
//   "citizenQuests": [{"timeouts": {...}, "item": 130, "from": 2, "to": 4, "experience": 6}]

namespace {

constexpr int firstOrderSlot = 3;  // those below are the citizens'
constexpr int dearestOrdered = 5;  // in gems: an order brings two ropes, whatever it asks for

struct PromotionSlots {
  static constexpr const char* section = "promotionSlots";

  Numbered<SlotQuests> all;

  template <class Fields>
  void Describe(Fields& f) {
    f("all", all);
  }
};

PromotionSlots& Of(const Books& books) { return books.player.sections.Of<PromotionSlots>(); }

// What a row of slots gives out.
struct Kind {
  SlotQuest::Timeouts timeouts;
  int item = 0, from = 1, to = 1, experience = 0;
  std::vector<int> slotsByStage;  // of the order board

  template <class Fields>
  void Describe(Fields& f) {
    f("timeouts", timeouts, Required);
    f("item", item, Required);
    f("from", from);
    f("to", to);
    f("experience", experience);
    f("slotsByStage", slotsByStage);
  }
};

struct OfPromotion : AboutPromotion {
  SlotQuests& Quests(Books& books) const {
    if (!IsAnyActive(books, {promotionId})) throw Refusal("that promotion doesn't run");
    return Of(books).all[promotionId];
  }
};

using OfSlot = AboutSlot<OfPromotion>;

std::vector<RegularTask*> RunningTasks(Books& books) {
  std::vector<RegularTask*> tasks;
  for (auto& [id, quests] : Of(books).all) {
    if (!IsAnyActive(books, {id})) continue;
    for (auto* task : quests.RunningTasks()) tasks.push_back(task);
  }
  return tasks;
}

// Citizens ask for what this player's buildings do, orders for what they make.
SlotQuest MakeQuest(Books& books, const Kind& kind, bool isOrder, int number) {
  SlotQuest quest{.timeouts = kind.timeouts};
  if (isOrder) {
    auto items = ItemsMadeHere(books, dearestOrdered);
    int item = items[size_t(number) % items.size()];
    quest.exercises = {{.type = "CollectItems", .need = 1 + number % 3, .parameters = {.itemId = item}}};
  } else {
    auto tasks = PossibleTasks(books);
    quest.exercises = {tasks[NextTask(tasks, number, RunningTasks(books))]};
  }
  quest.awards = {ItemResource(kind.item, kind.from + number % (kind.to - kind.from + 1)), {AwardType::experience, kind.experience}};
  return quest;
}

struct GiveQuest : AskForQuest<OfPromotion> {
  Json::Object Do(Books& books) {
    auto& quests = Quests(books);
    bool isOrder = slotId >= firstOrderSlot;
    auto kinds = Member<std::vector<Kind>>(Record(books), isOrder ? "orders" : "citizenQuests");
    if (kinds.empty() || slotId < 0) throw Refusal("that promotion has no such slot");
    int number = 1;  // goes on from promotion to promotion, and when one comes back: each begins with something else
    for (auto& [id, given] : Of(books).all) number += given.lastId;
    auto& kind = kinds[size_t(number) % kinds.size()];
    int ownStage = Member<int>(books.player.promotions.all[promotionId].vars, "stage");
    if (isOrder && slotId - firstOrderSlot >= kind.slotsByStage.at(size_t(ownStage))) throw Refusal("its board has no such place yet");
    auto quest = MakeQuest(books, kind, isOrder, number);
    quest.slotId = slotId;
    return MakeObject({{"quest", WriteJson(quests.Give(books, std::move(quest)))}});
  }
};

struct OfQuest : OfSlot {
  std::vector<RegularTask>& Tasks(Books& books) const { return Quests(books).Running(slotId).exercises; }
};

struct CollectExercise : CollectMadeTask<OfQuest> {
  int questId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    CollectMadeTask::Describe(f);
    f("quest_id", questId, Required);
  }
};

struct CompleteQuest : OfSlot {
  void Do(Books& books) {
    auto& quests = Quests(books);
    for (auto& task : quests.Running(slotId).exercises) CheckDone(books, task);
    auto awards = quests.Running(slotId).awards;
    quests.Finish(books, slotId);
    for (auto& award : awards) CountForLeague(books, promotionId, award.IsItem() ? award.count : 0);
  }
};

struct RemoveQuest : OfSlot {
  void Do(Books& books) { Quests(books).Remove(books, slotId); }
};

struct SpeedUpQuest : OfSlot {
  void Do(Books& books) { Quests(books).SpeedUp(books, slotId); }
};

// The game ends a quest by itself once all its tasks are finished. What has been made waits until the player hands it in.
std::vector<SlotQuest> ToHandIn(std::vector<SlotQuest> quests) {
  for (auto& quest : quests) {
    for (auto& task : quest.exercises)
      if (task.type == "MakeProduction") task.state = {};
  }
  return quests;
}

// The quests go, and so does what they have brought.
void ForgetQuests(Books& books, int id) {
  if (!Of(books).all.contains(id)) return;
  Of(books).all[id].quests.clear();
  auto awards = Member<std::vector<int>>(books.tables.Promotions().at(id), "awards");
  auto& needed = books.tables.Action(awards.at(0)).needResources;
  if (!needed.empty()) books.player.inventory[needed.front().itemId] = 0;
}

}  // namespace

static const Joins promotionQuests({
    .methods =
        [](Methods& methods) {
          methods.Add<GiveQuest>("Promotion\\GiveQuest");
          methods.Add<CollectExercise>("Promotion\\CollectExercise");
          methods.Add<SkipMadeTask<OfQuest>>("Promotion\\SkipExercise");
          methods.Add<PriceMadeTask<OfQuest>>("Promotion\\UnitCostExercise");
          methods.Add<CompleteQuest>("Promotion\\CompleteQuest");
          methods.Add<RemoveQuest>("Promotion\\RemoveQuest");
          methods.Add<SpeedUpQuest>("Promotion\\SpeedUpQuest");
        },
    .onStart =
        [](Books& books) {
          for (auto& [id, quests] : Of(books).all) quests.ForgetUnknown(books.tables);
        },
    .tasks = &RunningTasks,
    .promotion =
        [](const Books& books, int id, Json::Object& record) {
          if (!record.Find("citizenQuests")) return;
          if (!IsAnyActive(books, {id})) Of(books).all[id].quests.clear();  // left over from the last time
          record["promotion_quests"] = MakeObject({{"quests", WriteJson(ToHandIn(Of(books).all[id].quests))}});
        },
    .promotionFailed = &ForgetQuests,
    .orders = {{"items",
                [](Books& books, std::istream& rest) {  // the game hears of them when it starts the next time
                  int id = 0, count = 0;
                  rest >> id >> count;
                  auto& stock = books.player.inventory[id];
                  stock = std::max(0, stock + count);
                }}},
});

}  // namespace practice
