#pragma once
#include "game/city/entities/QuestCashSpendRequest.h"

class BuildingEntity;

// Tells the server of Brimbucks that were spent on what a quest, a promotion or a building site waits for.
struct SpendAnalytics {
  static void TrackBuyItem(int cash, const std::vector<NeededItem>& needs);
  static void TrackBuyBuilding(const Entity& entity, const std::vector<Resource>& price);
  static void TrackBuyProductionSlot(const BuildingEntity& workshop, const std::vector<Resource>& price);
  static void TrackBuyProductionSpeedUp(const Entity& entity, int cash);            // before the work has ended
  static void TrackBuyQuestSpeedUp(int cash, CashSpendType kind, int promotionId);  // the wait for the next one
  static void TrackBuyCraftIngredient(const Resource& ingredient, int workshopId);
  static void TrackBuySeaOrderMissingItems(int cash);
  static void TrackBuySeaJourneysItemToDemolishObstacle(int itemId, int cash);
  static void TrackBuyExercise(QuestCashSpendRequest::Spend spend);  // of the kind that its quest has
};
