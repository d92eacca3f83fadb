#pragma once
#include "game/city/tooltips/BuildingTooltipControllers.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/rndquests/RandomQuestManager.h"
#include "game/profile/OfPlayer.h"
#include "game/profile/PlayerInfoData.h"
#include "game/profile/ProfileLoad.h"

// What hangs on a board, for the sign over it.
class OrdersOnBoard : public IOrders {
 public:
  OrdersOnBoard(RandomQuestManager& orders, std::function<void()> open);
  bool CanCompleteAny() const override;
  bool HasFreeSlot() const override { return orders && !orders->FreeSlotIndexes().empty(); }
  void OpenBoard() const override { open(); }

 private:
  Ref<RandomQuestManager> orders;
  std::function<void()> open;
};

class SeaOrderBoardApi : public IRandomQuestsApi {
 public:
  SeaOrderBoardApi();
  std::shared_ptr<IQuestApi> QuestApi() const override { return questApi; }
  void SpeedUpQuest(int slotId, int cashCount) override;
  void GiveQuest(int slotId, int stage, bool speedUp, OnQuest callback) override;

 private:
  std::shared_ptr<IQuestApi> questApi;
};

// The captain's board, on which ships wait for what islands have ordered.
class SeaOrderBoardController : public OfPlayer<SeaOrderBoardController> {
 public:
  // What the server says of it when the game starts.
  struct State {
    std::vector<RandomQuestManager::QuestPtr> quests;
    std::vector<SlotsCountPerLevel> slotsCountPerLevel;
    std::vector<int> awardItemsToShow;

    State(const Json::Object& answer, const SeaOrderBoardApi& api);  // empty if it can't be read, which is reported
  };

  static Routine Create(Ref<ProfileLoad> load);
  SeaOrderBoardController(State state, std::shared_ptr<SeaOrderBoardApi> api);

  void Start();  // whenever the board is looked at: only then are orders asked for
  RandomQuestManager& OrdersManager() { return ordersManager; }
  const ::CooldownDataProvider& CooldownDataProvider() const { return cooldownDataProvider; }
  const std::vector<ResourceType>& AwardItemsToShow() const { return awardItemsToShow; }
  IOrders& Board() { return board; }

  static int GetSlotCount(const std::vector<SlotsCountPerLevel>& slotsCountPerLevelList, int level);
  int SlotCountNow() const;
  std::optional<int> OpensAtLevel() const;  // if there is nothing yet at the player's level

 private:
  void OnLevelChanged(int level);
  void OnQuestStarted(const RandomPromotionQuest& quest);
  void FillFreeSlots();

  std::vector<SlotsCountPerLevel> slotsCountPerLevels;
  NeedItemsConsumer needs{CashSpendType::Orderboard};
  ::CooldownDataProvider cooldownDataProvider;
  RandomQuestManager ordersManager;
  OrdersOnBoard board;
  ISeaOrders news;
  std::vector<ResourceType> awardItemsToShow;
  bool activated = false;
};
