#pragma once
#include <map>
#include <stdexcept>

#include "engine/base/Waits.h"

// A row of a table whose order is fixed: the start of the game, the load of a location, the end of a session. It does something or
// waits for something; without either it is left to a feature, which brings the code for it.
template <class Context>
struct Step {
  using Call = std::function<void(Context&)>;
  using Wait = std::function<Routine(Ref<Context>)>;

  const char* name;
  Call call;
  Wait wait;
  const char* tag;

  Step(const char* name, const char* tag = nullptr) : name(name), tag(tag) {}
  template <class Work>
  requires(!std::is_convertible_v<Work, const char*>) Step(const char* name, Work work, const char* tag = nullptr) : name(name), tag(tag) {
    if constexpr (std::is_constructible_v<Wait, Work>) wait = work;
    else call = work;
  }

  bool IsEmpty() const { return !call && !wait; }
};

// The code for such a row, brought by the feature that it belongs to, in its own folder:
//
//   static const StepOf<StartUp> upgrades("QuestManager.CheckPotentialUpgrades", [](StartUp&) { Quests().CheckPotentialUpgrades(); });
template <class Context>
class StepOf {
 public:
  template <class Work>
  StepOf(const char* row, Work work) {
    All().emplace(row, Step<Context>(row, std::move(work)));
  }

  // The table with the code that features have brought for its empty rows.
  static std::vector<Step<Context>> FillIn(std::vector<Step<Context>> table) {
    for (auto& [name, step] : All()) {
      auto row = std::ranges::find_if(table, [&](auto& row) { return row.IsEmpty() && row.name == name; });
      if (row == table.end()) throw std::logic_error("no free step is called " + std::string(name));
      row->call = step.call;
      row->wait = step.wait;
    }
    for (auto& row : table) {
      if (row.IsEmpty()) throw std::logic_error("nobody fills the step " + std::string(row.name));
    }
    return table;
  }

 private:
  static std::multimap<std::string_view, Step<Context>>& All() {
    static std::multimap<std::string_view, Step<Context>> all;
    return all;
  }
};
