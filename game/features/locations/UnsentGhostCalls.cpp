/*
 * Registers a function that hands one new object of each of three ghost requests to its callback.
 */
#include "game/features/locations/ExpeditionRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls ghosts([](const UnsentCalls::Send& send) {
  send(new GhostShootRequest("def", 1, {}, 1));
  send(new GhostRespawnRequest({}, 1, "def", Clock::Now()));
  send(new GhostWasSeenRequest([] { return std::vector{1}; }, "def"));
});
