/*
 * Takes the player's quests from their beginning to their award. Begin puts a quest among the
 * active ones with an entry for each task; calls then report progress on tasks, pay for them or
 * skip them, until the quest is completed or fails and moves to another list. Calls that work on a
 * quest find it through Running, which refuses those that aren't active. At the start the books
 * are fitted to the tables of today, whose tasks may be others than when the quest began.
 */
#include <algorithm>

#include "game/rules/Prices.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

// Calls send these as plain numbers, 0 and 1, so their order matters.
enum QuestState { NotStarted, InProgress };
constexpr int startedExercise = 1, finishedExercise = 2;

bool IsHolder(const Books& books, int id) { return books.tables.Quest(id).questHolder; }

// The reference leads into the active list and is good only until something is added to that list
// or taken from it.
QuestBook& Running(Books& books, int id) {
  auto& active = books.player.quests.active;
  auto quest = std::ranges::find(active, id, &QuestBook::id);
  if (quest == active.end()) throw Refusal("the player isn't working on that quest");
  return *quest;
}

void Begin(Books& books, int id, bool isInProgress) {
  auto& own = books.player.quests;
  auto& quest = books.tables.Quest(id);
  if (std::ranges::count(own.complete, id)) throw Refusal("that quest is done already");
  // One that a promotion has brought goes with it, without a word, and begins anew when the promotion comes again.
  if (quest.event == QuestEventType::Promotion) std::erase_if(own.active, [id](auto& running) { return running.id == id; });
  if (std::ranges::count(own.active, id, &QuestBook::id)) throw Refusal("that quest has begun already");
  // Leaves the failed list as it joins the active one, so that it is never in both.
  std::erase_if(own.failed, [id](auto& failed) { return failed.id == id; });
  QuestBook book{.id = id, .state = isInProgress ? InProgress : NotStarted};
  // The place in this list is the exercise id that calls use, so it must be as long as the task
  // list in the tables.
  book.exercises.resize(books.tables.Tasks(id).size());
  // Without a time the quest has no end, and FailQuest refuses it.
  if (quest.time > 0) book.expires = books.now + quest.time;
  own.active.push_back(std::move(book));
}

// What a task wants of the player when it is handed in.
std::optional<Resource> WantedBy(const DbQuest::DbExercise& task) {
  // A task that names no amount wants one. Types that fall to the default have nothing to hand in,
  // and callers then take nothing.
  int count = task.value.value_or(1);
  switch (task.type) {
    case ExerciseType::CollectMoney: return Resource(AwardType::money, count);
    case ExerciseType::CollectGoods: return Resource(AwardType::material, count);
    case ExerciseType::CollectItems:
    case ExerciseType::FindItems:
    case ExerciseType::OlympicCollectItems:
    case ExerciseType::CollectSpecialist:
    case ExerciseType::FindTickets:
    case ExerciseType::StudyStudent:
    case ExerciseType::CollectWending: return ItemResource(task.itemId, count);
    default: return {};
  }
}

struct GiveQuest {
  int questId = 0;
  bool inProgress = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("quest_id", questId, Required);
    f("in_progress", inProgress, Required);
  }

  // A quest that failed is given once more when it is bought, and a holder is offered again while its upgrade hasn't begun.
  void Do(Books& books) {
    if (inProgress && IsHolder(books, questId)) throw Refusal("a quest holder is offered first");
    bool isBought = std::ranges::count(books.player.quests.failed, questId, &QuestBook::id);
    if (!inProgress && !isBought && !IsHolder(books, questId)) throw Refusal("only quest holders are offered");
    // Without this, Begin would refuse a holder that is offered a second time as begun already.
    if (!inProgress) std::erase_if(books.player.quests.active, [this](auto& quest) { return quest.id == questId; });
    Begin(books, questId, inProgress);
  }
};

struct SetQuestState {
  int questId = 0, state = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("quest_id", questId, Required);
    f("state", state, Required);
  }

  void Do(Books& books) {
    if (state != InProgress) throw Refusal("only the server ends quests", Refusal::wrongData);
    // A failed quest begins anew here, with empty tasks, and only then can Running find it.
    if (std::ranges::count(books.player.quests.failed, questId, &QuestBook::id)) Begin(books, questId, true);
    auto& quest = Running(books, questId);
    quest.state = state;
    auto time = books.tables.Quest(questId).time;
    // The clock starts again when the player takes it up: given at 100 with a time of 50 it would
    // end at 150, but taken up at 130 it ends at 180.
    if (time > 0) quest.expires = books.now + time;
  }
};

