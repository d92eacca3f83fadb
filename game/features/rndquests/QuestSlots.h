#pragma once
#include "engine/base/Retire.h"
#include "game/base/TimerManager.h"
#include "game/features/rndquests/RandomQuest.h"

class CharacterSlot;
template <class T>
class RandomQuestSlotsController;

// One place for a quest. It holds one, rests by a timer, or is free.
class QuestSlot : public Living {
 public:
  explicit QuestSlot(int id) : id(id) {}

  int Id() const { return id; }
  const TimerPtr& Timer() const { return timer; }
  bool IsCooldown() const { return timer != nullptr; }  // also when its time is over

  bool IsActivatingQuest = false;            // the server is asked for its next quest
  std::shared_ptr<CharacterSlot> Character;  // who asks for the quest, if somebody does

 protected:
  template <class T>
  friend class RandomQuestSlotsController;

  int id;
  TimerPtr timer;
};

template <class T>
class RandomQuestSlot : public QuestSlot {
 public:
  using QuestSlot::QuestSlot;

  const std::shared_ptr<T>& Quest() const { return quest; }
  bool IsActive() const { return quest != nullptr; }
  bool IsFree() const { return !quest && !(timer && timer->IsActive()); }
  bool CanComplete() const { return quest && quest->CanComplete(); }

 private:
  friend class RandomQuestSlotsController<T>;
  std::shared_ptr<T> quest;
};

// A row of slots as others see it. Ids run from 0 and are the places in the row.
template <class T>
class IQuestSlots : public Living {
 public:
  using Slot = RandomQuestSlot<T>;
  Event<Slot*> OnTimerSet;

  const std::vector<std::unique_ptr<Slot>>& Slots() const { return slots; }
  Slot& GetSlot(int index) const { return *slots.at(index); }
  std::vector<std::shared_ptr<T>> Quests() const {
    std::vector<std::shared_ptr<T>> quests;
    for (auto& slot : slots) {
      if (slot->IsActive()) quests.push_back(slot->Quest());
    }
    return quests;
  }
  std::vector<int> FreeSlotIndexes() const {  // also those whose next quest is on its way
    std::vector<int> free;
    for (auto& slot : slots) {
      if (slot->IsFree()) free.push_back(slot->Id());
    }
    return free;
  }
  int ActiveSlotsCount() const { return int(slots.size() - FreeSlotIndexes().size()); }

 protected:
  ~IQuestSlots() = default;
  std::vector<std::unique_ptr<Slot>> slots;
};

// Only keeps the quests. Whoever owns the row asks the server and decides how long a slot rests. There can only be more slots with time;
// those that others hold on to end with DropAll().
template <class T>
class RandomQuestSlotsController : public IQuestSlots<T> {
 public:
  using typename IQuestSlots<T>::Slot;

  explicit RandomQuestSlotsController(int slotsCount) { Fill(slotsCount); }

  void Refresh() {
    auto old = std::exchange(slots, {});
    Fill(int(old.size()));
    for (auto& slot : old) Retire(std::move(slot));
  }
  void IncreaseSlotsCount(int value) {
    if (value < int(slots.size())) throw std::logic_error("a row of quest slots never gets shorter");
    Fill(value);
  }

  void SetQuest(std::shared_ptr<T> quest, int slotIndex) {
    auto& slot = this->GetSlot(slotIndex);
    StopTimer(slot);
    Put(slot, std::move(quest));
  }
  void SetTimer(TimerPtr timer, int slotId) {  // forgets the quest without dropping it
    auto& slot = this->GetSlot(slotId);
    Put(slot, nullptr);
    slot.timer = std::move(timer);
    this->OnTimerSet.Raise(&slot);
  }
  void StopTimer(Slot& slot) {
    if (auto timer = std::exchange(slot.timer, nullptr); timer && timer->IsActive()) timer->Stop();
  }
  void StopTimer(int slotId) { StopTimer(this->GetSlot(slotId)); }

  void Clear() {  // the server hears nothing of it
    for (auto& slot : slots) {
      Put(*slot, nullptr);
      StopTimer(*slot);
    }
  }
  void DropAll() {
    for (auto& quest : this->Quests()) quest->Drop(false);
    for (auto& slot : slots) StopTimer(*slot);
    Refresh();
  }

 private:
  using IQuestSlots<T>::slots;

  void Fill(int count) {
    while (int(slots.size()) < count) slots.push_back(std::make_unique<Slot>(int(slots.size())));
  }
  // A quest may leave while its own events are still being raised.
  void Put(Slot& slot, std::shared_ptr<T> quest) {
    Retire(std::make_unique<std::shared_ptr<T>>(std::exchange(slot.quest, std::move(quest))));
  }
};
