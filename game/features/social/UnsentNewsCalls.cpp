/*
 * Gives UnsentCalls a callback that passes three group and leaderboard requests to send.
 */
#include "game/features/social/NewsRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls news([](const UnsentCalls::Send& send) {
  send(new GetGroupInfoRequest(1, {}));
  send(new GetGroupScoresRequest(1, {}));
  send(new GetLeaderboardAwardRequest(1, {}));
});
