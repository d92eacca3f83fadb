#pragma once
#include <map>

#include "game/config/ConfigDbHandler.h"
#include "game/config/QuestDescription.h"
#include "game/config/RecordMap.h"

// The quests that can be told, in the order of their table.
class QuestsDB : public ConfigDbHandler<DbQuests> {
 public:
  using Quests = std::vector<const QuestDescription*>;

  const RecordMap<int, QuestDescription>& AllQuests() const { return quests; }
  const QuestDescription* GetQuestDescription(int questId) const { return quests.Find(questId); }
  const Quests& GetQuestsByEvent(const QuestEvent& event) const;

  // Quest holders: by the building that they ask for, and by one of their tasks (this very record).
  std::optional<int> GetQuestHolderIdByEntityId(int entityId) const;
  const QuestDescription* GetQuestHolderDescriptionByEntityId(int entityId) const;
  const QuestDescription* GetQuestHolderDescriptionByLocation(const ExerciseDescription& exercise) const;
  // The building, quest or location that a holder leads to.
  std::optional<int> GetQuestTargetIdByQuestHolder(int questId) const;

  std::vector<int> GetQuestsByEntityId(int entityId) const;  // for which the construction of a building waits

  static bool IsQuestNeeded(const DbQuest& record, bool isDebug);

 protected:
  void DbInitialized() override;

 private:
  void MarkDeprecatedByParent();
  void PopulateAdditionalData();

  RecordMap<int, QuestDescription> quests;
  std::map<QuestEvent, Quests> questsByEvent;
  std::map<int, int> questHolderIdByEntityId;
};
