/*
 * Keeps a row of quest slots going: puts saved quests back, asks the server for new ones, and
 * turns the end of a quest into a rest timer after which the slot is free again. Subscribe ties
 * each quest's events to the manager, which passes them on under its own events. How long a slot
 * rests and what waking it costs is read from the quest last recorded for that slot in
 * CooldownDataProvider. Saved quests only wait in a list until InitSlots is called, and after
 * Dispose a late answer places nothing.
 */
#include "game/features/rndquests/RandomQuestManager.h"

#include "game/base/KnownRecords.h"
#include "game/features/quests/exercises/WorkExercises.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"

void IRandomQuestsApi::GiveReadQuest(const OnQuest& callback, const std::shared_ptr<IQuestApi>& api,
                                     const std::function<RandomPromotionQuestData()>& read) {
  // The quest is built inside the guarded read, so a failure in the data and one in the
  // constructor end alike. The callback runs outside it and only when there is a quest.
  std::shared_ptr<RandomPromotionQuest> quest;
  if (ReadOrLeaveOut("given quests", [&] { quest = std::make_shared<RandomPromotionQuest>(read(), api); })) callback(quest);
}

CooldownDataProvider::CooldownDataProvider(const std::vector<QuestPtr>& quests) {
  for (auto& quest : quests) SetCooldown(quest->SlotId(), quest);
}

// The quest passed in only names the slot; state and lengths come from the one recorded last for
// it. With 600 seconds in common and 60 for removal, a Deleted quest rests 60 and a Finished one
// 600. A slot that has no recorded quest makes at() throw.
std::chrono::seconds CooldownDataProvider::GetQuestCooldown(const RandomPromotionQuest& quest,
                                                            std::optional<RandomQuestsState> state) const {
  auto& last = *questBySlot.at(quest.SlotId());
  return last.Cooldowns().GetCooldown(state.value_or(last.State())).Duration();
}

// Chosen by the same state as the length of the rest, so price and wait belong together.
int CooldownDataProvider::GetSkipCost(const QuestSlot& slot) const {
  auto& last = *questBySlot.at(slot.Id());
  return last.Cooldowns().GetCooldown(last.State()).skipCost;
}

// Both lists are rebuilt from nothing, and listeners are told even if nothing has changed. The
// index i goes along because a task is known by its quest and its place in it.
void NeedItemsConsumer::UpdateNeeds(const RandomQuestManager& quests) {
  neededItems.clear();
  neededProductions.clear();
  for (auto& quest : quests.Quests()) {
    for (int i = 0; i < int(quest->Exercises().size()); ++i) {
      auto& exercise = *quest->Exercises()[i];
      if (auto item = exercise.TryGetNeededItem()) neededItems.push_back({*item, cashSpendType, quest->Id(), i, promotionId});
      auto* production = dynamic_cast<const MakeProduction*>(&exercise);
      if (!production || production->IsComplete()) continue;
      neededProductions.push_back({production->EntityId(), production->ProductionId(), cashSpendType, quest->Id(), i, promotionId});
    }
  }
  OnNeedsUpdated.Raise();
}

// A stored quest beyond the slots that there are now is left alone: better one order less than a game that never starts.
RandomQuestManager::RandomQuestManager(std::vector<QuestPtr> saved, std::shared_ptr<IRandomQuestsApi> api, int maxOneTimeQuestCount,
                                       CooldownDataProvider& cooldownData, NeedItemsConsumer& needItemsConsumer)
    : RandomQuestSlotsController(maxOneTimeQuestCount),
      api(std::move(api)),
      cooldownData(cooldownData),
      needItemsConsumer(needItemsConsumer) {
  for (auto& quest : saved) {
    // With 3 slots, 0 to 2 are kept for InitSlots and 3 is reported.
    if (quest->SlotId() >= 0 && quest->SlotId() < maxOneTimeQuestCount) questsToInit.push_back(quest);
    else
      Report::Error(fmt::format("RandomQuestManager: quest {} lies in slot {} of {}", quest->Id(), quest->SlotId(), maxOneTimeQuestCount));
  }
}

void RandomQuestManager::InitSlots() {
  // The list is emptied before the loop, so a second call sets up no quest twice.
  for (auto& quest : std::exchange(questsToInit, {})) {
    Subscribe(quest);
    // A quest that is over gets no slot back, only what is left of its rest: begun at 10:00 with
    // 600 seconds, it has 6 minutes to go at 10:04. If the rest has passed, no timer is set.
    if (quest->IsOver()) {
      Moment end = quest->CooldownTime() + cooldownData.GetQuestCooldown(*quest);
      if (end > Clock::Now()) SetCooldownState(*quest, quest->CooldownTime());
      continue;
    }
    SetQuest(quest, quest->SlotId());
    quest->Init();
    quest->StartTracking();
  }
  UpdateNeeds();
}

void RandomQuestManager::Subscribe(const QuestPtr& quest) {
  // The handlers live in the quest's own events, so a shared pointer in them would make the quest
  // keep itself alive. Locking it also holds the quest through the call, even if its slot lets go
  // of it.
  std::weak_ptr kept = quest;
  auto tell = [this, kept](void (RandomQuestManager::*call)(const QuestPtr&)) {
    if (auto quest = kept.lock()) (this->*call)(quest);
  };
  quest->OnFinished.On(this, [tell] { tell(&RandomQuestManager::QuestFinished); });
  quest->OnDropped.On(this, [tell](bool) { tell(&RandomQuestManager::QuestDropped); });
  quest->OnCanRemoveChanged.On(this, [tell](bool) { tell(&RandomQuestManager::CanRemoveChanged); });
  quest->OnExerciseChanged.On(this, [this, kept](Exercise*, bool) {
    if (auto quest = kept.lock()) OnQuestExerciseChanged.Raise(quest);
  });
  quest->OnExerciseSkipped.On(this, [this](const ExerciseSkippedEvent& skipped) { OnExerciseSkipped.Raise(skipped); });
}

