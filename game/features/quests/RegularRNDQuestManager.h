#pragma once
#include <map>

#include "game/features/quests/BaseQuestManager.h"
#include "game/features/quests/CitizensMessages.h"
#include "game/features/quests/RegularRNDQuest.h"

struct QuestLimit;

// Whenever the player has room in his journal, one of the citizens asks for something. Most take their time. One is always in a hurry,
// and pauses for a while after each of his quests.
class RegularRNDQuestManager : public BaseQuestManager<RegularRNDQuestManager, RegularRNDQuest> {
 public:
  Event<int> OnQuestStarted, OnQuestFinished, OnQuestFailed;

  explicit RegularRNDQuestManager(const Json::Object* saved);  // the profile's section "regularQuests", if the player takes part
  void StartTracking();

  ::CashSpendType CashSpendType() const override { return ::CashSpendType::Regular; }
  void UpdateNeeds() override { UpdateNeedsInternal(); }

  const RegularRNDQuestDescription* GetQuestDescription(int id) const;  // also of those that are over
  void CheckForNewRegularRNDQuest(std::optional<int> uniqueIdReplace = {});

 private:
  void Load(const Json::Object& quest);
  void Subscribe();
  RegularRNDQuest& AddActiveQuest(const Json::Object& quest);
  void Ask(bool timed, std::optional<int> uniqueIdReplace);
  void StartNewQuest(Ref<RegularRNDQuest> quest);

  void QuestChanged(RegularRNDQuest& quest, QuestState state);
  void QuestFinished(const RegularRNDQuestDescription& quest);
  void QuestFailed(RegularRNDQuest& quest);
  void TryCreateCoolDownTimer(const RegularRNDQuest& quest);
  void CreateCoolDownTimer(Moment end, int uniqueId);
  void CheckBuilding(int questId);

  std::map<int, std::unique_ptr<RegularRNDQuestDescription>> questDescriptions;
  CitizensMessages messages;
  int simpleQuestInProgress = 0, timedQuestInProgress = 0;  // asked for without an answer yet, or not understood
  int expiresQuests = 0;                                    // of today
  std::map<int, Moment> coolDowns;                          // of the session before, by the server's ids
  std::map<int, TimerPtr> cooldownTimers;
};
