#pragma once
#include <limits>

#include "practice/actions/Actions.h"

namespace practice {

// A task that the server makes up: something that this player's own buildings can do. Citizens ask for it, and so can orders and cards.
struct RegularTask {
  struct State {
    std::string name = "Started";  // or "Finished"

    template <class Fields>
    void Describe(Fields& f) {
      f("name", name);
    }
  };
  struct Parameters {
    std::optional<int> itemId, entityId, productionId;

    bool operator==(const Parameters&) const = default;

    template <class Fields>
    void Describe(Fields& f) {
      f("item_id", itemId);
      f("entity_id", entityId);
      f("production_id", productionId);
    }
  };

  std::string type;
  int need = 1, collected = 0;
  std::optional<double> unitCost;
  Parameters parameters;
  State state;

  bool IsFinished() const { return state.name == "Finished"; }
  void Collect(int count) {
    collected = std::min(collected + count, need);
    if (collected == need) state.name = "Finished";
  }

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type, Required);
    f("need", need);
    f("collected", collected);
    f("unit_cost", unitCost);
    f("parameters", parameters);
    f("state", state);
  }
};

std::vector<RegularTask> PossibleTasks(const Books& books, int longest = std::numeric_limits<int>::max());  // seconds for one product
// Which of them comes next: they take turns, and what is running already is passed over if there is anything else.
size_t NextTask(const std::vector<RegularTask>& tasks, int number, const std::vector<RegularTask*>& running);
bool IsKnown(const Tables& tables, const RegularTask& task);  // the tables may have changed since the player was given it
int CoinsOfATap(int level);                                   // what a house brings, to measure awards by
// In its shops and workshops, at any season; never none. A piece costs at most so many gems.
std::vector<int> ItemsMadeHere(const Books& books, int dearest = std::numeric_limits<int>::max());

// Refuses what isn't done. The game counts coins when they land, which may be later than here or, for a task that has just come, sooner.
void CheckDone(Books& books, const RegularTask& task);
void HandIn(Books& books, RegularTask& task, int total);
void Skip(Books& books, RegularTask& task, int cash, std::optional<int> boosterId);

// A call about one task. `Quest` says whose it is: it reads the quest's place and finds its `Tasks(books)`.
template <class Quest>
struct OfMadeTask : Quest {
  int exerciseId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    Quest::Describe(f);
    f("exercise_id", exerciseId, Required);
  }

  RegularTask& Task(Books& books) const {
    auto&& tasks = Quest::Tasks(books);
    if (exerciseId < 0 || exerciseId >= int(tasks.size())) throw Refusal("the quest has no such task");
    return tasks[size_t(exerciseId)];
  }
};

// Only what is handed in. All else the server has counted.
template <class Quest>
struct CollectMadeTask : OfMadeTask<Quest> {
  int collect = 0, total = 0;

  template <class Fields>
  void Describe(Fields& f) {
    OfMadeTask<Quest>::Describe(f);
    f("collect", collect, Required);
    f("total", total, Required);
  }

  void Do(Books& books) { HandIn(books, this->Task(books), total); }
};

template <class Quest>
struct SkipMadeTask : OfMadeTask<Quest> {
  int skipCash = 0;
  std::optional<int> boosterId;

  template <class Fields>
  void Describe(Fields& f) {
    OfMadeTask<Quest>::Describe(f);
    f("skip_cash", skipCash, Required);
    f("skip_booster_id", boosterId);
  }

  void Do(Books& books) { Skip(books, this->Task(books), skipCash, boosterId); }
};

template <class Quest>
struct PriceMadeTask : OfMadeTask<Quest> {
  double unitCost = 0;

  template <class Fields>
  void Describe(Fields& f) {
    OfMadeTask<Quest>::Describe(f);
    f("unit_cost", unitCost, Required);
  }

  void Do(Books& books) { this->Task(books).unitCost = unitCost; }
};

}  // namespace practice
