#include "game/features/promotions/SlotQuestRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls slots([](const UnsentCalls::Send& send) {
  send(new PromotionRequests::GiveQuestRequest(1, 1, 1, true, {}));
  send(new PromotionRequests::PromotionCollectExerciseRequest(1, 1, 0, 1, 1));
  send(new PromotionRequests::PromotionSkipExerciseRequest(1, 1, 0, 5, {}));
  send(new PromotionRequests::UnitCostExerciseRequest(1, 1, 0, 2.5f));
  send(new PromotionRequests::PromotionCompleteQuestRequest(1, 1));
  send(new PromotionRequests::PromotionRemoveQuestRequest(1, 1));
  send(new PromotionRequests::PromotionSpeedUpQuestRequest(1, 1));
  send(new PromotionRequests::PlaceEntitiesRequest(1, [] { return std::vector{1}; }));
  send(new PromotionRequests::DistributeToLeaderboardRequest(1));
});
