#pragma once
#include "practice/actions/Actions.h"

namespace practice {

// Tasks that the server makes up: things that this player's own buildings can do. Citizens ask for them, and so can orders and cards.
std::vector<RegularTask> PossibleTasks(const Books& books);
bool IsKnown(const Tables& tables, const RegularTask& task);  // the tables may have changed since the player was given it
std::vector<int> ItemsMadeHere(const Books& books);           // in its shops and workshops, at any season; never none
int CoinsOfATap(int level);                                   // what a house brings, to measure awards by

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
    auto& tasks = Quest::Tasks(books);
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
