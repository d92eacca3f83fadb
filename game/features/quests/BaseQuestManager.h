/*
 * Owns the running quests of one manager and collects the items and productions that their
 * exercises still need, to be read through IConsumer. Derived managers put quests into
 * activeQuests and name the kind of spending. UpdateNeedsInternal rebuilds both lists and returns
 * the earlier items, which SendSaveNeedItems compares with the present ones to spare the server a
 * request without news.
 */
#pragma once
#include "engine/base/Retire.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/features/quests/Quest.h"
#include "game/features/quests/exercises/WorkExercises.h"
#include "game/net/NetworkController.h"
#include "game/profile/OfPlayer.h"

// The quests that are running, and what they want of the rest of the game.
template <class Manager, class T = Quest>
class BaseQuestManager : public OfPlayer<Manager>, public IConsumer {
 public:
  using Resources = std::vector<Resource>;

  virtual ~BaseQuestManager() = default;
  // The leading colons are needed because the method hides the type of the same name.
  virtual ::CashSpendType CashSpendType() const = 0;
  virtual void UpdateNeeds() = 0;

  const std::vector<std::unique_ptr<T>>& ActiveQuests() const { return activeQuests; }  // in the order in which they began
  // The manager keeps ownership; the pointer is null if no such quest is running.
  T* FindActiveQuest(int questId) const {
    auto found = std::ranges::find(activeQuests, questId, [](auto& quest) { return quest->Id(); });
    return found == activeQuests.end() ? nullptr : found->get();
  }
  const T* GetActiveQuestWithAward(const Resource& award) const {
    for (auto& quest : activeQuests) {
      if (std::ranges::count(quest->Description().awards, award)) return quest.get();
    }
    return nullptr;
  }

  const std::vector<NeededItem>& NeededItems() const override { return neededItems; }
  const std::vector<NeededProduction>& NeededProductions() const override { return neededProductions; }
  Resources GetNeededItemResources() const { return ConsumersManager::MergeResources(neededItems); }

 protected:
  // A quest may be over while its own events are still being raised.
  void RemoveActiveQuest(int questId) {
    auto found = std::ranges::find(activeQuests, questId, [](auto& quest) { return quest->Id(); });
    if (found == activeQuests.end()) return;
    // Taken out of the list before it is erased: erasing it in place would destroy the quest at
    // once, perhaps in the middle of its own event. Retire takes over the ownership.
    auto quest = std::move(*found);
    activeQuests.erase(found);
    Retire(std::move(quest));
  }

  Resources UpdateNeedsInternal() {  // gives those from before
    // Has to be read before the lists are cleared, or there would be nothing left to compare with.
    Resources old = GetNeededItemResources();
    neededItems.clear();
    neededProductions.clear();
    for (auto& quest : activeQuests) {
      for (int i = 0; i < int(quest->Exercises().size()); ++i) AddNeeds(*quest, i);
    }
    // Raised only after both lists are complete, so listeners never read half of them.
    OnNeedsUpdated.Raise();
    return old;
  }

  void SendSaveNeedItems(const Resources& old) const {
    Resources current = GetNeededItemResources();
    // Order doesn't matter: two of one item and one of another, listed the other way round, are
    // still the same needs and send nothing.
    if (std::ranges::is_permutation(old, current)) return;
    NetworkController::Instance()->SendRequest(std::make_unique<SaveNeedItemsRequest>(SaveNeedItemsRequest::Category::quest, current), true,
                                               false);
  }

  void TrackSkip(const T& quest, int index, const Exercise::OnSkipEventArgs& skip) const {
    auto& exercise = *quest.Exercises()[index];
    SpendAnalytics::TrackBuyExercise({.cash = skip.skipCost,
                                      .questType = CashSpendType(),
                                      .questId = std::abs(quest.Id()),
                                      .exerciseIndex = index,
                                      .promotionId = quest.PromotionId(),
                                      .itemId = exercise.AnaliticsItemId(),
                                      .entityId = exercise.AnaliticsEntityId(),
                                      .boosterId = skip.boosterId});
  }

  std::vector<std::unique_ptr<T>> activeQuests;

 private:
  void AddNeeds(const T& quest, int index) {
    auto& exercise = *quest.Exercises()[index];
    // Needs carry the statistic id, not the Id() by which FindActiveQuest searches.
    int questId = quest.Description().StatisticId();
    if (auto item = exercise.TryGetNeededItem()) neededItems.push_back({*item, CashSpendType(), questId, index, quest.PromotionId()});
    // Null for exercises of other kinds, which add no production. A completed one adds none
    // either, while its item, if it still names one, has been added above.
    auto* production = dynamic_cast<const MakeProduction*>(&exercise);
    if (!production || production->IsComplete()) return;
    neededProductions.push_back({production->EntityId(), production->ProductionId(), CashSpendType(), questId, index, quest.PromotionId()});
  }

  std::vector<NeededItem> neededItems;
  std::vector<NeededProduction> neededProductions;
};
