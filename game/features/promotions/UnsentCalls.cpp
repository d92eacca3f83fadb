/*
 * Registers a callback that sends one leaderboard request, for promotion 1.
 */
#include "game/features/promotions/SlotQuestRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls slots([](const UnsentCalls::Send& send) {
  send(new PromotionRequests::DistributeToLeaderboardRequest(1));
});
