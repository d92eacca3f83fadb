#pragma once
#include "game/city/entities/ConsumersManager.h"
#include "game/features/rndquests/QuestSlots.h"
#include "game/profile/PayData.h"

using OrderSlot = RandomQuestSlot<RandomPromotionQuest>;

// What the server hears of a row of slots.
class IRandomQuestsApi {
 public:
  using OnQuest = Callback<std::shared_ptr<RandomPromotionQuest>>;

  virtual ~IRandomQuestsApi() = default;
  virtual std::shared_ptr<IQuestApi> QuestApi() const = 0;  // every quest of the row reports by it
  virtual void SpeedUpQuest(int slotId, int cashCount) = 0;
  virtual void GiveQuest(int slotId, int stage, bool speedUp, OnQuest callback) = 0;

 protected:
  // What can't be read is reported, and the slot stays empty.
  static void GiveReadQuest(const OnQuest& callback, const std::shared_ptr<IQuestApi>& api,
                            const std::function<RandomPromotionQuestData()>& read);
};

// How long slots rest, and what it costs to wake them: as the quest says that each of them held last.
class CooldownDataProvider {
 public:
  using QuestPtr = std::shared_ptr<RandomPromotionQuest>;

  explicit CooldownDataProvider(const std::vector<QuestPtr>& quests);

  void SetCooldown(int slotId, QuestPtr quest) { questBySlot[slotId] = std::move(quest); }
  std::chrono::seconds GetQuestCooldown(const RandomPromotionQuest& quest, std::optional<RandomQuestsState> state = {}) const;
  int GetSkipCost(const QuestSlot& slot) const;

 private:
  std::map<int, QuestPtr> questBySlot;
};

class RandomQuestManager;

// What the quests of a row want of the city.
class NeedItemsConsumer : public IConsumer {
 public:
  explicit NeedItemsConsumer(CashSpendType cashSpendType, int promotionId = 0) : cashSpendType(cashSpendType), promotionId(promotionId) {}

  const std::vector<NeededItem>& NeededItems() const override { return neededItems; }
  const std::vector<NeededProduction>& NeededProductions() const override { return neededProductions; }
  void UpdateNeeds(const RandomQuestManager& quests);

 private:
  CashSpendType cashSpendType;
  int promotionId;
  std::vector<NeededItem> neededItems;
  std::vector<NeededProduction> neededProductions;
};

// A row of slots that the server fills one by one. Whoever owns it asks for quests in free slots; when one is over its slot rests, and is
// free again when the time has passed or the player has paid for it.
class RandomQuestManager : public RandomQuestSlotsController<RandomPromotionQuest> {
 public:
  using Quest = RandomPromotionQuest;
  using QuestPtr = std::shared_ptr<Quest>;
  struct QuestEventData {
    OrderSlot* slot;
    QuestPtr quest;
  };

  Event<QuestPtr> OnQuestStarted, OnQuestExerciseChanged, OnCanRemoveChanged;
  Event<QuestEventData> OnQuestFinished, OnQuestDropped;  // their slot rests already
  Event<int> OnQuestCooldownSkipped;                      // what was paid
  Event<int> OnQuestCoolingTimeout, OnFreeSlot;           // which slot. Who pays only frees it
  Event<> OnQuestViewed, OnQuestProgressViewed;
  Event<ExerciseSkippedEvent> OnExerciseSkipped;

  RandomQuestManager(std::vector<QuestPtr> saved, std::shared_ptr<IRandomQuestsApi> api, int maxOneTimeQuestCount,
                     CooldownDataProvider& cooldownData, NeedItemsConsumer& needItemsConsumer);

  void InitSlots();
  void ActivateQuestInFreeSlot(int slotIndex, int stage);
  void SpeedUpGetQuest(OrderSlot& slot, Callback<PayResult> callback, const char* whatKey = "#CONFIRM_NEXT_QUEST");
  void Dispose();  // the quests stay the server's, and answers that come later change nothing

  bool IsQuestUnviewed(const Quest* quest) const { return Holds(unviewedQuests, quest); }
  bool IsQuestProgressUnviewed(const Quest* quest) const { return Holds(unviewedProgressQuests, quest); }
  bool IsAnyQuestProgressUnviewed() const { return !unviewedProgressQuests.empty(); }
  void SetQuestProgressViewed(const Quest* quest);
  void SetAllQuestsProgressViewed();

 private:
  using List = std::vector<const Quest*>;

  // Nobody else fills the slots.
  using RandomQuestSlotsController::Clear, RandomQuestSlotsController::DropAll, RandomQuestSlotsController::Refresh;
  using RandomQuestSlotsController::SetQuest, RandomQuestSlotsController::SetTimer, RandomQuestSlotsController::StopTimer;

  void Subscribe(const QuestPtr& quest);
  void SetCooldownState(const Quest& quest, std::optional<Moment> start = {});
  void OnQuestTimeout(int slotId);
  void Free(int slotId);
  void QuestFinished(const QuestPtr& quest);
  void QuestDropped(const QuestPtr& quest);
  static void TellAtOnce();
  void CanRemoveChanged(const QuestPtr& quest);
  void UpdateNeeds() { needItemsConsumer.UpdateNeeds(*this); }
  void Forget(const Quest* quest);
  static bool Holds(const List& list, const Quest* quest) { return std::ranges::find(list, quest) != list.end(); }

  std::vector<QuestPtr> questsToInit;
  std::shared_ptr<IRandomQuestsApi> api;
  CooldownDataProvider& cooldownData;
  NeedItemsConsumer& needItemsConsumer;
  List unviewedQuests, unviewedProgressQuests;  // a new start begins without any
  bool disposed = false;
};
