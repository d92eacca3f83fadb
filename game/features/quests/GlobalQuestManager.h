#pragma once
#include "engine/base/Event.h"
#include "game/config/QuestDescription.h"
#include "game/profile/OfPlayer.h"

class BuildingEntity;
class Quest;

// The list of quests that the player sees. News comes to the top; what he has looked at sinks. The list and the chosen quest are kept
// with the server. How quests are called, and which belong together, stands in QuestNames.cpp.
class GlobalQuestManager : public OfPlayer<GlobalQuestManager> {
 public:
  static constexpr const char* QUESTS_KEY = "QUESTS_ORDER";
  static constexpr const char* CURRENT_QUESTS_KEY = "CURRENT_QUESTS";

  struct QuestInfo {
    int id = 0;
    bool viewed = false;     // since there was news of it
    bool isPending = false;  // finished, but its building still cools down

    template <class Fields>
    void Describe(Fields& f) {
      f("id", id);
      f("viewed", viewed);
      f("pending", isPending);
    }
  };

  Event<> OnCurrentQuestChanged;
  Event<int> OnQuestViewed, OnQuestEvent, OnRemoveQuest, OnNewQuest, OnQuestProgress, OnQuestFinishedEvent;
  Event<int> OnRegularRndQuestFailed;  // a citizen's; the player can't go on with it
  Event<int> OnUnviewedCountChanged;
  Event<int> OnCanHandOverChanged;

  void Init();

  const std::vector<QuestInfo>& Quests() const { return quests; }
  int QuestsCount() const { return int(quests.size()); }
  int UnviewedQuestCount() const { return int(std::ranges::count(quests, false, &QuestInfo::viewed)); }
  std::optional<int> CurrentQuest() const { return currentQuest; }
  bool IsListed(int id) const { return std::ranges::count(quests, id, &QuestInfo::id); }
  bool IsQuestPending(int id) const;
  bool IsWithTimer(int id) const;
  bool CanHandOver(int id) const;  // the player has what it asks for
  bool CanHandOverAny() const;     // on an expedition one of its own

  void QuestViewed(int id);
  void UpdateCurrent(std::optional<int> id);

  const QuestDescription* GetQuestDescription(int id) const;
  Quest* GetQuestFromManager(int id) const;  // if it is running

  // How quests are called, and what is said at their beginning and end.
  std::string GetQuestName(int id) const;
  static std::string GetBuildingQuestName(int entityId);
  std::string GetDialogTag(int id) const;
  std::string GetCompleteTag(int id) const;

  // Quests that belong together: those of a location, or of a promotion, behind the holder that begins them.
  static std::vector<int> GetExpeditionQuestHolderChildren(int questId, bool addQuestHolder);
  static const QuestDescription* GetFirstChildQuestEventTypeOpenLocationOrPromotion(int questHolderId);
  static const QuestDescription* GetParentQuestHolder(const QuestDescription& child);
  std::vector<QuestInfo> GetCurrentExpeditionQuests() const;  // those of the location on show
  bool IsInExpeditionLocationAndNonExpeditionQuest(int questId) const;
  void OnLocationLoaded(const std::string& locationId, bool isFriend);

 private:
  using Place = std::vector<QuestInfo>::iterator;

  Place Find(int id) { return std::ranges::find(quests, id, &QuestInfo::id); }
  void Subscribe();
  void Load();
  void SaveOrder();
  void SaveCurrent();
  void SubscribeTo(Quest& quest);

  void AddQuest(int id);
  void RemoveQuest(int id);
  void News(int id);
  void Progress(int id);

  void OnStarted(int id);
  void OnFinished(int id);
  void OnStartBuildNextStep(const Ref<BuildingEntity>& building, int prevStepId);

  std::vector<QuestInfo> quests;  // the top comes first
  std::optional<int> currentQuest;
};
