#pragma once
#include "game/features/promotions/LeaderboardPromoComponent.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/rndquests/Characters.h"
#include "game/features/rndquests/CivilianTooltip.h"

// What a finished quest adds to the promotion's progress. It counts as soon as nobody holds it any more: an open window lets it fly and then
// lets go of it. If the time runs out meanwhile, it is lost with all the others.
class ProgressAward {
 public:
  ProgressAward(PromotionPtr promotion, std::shared_ptr<RandomPromotionQuest> quest, std::vector<Resource> items)
      : quest(std::move(quest)), items(std::move(items)), promotion(std::move(promotion)) {}
  ProgressAward(const ProgressAward&) = delete;
  ~ProgressAward();

  const std::shared_ptr<RandomPromotionQuest> quest;
  const std::vector<Resource> items;

 private:
  PromotionPtr promotion;
};
using ProgressAwardPtr = std::shared_ptr<const ProgressAward>;

// For a limited time citizens ask for things. Each quest brings some of the promotion's item, and enough of it opens the gift of the stage.
class RandomQuestPromotion : public Promotion, public IPromotionProgress, public IConsumer {
 public:
  static constexpr int MAX_ONE_TIME_QUESTS = 3;
  using QuestPtr = RandomQuestManager::QuestPtr;

  Event<QuestPtr> OnQuestProgress;
  Event<ProgressAwardPtr> OnQuestFinished;

  std::string ButtonTemplatePath() const override;
  std::string WindowTemplatePath() const override;
  std::string QuestWindowTemplatePath() const { return WindowPath("QuestWindow"); }
  std::string HintWindowTemplatePath() const;
  std::string WindowPath(const std::string& window) const;  // in the folder of its templates
  void ShowWindow() override;

  RandomQuestManager& QuestManager() { return questManager; }
  const ::CooldownDataProvider& CooldownDataProvider() const { return cooldownDataProvider; }
  bool GivesQuests() const;  // no more once the last gift is ready
  void ActivateQuestInFreeSlot(int slotIndex);
  RandomQuestCivilianTooltip* TooltipOf(const OrderSlot& slot) const;                // over whoever walks with its quest
  static std::vector<Resource> GetProgressAward(const RandomPromotionQuest& quest);  // its items
  bool Explain();                                                                    // false for whoever knows it from the last time

  // For the bar: how much of the promotion's item there is, and how much the gift wants.
  virtual int GetHaveResource() const;
  virtual int GetNeedResource() const;
  const Resource& NeedResource() const { return needResource; }

  const std::vector<NeededItem>& NeededItems() const override { return needItemsConsumer.NeededItems(); }
  const std::vector<NeededProduction>& NeededProductions() const override { return needItemsConsumer.NeededProductions(); }

  std::string TypePath;  // the folder of its kind
  std::string HeaderKey, DescKey, TutorialKey;

 protected:
  RandomQuestPromotion(PromotionType type, const PromotionSource& source, const std::string& typePath);

  void SetState(PromotionStatus to, bool isNew) override;
  void OnNewStage(bool isNew) override;
  virtual void InitSlots();
  virtual void ClearSlots();
  void SetNeedResource(const Resource& to) { needResource = to; }
  static void Take(const Resource& items);  // as many as there are
  static std::vector<QuestPtr> ReadQuests(const Json::Object& record, const std::shared_ptr<IQuestApi>& api, int firstSlot,
                                          int slotCount = INT_MAX);

 private:
  bool IsCutSceneDue() const { return needCutScene && hasCutScene && Status() == PromotionStatus::showed; }
  void OnFreeSlot(int slotIndex);
  void OnQuestDone(const QuestPtr& quest);
  void OnCanShowTooltip(OrderSlot& slot);
  int TooltipKey(const OrderSlot& slot) const { return Id * 100 + slot.Id(); }

  std::shared_ptr<RandomQuestPromoApi> api;
  std::vector<QuestPtr> savedQuests;
  ::CooldownDataProvider cooldownDataProvider;
  NeedItemsConsumer needItemsConsumer;
  std::optional<CharactersController> charactersController;  // the slots' faces come from it
  RandomQuestManager questManager;
  std::map<int, std::unique_ptr<ICitizenQuest>> citizens;  // who walks, by slot
  Resource needResource;
  bool hasCutScene = false, unknownCharacterDisabled = false, showCivilian = false;
  bool inited = false, needCutScene = false;
};

// In several stages, each with a gift of its own. The bar runs once over all of them.
class RandomQuestChainPromotion : public RandomQuestPromotion {
 public:
  explicit RandomQuestChainPromotion(const PromotionSource& source)
      : RandomQuestChainPromotion(PromotionType::random_quests_chain, source, "RandomQuest") {}

  int GetHaveResource() const override;
  int GetNeedResource() const override;

  std::string RepeatableTooltipKey;
  std::optional<int> LastRankViewed() const { return Vars().GetIntOrNull("lastRankViewed"); }
  void SetLastRankViewed(std::optional<int> rank) { SaveVar("lastRankViewed", rank ? Json(*rank) : Json()); }

 protected:
  RandomQuestChainPromotion(PromotionType type, const PromotionSource& source, const std::string& typePath);
  void OnNewStage(bool isNew) override;

 private:
  std::vector<Resource> needResources;  // of each stage
};