// A task of a quest, as calls name it.
struct OfExercise {
  int questId = 0, exerciseId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("quest_id", questId, Required);
    f("exercise_id", exerciseId, Required);
  }

  ExerciseBook& Book(Books& books) const {
    auto& exercises = Running(books, questId).exercises;
    if (exerciseId < 0 || exerciseId >= int(exercises.size())) throw Refusal("the quest has no such task");
    return exercises[exerciseId];
  }
  // Callers go through Book first, which refuses a wrong quest or task before it is looked up
  // here.
  DbQuest::DbExercise Task(Books& books) const { return books.tables.Tasks(questId).at(exerciseId); }
};

struct CollectExercise : OfExercise {
  int collect = 0, total = 0;

  template <class Fields>
  void Describe(Fields& f) {
    OfExercise::Describe(f);
    f("collect", collect, Required);
    f("total", total, Required);
  }

  void Do(Books& books) {
    auto& book = Book(books);
    auto task = Task(books);
    int target = task.value.value_or(1);
    if (book.state == finishedExercise) throw Refusal("that task is done already");
    // The total is the new count and not added to the old one; collect only has to be more than
    // nothing.
    if (collect <= 0 || total > target) throw Refusal("that is more than the task asks for", Refusal::wrongData);
    if (task.remove) {
      // Such a task takes its goods in one go. If it asks for 5, a total of 3 is refused and 5
      // takes all five; a task that removes nothing would accept the 3 as a beginning.
      if (total != target) throw Refusal("that isn't all that the task asks for");
      if (auto wanted = WantedBy(task)) books.Pay(*wanted);
    }
    book.collected = total;
    book.state = total == target ? finishedExercise : startedExercise;
  }
};

struct SkipExercise : OfExercise {
  int skipCash = 0;
  std::optional<int> boosterId;

  template <class Fields>
  void Describe(Fields& f) {
    OfExercise::Describe(f);
    f("skip_cash", skipCash, Required);
    f("skip_booster_id", boosterId);
  }

  void Do(Books& books) {
    auto& book = Book(books);
    auto task = Task(books);
    if (book.state == finishedExercise) throw Refusal("that task is done already");
    if (!task.canSkip.value_or(true)) throw Refusal("that task can't be skipped");
    PaySkip(books, skipCash, boosterId, WantedBy(task), book.unitCost);
    // Replaces the whole entry, so the noted unit cost goes as well, and the count looks as if all
    // had been collected.
    book = {.state = finishedExercise, .collected = task.value.value_or(1)};
  }
};

struct UnitCostExercise : OfExercise {
  double unitCost = 0;

  template <class Fields>
  void Describe(Fields& f) {
    OfExercise::Describe(f);
    f("unit_cost", unitCost, Required);
  }

  // Takes no payment: it notes a price that PaySkip needs later to tell how much was missing.
  void Do(Books& books) { Book(books).unitCost = unitCost; }
};

struct CompleteQuest {
  int questId = 0;
  std::optional<int> skip;

  template <class Fields>
  void Describe(Fields& f) {
    f("quest_id", questId, Required);
    f("skip", skip);
  }

  void Do(Books& books) {
    auto& quest = Running(books, questId);
    bool isDone = std::ranges::all_of(quest.exercises, [](auto& task) { return task.state == finishedExercise; });
    // Paying stands in for the tasks, done or not. A quest without tasks counts as done.
    if (skip) books.Pay({AwardType::cash, *skip});
    else if (!isDone) throw Refusal("some of its tasks aren't done yet");
    // From here on the reference quest is no longer good, which is why isDone is worked out above.
    std::erase_if(books.player.quests.active, [this](auto& active) { return active.id == questId; });
    books.player.quests.complete.push_back(questId);
    for (auto& award : Resource::CreateAll(books.tables.Quest(questId).awardResources)) books.Give(award);
    GiveStickersOfQuest(books, questId);
  }
};

