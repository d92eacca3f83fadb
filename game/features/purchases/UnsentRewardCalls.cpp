#include "game/features/purchases/RewardRequests.h"
#include "game/net/UnsentCalls.h"

// Gives a static UnsentCalls a lambda that makes two daily bonus calls through NetworkController
// and passes chest and wheel requests to send.
static const UnsentCalls rewards([](const UnsentCalls::Send& send) {
  NetworkController::Instance()->Request().GetDailyBonusChoose(true, {});
  NetworkController::Instance()->Request().GetDailyBonusChoose({});
  send(new BuyChestRequest(1, {}));
  send(new GetWheelRequest({}));
  send(new SpinWheelRequest({}, "item"));
});
