#include "game/city/entities/SpendAnalytics.h"

#include "game/city/entities/Entity.h"
#include "game/city/entities/QuestCashSpendRequest.h"
#include "game/net/NetworkController.h"
#include "game/profile/Level.h"
#include "game/profile/ProfileController.h"

namespace {

// One purchase may serve several: each of them is named, and only the first counts.
template <class Describe>
void Track(const std::vector<NeededItem>& needs, Describe describe) {
  int level = ProfileController::Instance()->level->Value();
  bool isDuplicate = false;
  for (auto& need : needs) {
    auto request = std::make_unique<QuestCashSpendRequest>(describe(need, std::exchange(isDuplicate, true)), level);
    NetworkController::Instance()->SendRequest(std::move(request), true, false);
  }
}

void TrackEntity(QuestCashSpendType type, const Entity& entity, int cash, bool currentProductionOnly) {
  auto needs = ConsumersManager::Current()->NeedsFulfilledBy(entity, currentProductionOnly);
  for (auto& [entityId, productionId, questType, questId, exerciseIndex, promotionId] : needs.productions) {
    needs.items.push_back({{}, questType, questId, exerciseIndex, promotionId, entityId});
  }
  Track(needs.items, [&](auto& need, bool isDuplicate) { return QuestCashSpendRequest::ForEntity(type, cash, entity.Data->id, need, isDuplicate); });
}

}  // namespace

void SpendAnalytics::TrackBuyItem(int cash, const std::vector<NeededItem>& needs) {
  Track(needs, [cash](auto& need, bool isDuplicate) { return QuestCashSpendRequest::ForItem(cash, need, isDuplicate); });
}

void SpendAnalytics::TrackBuyBuilding(const Entity& entity, const std::vector<Resource>& price) {
  int cash = 0;
  for (auto& resource : price) if (resource.type == AwardType::cash) cash += resource.count;
  if (cash > 0) TrackEntity(QuestCashSpendType::buyBuilding, entity, cash, false);
}

void SpendAnalytics::TrackBuyProductionSpeedUp(const Entity& entity, int cash) {
  TrackEntity(QuestCashSpendType::buildingSpeedUp, entity, cash, true);
}