void RandomQuestManager::SetCooldownState(const Quest& quest, std::optional<Moment> start) {
  // The timer captures the number and not the quest, which may be gone when the time is up.
  int slotId = quest.SlotId();
  Moment end = start.value_or(Clock::Now()) + cooldownData.GetQuestCooldown(quest);
  SetTimer(Player::Timers().MakeTimer(end, {this, [this, slotId] { OnQuestTimeout(slotId); }}), slotId);
}

void RandomQuestManager::OnQuestTimeout(int slotId) {
  // Emptied before the events, so that a listener who asks for the next quest finds the slot free.
  SetQuest(nullptr, slotId);
  OnQuestCoolingTimeout.Raise(slotId);
  OnFreeSlot.Raise(slotId);
}

void RandomQuestManager::QuestFinished(const QuestPtr& quest) {
  // The rest begins before the event, so listeners see a resting slot. The quest is forgotten only
  // after it, and the batch goes out last, when the listeners are through.
  SetCooldownState(*quest);
  UpdateNeeds();
  OnQuestFinished.Raise({&GetSlot(quest->SlotId()), quest});
  Forget(quest.get());
  TellAtOnce();
}

void RandomQuestManager::QuestDropped(const QuestPtr& quest) {
  SetCooldownState(*quest);
  UpdateNeeds();
  OnQuestDropped.Raise({&GetSlot(quest->SlotId()), quest});
  Forget(quest.get());
  TellAtOnce();
}

// For the server the slot rests from the moment when it hears of it, and the device may sleep any time.
void RandomQuestManager::TellAtOnce() { NetworkController::Instance()->SendCurrentBatch(); }

void RandomQuestManager::CanRemoveChanged(const QuestPtr& quest) {
  UpdateNeeds();
  // Raised before the quest is marked, so a listener asking about unviewed progress still gets the
  // old answer.
  OnCanRemoveChanged.Raise(quest);
  if (!IsQuestProgressUnviewed(quest.get())) unviewedProgressQuests.push_back(quest.get());
}

void RandomQuestManager::Forget(const Quest* quest) {
  // The lists hold bare pointers and own nothing; one left behind would outlive its quest.
  std::erase(unviewedQuests, quest);
  std::erase(unviewedProgressQuests, quest);
}

void RandomQuestManager::ActivateQuestInFreeSlot(int slotIndex, int stage) {
  auto& slot = GetSlot(slotIndex);
  // While an answer is pending, another call for the slot does nothing.
  if (std::exchange(slot.IsActivatingQuest, true)) return;
  api->GiveQuest(slotIndex, stage, false, {this, [this, slotIndex](const QuestPtr& quest) {
                                             GetSlot(slotIndex).IsActivatingQuest = false;
                                             if (disposed) return;
                                             // Recorded before tracking starts: a quest that ended
                                             // at once would otherwise look up the cooldown of the
                                             // one before it, or of none. Tracking comes last, so
                                             // listeners hear of the start before progress found
                                             // by it.
                                             cooldownData.SetCooldown(slotIndex, quest);
                                             Subscribe(quest);
                                             SetQuest(quest, slotIndex);
                                             quest->Init();
                                             UpdateNeeds();
                                             if (!IsQuestUnviewed(quest.get())) unviewedQuests.push_back(quest.get());
                                             OnQuestStarted.Raise(quest);
                                             quest->StartTracking();
                                           }});
}

// Nobody pays for a wait that has ended while he was asked.
void RandomQuestManager::SpeedUpGetQuest(OrderSlot& slot, Callback<PayResult> callback, const char* whatKey) {
  int cost = cooldownData.GetSkipCost(slot), slotId = slot.Id();
  const TimerPtr& timer = slot.Timer();
  // The end of the timer both cancels the payment and cuts off its result.
  auto over = StreamOf(timer.get(), &IReadOnlyTimer::OnTimer);
  PayData data{.payConfirmType = PayConfirmType::WindowMode, .purpose = PaymentPurpose::Quest, .cancelObservable = over};
  data.isWanted = [timer] { return timer->IsActive(); };
  data.what = whatKey;
  auto payment = Player::Currencies().ObserveTryToUseResources(Resource(AwardType::cash, cost), std::move(data)).TakeUntil(over);
  payment.On(
      this,
      [this, cost, slotId, callback](PayResult result) {
        // The caller hears of refusals too; only a success goes on to free the slot.
        callback(result);
        if (result != PayResult::Success) return;
        OnQuestCooldownSkipped.Raise(cost);
        SetQuest(nullptr, slotId);
        // Told to the server before OnFreeSlot, whose listeners may ask for the next quest at
        // once.
        api->SpeedUpQuest(slotId, cost);
        OnFreeSlot.Raise(slotId);
      },
      {}, [](std::exception_ptr error) { Report::Error(error); });
}

void RandomQuestManager::SetQuestProgressViewed(const Quest* quest) {
  OnQuestViewed.Raise();
  std::erase(unviewedQuests, quest);
  // Raised only if the quest was really in the list, unlike OnQuestViewed, which is raised each
  // time.
  if (std::erase(unviewedProgressQuests, quest)) OnQuestProgressViewed.Raise();
}

void RandomQuestManager::SetAllQuestsProgressViewed() {
  unviewedProgressQuests.clear();
  OnQuestProgressViewed.Raise();
}

void RandomQuestManager::Dispose() {
  for (auto& quest : Quests()) quest->StopTracking();
  Clear();
  // Makes the answer handler of ActivateQuestInFreeSlot stop before it records or places a quest.
  disposed = true;
}
