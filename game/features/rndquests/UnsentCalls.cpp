/*
 * Keeps a static UnsentCalls whose lambda builds five sea journey requests with fixed arguments
 * and hands each to send.
 */
#include "game/features/rndquests/SeaJourneysRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls seaOrders([](const UnsentCalls::Send& send) {
  send(new SeaJourneysGetStateRequest());
  send(new SeaJourneysGiveQuestRequest(1, 1, false));
  send(new SeaJourneysCompleteQuestRequest(1));
  send(new SeaJourneysRemoveQuestRequest(1));
  send(new SeaJourneysSkipQuestCooldownRequest(1));
});
