/*
 * Takes the quests of a row of slots from their start to their end and through the rest that
 * follows. A quest without an end time is running; Finish and Remove set that time, and the same
 * entry then stands for the rest. Give puts a new quest in its place once the rest is over, and
 * SpeedUp drops it earlier for cash.
 */
#include "practice/actions/SlotQuests.h"

#include <algorithm>

namespace practice {

SlotQuest& SlotQuests::Running(int slotId) {
  auto quest = std::ranges::find(quests, slotId, &SlotQuest::slotId);
  if (quest == quests.end() || !quest->IsRunning()) throw Refusal(fmt::format("slot {} holds no quest", slotId));
  return *quest;
}

// The call that ended the last quest may have waited for others, and this one not: so the rest may seem too short.
SlotQuest& SlotQuests::Give(const Books& books, SlotQuest quest) {
  auto old = std::ranges::find(quests, quest.slotId, &SlotQuest::slotId);
  if (old != quests.end()) {
    if (old->IsRunning()) throw Refusal(fmt::format("slot {} holds a quest", quest.slotId));
    // The old quest's own timeout counts, from the moment it ended: ended at 1000 with a timeout
    // of 300, it rests until 1300, less the wait that is allowed for.
    books.CheckOver(*old->state.time + old->timeouts.common.timeout - Books::longestWait);
    quests.erase(old);
  }
  quest.id = ++lastId;
  return quests.emplace_back(std::move(quest));
}

void SlotQuests::Finish(Books& books, int slotId) {
  auto& quest = Running(slotId);
  // With the time set, Running refuses this slot, so a second Finish can't pay the awards again.
  quest.state = {"Finished", books.now};
  for (auto& award : std::vector(quest.awards)) books.Give(award);
}

void SlotQuests::Remove(const Books& books, int slotId) { Running(slotId).state = {"Deleted", books.now}; }

void SlotQuests::SpeedUp(Books& books, int slotId) {
  auto quest = std::ranges::find(quests, slotId, &SlotQuest::slotId);
  if (quest == quests.end() || quest->IsRunning()) throw Refusal(fmt::format("slot {} doesn't rest", slotId));
  books.Pay({AwardType::cash, quest->timeouts.common.skipCost});
  quests.erase(quest);
}

void SlotQuests::ForgetUnknown(const Tables& tables) {
  std::erase_if(quests, [&tables](auto& quest) {
    bool isKnown = std::ranges::all_of(quest.exercises, [&tables](auto& task) { return IsKnown(tables, task); }) &&
                   std::ranges::all_of(quest.awards, [&tables](auto& award) { return tables.Has(award); });
    return !isKnown;  // the game reads those that rest, too
  });
}

// The pointers lead into `quests` itself, so they hold only until a quest is added or erased.
std::vector<RegularTask*> SlotQuests::RunningTasks() {
  std::vector<RegularTask*> tasks;
  for (auto& quest : quests) {
    if (!quest.IsRunning()) continue;
    for (auto& task : quest.exercises) tasks.push_back(&task);
  }
  return tasks;
}

}  // namespace practice
