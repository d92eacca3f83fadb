/*
 * Reports spent gems to the server; it takes no money itself. Each method describes a purchase as
 * a Spend, and the player's level is added on sending. Purchases that can serve several needs send
 * one request for each need, the others send a single one. Kinds of quest that have no matching
 * type of spend are reported as an error and not sent.
 */
#include "game/city/entities/SpendAnalytics.h"

#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

namespace {

void Send(const QuestCashSpendRequest::Spend& spend) {
  auto request = std::make_unique<QuestCashSpendRequest>(spend, Player::Level().Value());
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
}

// A price may mix currencies and only the gems count: 5 gems and 100 of something else give 5.
int CashIn(const std::vector<Resource>& price) {
  int cash = 0;
  for (auto& resource : price)
    if (resource.type == AwardType::cash) cash += resource.count;
  return cash;
}

// One purchase may serve several: each of them is named, and only the first counts.
template <class Describe>
void Track(const std::vector<NeededItem>& needs, Describe describe) {
  bool isDuplicate = false;
  // The exchange yields false once and true from then on. Three needs met for 30 gems send 30
  // three times, with the last two marked as duplicates, so the sum without duplicates stays 30.
  // No needs, no request.
  for (auto& need : needs) Send(describe(need, std::exchange(isDuplicate, true)));
}

void TrackEntity(QuestCashSpendType type, const Entity& entity, int cash, bool currentProductionOnly) {
  auto needs = ConsumersManager::Current()->NeedsFulfilledBy(entity, currentProductionOnly);
  for (auto& [entityId, productionId, questType, questId, exerciseIndex, promotionId] : needs.productions) {
    // Needed productions join the list as needs without an item, so that one run over both marks a
    // single first request.
    needs.items.push_back({{}, questType, questId, exerciseIndex, promotionId, entityId});
  }
  // The entity reported is the kind that was bought or sped up, in place of the one named by the
  // need.
  Track(needs.items,
        [&](auto& need, bool isDuplicate) { return QuestCashSpendRequest::ForEntity(type, cash, entity.Data->id, need, isDuplicate); });
}

}  // namespace

void SpendAnalytics::TrackBuyItem(int cash, const std::vector<NeededItem>& needs) {
  Track(needs, [cash](auto& need, bool isDuplicate) { return QuestCashSpendRequest::ForItem(cash, need, isDuplicate); });
}

void SpendAnalytics::TrackBuyBuilding(const Entity& entity, const std::vector<Resource>& price) {
  int cash = CashIn(price);
  // A building bought without gems is not reported.
  if (cash > 0) TrackEntity(QuestCashSpendType::buyBuilding, entity, cash, false);
}

void SpendAnalytics::TrackBuyProductionSlot(const BuildingEntity& workshop, const std::vector<Resource>& price) {
  // No needs are looked up here: the slot is tied to the promotion of the workshop itself, or to 0
  // if it has none.
  Send({.type = QuestCashSpendType::buyProductionSlot,
        .cash = CashIn(price),
        .promotionId = workshop.PromotionId.value_or(0),
        .entityId = workshop.Data->id});
}

void SpendAnalytics::TrackBuyProductionSpeedUp(const Entity& entity, int cash) {
  // Only the running production is asked for, as that is what the speed-up ends.
  TrackEntity(QuestCashSpendType::buildingSpeedUp, entity, cash, true);
}

void SpendAnalytics::TrackBuyQuestSpeedUp(int cash, CashSpendType kind, int promotionId) {
  using enum CashSpendType;
  // These three kinds share the type of random quests, while RandomBingo has its own.
  bool isOfSlots = kind == RandomPromotion || kind == Orderboard || kind == SeaOrderBoard;
  if (kind != RandomBingo && !isOfSlots) return Report::Error(fmt::format("Unsupported quest type: {}", int(kind)));
  auto type = isOfSlots ? QuestCashSpendType::randomQuestCooldownSpeedUp : QuestCashSpendType::bingoQuestCooldownSpeedUp;
  Send({.type = type, .cash = cash, .questType = kind, .promotionId = promotionId});
}

void SpendAnalytics::TrackBuySeaOrderMissingItems(int cash) {
  Send({.type = QuestCashSpendType::buyMissingItems, .cash = cash, .questType = CashSpendType::SeaOrderBoard});
}

void SpendAnalytics::TrackBuyExercise(QuestCashSpendRequest::Spend spend) {
  // A spend without a quest type is treated as a regular one. The type that the caller set is
  // overwritten in each case that is sent.
  switch (spend.questType.value_or(CashSpendType::NotSpecified)) {
    case CashSpendType::NotSpecified:
    case CashSpendType::Regular: spend.type = QuestCashSpendType::buyExercise; break;
    case CashSpendType::RandomBingo: spend.type = QuestCashSpendType::bingoQuestBuyExercise; break;
    case CashSpendType::RandomPromotion: spend.type = QuestCashSpendType::randomQuestBuyExercise; break;
    default: return Report::Error(fmt::format("Unsupported quest type: {}", int(*spend.questType)));
  }
  Send(spend);
}

// What comes from the order board is otherwise earned there.
void SpendAnalytics::TrackBuyCraftIngredient(const Resource& ingredient, int workshopId) {
  auto* item = ingredient.IsItem() ? DataBaseController::Instance().GetItemData(*ingredient.id) : nullptr;
  // Something that isn't an item has no id to look up and ends here too, as does an item from
  // another source.
  if (!item || item->source != ItemSource::SeaOrderBoard) return;
  Send({.cash = CurrencyManager::GetCashPrice(ingredient.Kind(), ingredient.count),
        .questType = CashSpendType::SeaOrderBoard,
        .itemId = item->id,
        .entityId = workshopId});
}

void SpendAnalytics::TrackBuySeaJourneysItemToDemolishObstacle(int itemId, int cash) {
  // The type stays buyItem, the default.
  Send({.cash = cash, .questType = CashSpendType::SeaOrderBoard, .itemId = itemId});
}
