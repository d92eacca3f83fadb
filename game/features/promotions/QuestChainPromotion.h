#pragma once
#include "game/features/events/ExpeditionGhostsManager.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/quests/Neighbours.h"

struct ActionData;

// Quests that the player can take up together, for a limited time. They wait until he starts them; he gets the award when all are done. When
// the time runs out, those that are still open are withdrawn.
class QuestChainPromotion : public Promotion, public IPromotionProgress {
 public:
  explicit QuestChainPromotion(const PromotionSource& source);
  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;
  void ShowWindow() override;
  void StartTracking() override;

  bool AllQuestsFinished() const { return FinishedCount() == int(Quests.size()); }
  int FinishedCount() const;
  bool ContainsQuest(int questId) const { return std::ranges::count(Quests, questId); }
  std::optional<int> NextQuest() const;  // the first that isn't done
  void EnableQuests();                   // as often as one likes

  // The first look tells its story, and the award has a window of its own: if somebody has made them.
  struct Look {
    PromotionStatus status;
    bool isFirst;
    std::string prefix, mainPrefix;
  };
  static std::string PathOf(const Look& look, const std::function<bool(const std::string&)>& exists);

  std::string WindowImageName, HeaderKey, DescKey;
  std::optional<int> EntityId;  // that the award brings
  std::vector<int> Quests;      // in their order
  bool QuestsStarted = false;
  const ActionData* AwardData = nullptr;
  std::unique_ptr<::ExpeditionGhostsManager> ExpeditionGhostsManager;  // null without ghosts

 protected:
  void SetState(PromotionStatus to, bool initial) override;
  void OnStarted(bool firstStart) override;
  void OnEnded(bool success) override;

 private:
  bool customWindow = false;  // not the one that most chains share
  bool windowShowed = false;  // in this session
  Subscription questFinished;
};

// Tells quests to which chain they belong.
class QuestPromotions : public IQuestPromotions {
 public:
  QuestPromotions() { current = this; }
  int GetPromotionIdWithQuest(int questId) const override;
  std::vector<int> GetQuestsHere() const override;
};
