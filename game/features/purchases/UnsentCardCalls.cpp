#include "game/features/purchases/RewardRequests.h"
#include "game/net/UnsentCalls.h"

// Gives a static UnsentCalls a lambda that passes three scratch card requests to send.
static const UnsentCalls cards([](const UnsentCalls::Send& send) {
  send(new BuyScratchCardRequest(1, {}));
  send(new ScratchSlotRequest(1, 0));
  send(new GetCardAwardsRequest(1));
});
