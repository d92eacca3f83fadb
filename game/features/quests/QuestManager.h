#pragma once
#include <map>
#include <set>

#include "game/config/Production.h"
#include "game/features/quests/BaseQuestManager.h"

class BuildingEntity;

// The stories of the city: which of them the player has finished, which are running, and which begin next.
//
// A quest is in one place only: running, finished, failed, or offered. An offered one is a quest holder, which stands for a goal and
// waits until the player begins with it.
//
// How quests begin stands in NewQuests.cpp, what is offered in QuestHolders.cpp, what has failed in FailedQuests.cpp.
class QuestManager : public BaseQuestManager<QuestManager> {
 public:
  Event<int> OnQuestChanged, OnQuestStarted, OnQuestFinished, OnQuestFailed, OnQuestDroped, OnQuestRestarted, OnNewQuestHolder;
  Event<int, bool> OnQuestPreFinished;

  explicit QuestManager(const Json::Object& profile);  // its section "quests"
  void StartTracking();                                // when the city and the list of the quests are there

  ::CashSpendType CashSpendType() const override { return ::CashSpendType::NotSpecified; }
  void UpdateNeeds() override { SendSaveNeedItems(UpdateNeedsInternal()); }

  bool CanBeAdded(int questId) const;
  bool IsQuestActive(int questId) const { return FindActiveQuest(questId); }
  bool IsQuestFinished(int questId) const { return finishedQuests.contains(questId); }
  bool IsQuestFailed(int questId) const { return failedQuests.contains(questId); }
  bool IsQuestHolder(int questId) const;
  bool CanActivateQuestHolder(int questId) const { return std::ranges::count(questHoldersCanActivate, questId); }
  bool IsQuestActiveOrCanActivateQuestHolder(int questId) const { return IsQuestActive(questId) || CanActivateQuestHolder(questId); }

  const std::set<int>& FinishedQuests() const { return finishedQuests; }
  const std::map<int, std::unique_ptr<FailedQuest>>& FailedQuests() const { return failedQuests; }
  FailedQuest* FindFailedQuest(int questId) const;
  const std::vector<int>& QuestHolders() const { return questHoldersCanActivate; }

  void CheckNewQuests();                         // every quest that may begin now does
  void CheckNewQuests(const QuestEvent& event);  // or only those that wait for this
  void SpecialEvent(int questId);                // whatever it waits for
  void EnablePromotionQuests(const std::vector<int>& questIds);
  void DisablePromotionQuests(const std::vector<int>& questIds);

  void RestartFailedQuest(int questId);
  void BuyFailedQuest(int questId, int cash);
  void RestartAllTimersCheat();

  void CheckPotentialUpgrades();  // buildings that a finished quest should have made into better ones

  // Quest holders, and the quests for which construction waits.
  void SetCanActivateQuestHolder(int questId);
  void StartEntityQuestHolder(int entityId);
  void StartLocationQuestHolder(const ExerciseDescription& exercise);
  bool NeedToStartQuestHolder(int entityId) const;
  std::vector<BuildingEntity*> GetBuildingEntities(bool withQuestHolder) const;
  bool HasQuestsBuildingStep(const BuildingEntity& building) const;
  void CheckBuildingState(const BuildingEntity& building);
  void ContinueBuilding(int entityId);  // the player sees it go on

  // The ticket that a quest waits for and one of these productions yields.
  std::optional<int> CheckOnTicketExercise(const Productions& productions) const;

 private:
  void LoadActive(const Json::Object& questInfo, const QuestDescription& quest);
  void Subscribe();

  bool MayStart(const QuestDescription& quest) const;
  bool CheckParents(const QuestDescription& quest) const;
  bool CheckRequirements(const QuestDescription& quest) const;
  void Begin(const QuestDescription& quest);
  void StartNewQuest(const QuestDescription& quest, bool startTracking);
  Quest& AddActiveQuest(std::unique_ptr<Quest> quest);
  void SendNetworkBeginQuest(int questId) const;

  void QuestChanged(Quest& quest, QuestState state);
  void UpdateActiveQuest(const Quest& quest);
  void QuestFinished(const QuestDescription& quest);
  void CheckUpgradeByQuest(int questId);
  void ShowQuestCompleteWindow(const QuestDescription& quest);
  void OnQuestCompleteWindowClose(const QuestDescription& quest, const std::vector<Resource>& awards);
  void QuestFailed(const Quest& quest);
  void AddFailedQuest(int questId, std::unique_ptr<FailedQuest> quest);
  void RemoveFailedQuest(int questId);
  void BuyQuest(int questId, int cost);

  void ActivateQuestHolder(const QuestDescription& holder);
  void StartWaitingBuildings();
  void OfferUpgradeHoldersAgain();
  bool WaitsForUpgrade(const QuestDescription& holder) const;
  void StartHoldersOfStandingBuildings();

  std::set<int> finishedQuests;
  std::map<int, std::unique_ptr<FailedQuest>> failedQuests;
  std::vector<int> questHoldersCanActivate;  // as they were offered
  std::vector<int> promotionEnabledQuests;
  std::vector<int> startedBeforeTracking;  // nobody has heard of them yet
  bool isFirstTutorialOver = false;
  bool isTracking = false;
};
