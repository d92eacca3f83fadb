#pragma once
#include "practice/actions/Tasks.h"

namespace practice {

// A quest in a numbered slot, as it travels: an order of the captain's board, or what a citizen of a promotion asks for.
struct SlotQuest {
  struct State {
    std::string name = "Started";  // then "Finished" or "Deleted"
    std::optional<int64_t> time;   // when that was

    template <class Fields>
    void Describe(Fields& f) {
      f("name", name);
      f("time", time);
    }
  };
  struct Rest {
    int timeout = 0, skipCost = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("timeout", timeout);
      f("skip_cost", skipCost);
    }
  };
  struct Timeouts {
    Rest common;

    template <class Fields>
    void Describe(Fields& f) {
      f("common", common);
    }
  };

  int id = 0, slotId = 0;
  State state;
  std::vector<Resource> awards;
  std::vector<RegularTask> exercises;
  Timeouts timeouts;

  bool IsRunning() const { return !state.time; }

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("slot_id", slotId, Required);
    f("state", state);
    f("awards", awards);
    f("exercises", exercises);
    f("timeouts", timeouts);
  }
};

// A row of slots. Each keeps its last quest until it gets the next one, which says how long it rests.
struct SlotQuests {
  int lastId = 0;
  std::vector<SlotQuest> quests;

  SlotQuest& Running(int slotId);
  SlotQuest& Give(const Books& books, SlotQuest quest);  // refuses a slot that isn't free
  void Finish(Books& books, int slotId);                 // with its awards
  void Remove(const Books& books, int slotId);
  void SpeedUp(Books& books, int slotId);
  void ForgetUnknown(const Tables& tables);  // the game asks for others
  std::vector<RegularTask*> RunningTasks();

  template <class Fields>
  void Describe(Fields& f) {
    f("last_id", lastId);
    f("quests", quests);
  }
};

struct OfTheOnlyRow {
  template <class Fields>
  void Describe(Fields&) {}
};

// What a call about a slot carries. `Row` says whose slots they are, where there are several.
template <class Row = OfTheOnlyRow>
struct AboutSlot : Row {
  int slotId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    Row::Describe(f);
    f("slot_id", slotId, Required);
  }
};

template <class Row = OfTheOnlyRow>
struct AskForQuest : AboutSlot<Row> {
  int stage = 0, questId = 0;
  bool isSpeedUp = false;

  template <class Fields>
  void Describe(Fields& f) {
    AboutSlot<Row>::Describe(f);
    f("stage_id", stage, Required);
    f("quest_id", questId, Required);
    f("speed_up", isSpeedUp);
  }
};

}  // namespace practice
