#pragma once
#include "engine/ui/Button.h"
#include "game/city/entities/ConsumersManager.h"
#include "game/features/bingo/BingoQuest.h"
#include "game/features/bingo/BingoTable.h"
#include "game/features/rndquests/QuestSlots.h"

class Promotion;

enum class MainBingoStatus {
  Unknown,  // not loaded
  NotEnoughLevel,
  Playing,
  ReadyToReward,  // a line is complete
  Choosing,       // one of three new cards
  ChoosingWait,
  Waiting,  // for the next card
  WatingReward,
  UpdatingData
};

// The bingo event: a card that quests fill, its reward, and the wait for the next one.
class BingoController : public OfPlayer<BingoController>, public IConsumer {
 public:
  static constexpr int MAX_ONE_TIME_QUESTS = 3;
  static constexpr const char* BINGO_QUEST_VIEWED = "BINGO_QUEST_VIEWED";
  using Slots = RandomQuestSlotsController<BingoQuest>;
  using Slot = RandomQuestSlot<BingoQuest>;
  using QuestPtr = std::shared_ptr<BingoQuest>;

  Event<::MainBingoStatus> OnMainStatusChanged;
  Event<> OnLoaded;  // the first state is here, which comes without a change
  Event<> OnBingoTableCompleted;
  Event<> OnQuestsViewed;
  Event<QuestPtr> OnQuestStarted, OnQuestGetAward;
  Event<QuestPtr, bool> OnQuestReady;           // or no longer
  Event<Slot*, int, QuestPtr> OnQuestFinished;  // with the number that it has won
  Event<Slot*, QuestPtr, bool> OnQuestDropped;  // whether the player did it

  ~BingoController();

  void Init();
  void UpdateData() { UpdateData(false); }

  ::MainBingoStatus MainBingoStatus() const { return mainBingoStatus; }
  const std::shared_ptr<BingoTable>& Table() const { return table; }  // none before the first card
  const Slots& SlotsController() const { return *slots; }
  const TimerPtr& Timer() const { return timer; }  // until the next card
  const std::vector<ResourceRate>& Awards() const { return awards; }
  const std::vector<Resource>& QuestAwards() const { return questAwards; }
  std::chrono::seconds DeleteQuestTimeout() const { return deleteQuestTimeout; }
  bool HaveCompletedQuests() const;
  bool QuestsViewed() const { return questsViewed; }
  void SetQuestsViewed(bool to);

  // Each is only possible in its status.
  void GetNewTable();
  void SpeedUpGetTable();
  void TakeReward();
  void CheatComplete();

  void SpeedUpGetQuest(int slotId, Callback<PayResult> callback);
  int SpeedUpCost(const IReadOnlyTimer& timer) const;

  void ShowWindow(Button* button = nullptr);  // whatever the HUD's button leads to now

  const std::vector<NeededItem>& NeededItems() const override { return neededItems; }
  const std::vector<NeededProduction>& NeededProductions() const override { return neededProductions; }

 private:
  void UpdateData(bool init);
  void Apply(const Json::Object& answer, bool init);
  void ApplyCard(const Json::Object& answer, bool init);
  void ApplyWait(const Json::Object& timeouts, bool init);
  void SetState(::MainBingoStatus status, bool init = false);
  void SetTable(std::shared_ptr<BingoTable> to);
  void OnTableComplete();
  void OnRewarded(const std::vector<Resource>& given);
  void StartCardTimer(Moment end);
  void PayForWait(const TimerPtr& wait, const char* what, Callback<PayResult, int> callback);
  void StopTimers();

  void TryActivateNextQuest(int slotIndex, bool speedUp);
  void ActivateFreeSlots();
  void Begin(const QuestPtr& quest, int slotIndex);
  void Bind(const QuestPtr& quest);
  void PutIntoSlot(const QuestPtr& quest, int slotIndex);
  void QuestFinished(const QuestPtr& quest, int number);
  void QuestDropped(const QuestPtr& quest, bool manually);
  void SetTimeout(int slotIndex, Moment end);
  void UpdateNeeds();
  void OnPromotionStatusChanged(const Promotion& promotion);

  ::MainBingoStatus mainBingoStatus = MainBingoStatus::Unknown;
  std::shared_ptr<BingoTable> table;
  std::unique_ptr<Slots> slots = std::make_unique<Slots>(MAX_ONE_TIME_QUESTS);
  TimerPtr timer;
  std::vector<ResourceRate> awards;
  std::vector<Resource> questAwards;
  int unlockLevel = 0;
  std::chrono::seconds finishCardTimeout{}, finishQuestTimeout{}, deleteQuestTimeout{};
  bool questsViewed = false;
  Subscription levels;
  std::vector<NeededItem> neededItems;
  std::vector<NeededProduction> neededProductions;
};