struct FailQuest {
  int questId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("quest_id", questId, Required);
  }

  void Do(Books& books) {
    // A copy, because the entry is erased from the active list before it joins the failed ones.
    auto quest = Running(books, questId);
    if (!quest.expires) throw Refusal("that quest may take as long as it likes");
    std::erase_if(books.player.quests.active, [this](auto& active) { return active.id == questId; });
    books.player.quests.failed.push_back(std::move(quest));
  }
};

// A written profile names the stories that are still to be told, so that each new one doesn't turn up in all of them.
void TellTheRest(Books& books) {
  auto& own = books.player.quests;
  // Taken out of the books, so that this happens once and stories added later aren't closed.
  auto open = std::exchange(own.open, std::nullopt);
  if (!open) return;
  for (auto& quest : books.tables.Of<DbQuests>().quests) {
    bool isStory = !quest.deprecated && quest.event != QuestEventType::Promotion && quest.level <= books.player.info.level;
    // Stories that the list leaves out are marked complete, without their awards. At level 10 with
    // only quest 4 open, a quest of level 8 is closed this way, while one of level 12 is still to
    // come.
    if (isStory && !std::ranges::count(*open, quest.id) && !std::ranges::count(own.complete, quest.id)) own.complete.push_back(quest.id);
  }
}

// The tables may have changed since he began, and the game goes by those of today.
void KeepUpWithTables(Books& books) {
  for (auto& quest : books.player.quests.active) {
    // A quest that the tables no longer know keeps its entry as it is.
    if (!books.tables.HasQuest(quest.id)) continue;
    auto tasks = books.tables.Tasks(quest.id);
    quest.exercises.resize(tasks.size());
    for (size_t i = 0; i < tasks.size(); ++i) {
      int target = tasks[i].value.value_or(1);
      // If the tables now ask for 6 where they asked for 10, a player with 7 is done and his count
      // becomes 6. If they ask for more, a finished task stays finished.
      if (quest.exercises[i].collected >= target) quest.exercises[i] = {.state = finishedExercise, .collected = target};
    }
    auto time = books.tables.Quest(quest.id).time;
    // Only for quests without an end so far; a clock that runs already isn't set back.
    if (time > 0 && !quest.expires) quest.expires = books.now + time;
  }
}

}  // namespace

// Takes the price of skipping a task: either one booster and nothing else, or the cash and with it
// those wanted items that the player holds, as the cash pays just for the missing ones.
void PaySkip(Books& books, int cash, std::optional<int> boosterId, const std::optional<Resource>& wanted, std::optional<double> unitCost) {
  if (cash <= 0) throw Refusal("that task can't be skipped");
  if (boosterId) return books.Pay(ItemResource(*boosterId, 1));
  books.Pay({AwardType::cash, cash});
  if (!wanted || !wanted->IsItem()) return;
  auto held = books.player.inventory.find(*wanted->id);
  if (held == books.player.inventory.end()) return;
  // Who holds 3 of 5 gives 3 and has paid for 2. If a unit cost is known and 2 would cost less
  // than the cash paid, the loop tries 3 missing, then 4, and takes fewer items each time, until
  // the price reaches the cash or nothing is taken.
  int taken = std::min(held->second, wanted->count);
  // What was still on its way to the player he has paid for like all that was missing, and keeps it.
  while (taken > 0 && unitCost && Prices::OfTask(float(*unitCost), wanted->count - taken) < cash) --taken;
  if (taken > 0) books.Pay(ItemResource(*wanted->id, taken));
}

static const Joins quests({
    .methods =
        [](Methods& methods) {
          methods.Add<GiveQuest>("Quest\\GiveQuest");
          methods.Add<SetQuestState>("Quest\\SetQuestState");
          methods.Add<CollectExercise>("Quest\\CollectExercise");
          methods.Add<SkipExercise>("Quest\\SkipExercise");
          methods.Add<UnitCostExercise>("Quest\\UnitCostExercise");
          methods.Add<CompleteQuest>("Quest\\CompleteQuest");
          methods.Add<FailQuest>("Quest\\FailQuest");
        },
    .onStart =
        [](Books& books) {
          TellTheRest(books);
          KeepUpWithTables(books);
        },
});

}  // namespace practice
