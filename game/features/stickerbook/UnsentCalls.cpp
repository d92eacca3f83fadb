/*
 * Registers a function that builds one of each stickerbook request, with id 1 and empty callbacks,
 * for send.
 */
#include "game/features/stickerbook/StickerbookRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls stickerbook([](const UnsentCalls::Send& send) {
  send(new UnlockStickerbookRequest());
  send(new LearnStickerRequest({1}));
  send(new SeeStickerRequest({1}));
  send(new PasteStickerRequest(1, {}));
  send(new FinishStageRequest(1, {}));
  send(new FinishCollectionRequest(1, {}));
});
