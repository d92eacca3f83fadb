/*
 * Registers at static initialization a function that passes one new request of each of three types
 * to its callback.
 */
#include "game/city/entities/BuildingRequests.h"
#include "game/features/locations/ExpeditionRequests.h"
#include "game/net/StatisticsRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls expeditions([](const UnsentCalls::Send& send) {
  send(new ExpeditionGetFreeEnergy({}));
  send(new DamageEntityRequest(1, {}, "def", 1, {}));
  send(new TrackZoneUnlockedRequest("def", 1));
});
