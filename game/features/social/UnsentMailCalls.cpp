/*
 * Gives UnsentCalls a callback that runs through the mail, gift, wake-up and code calls with fixed
 * arguments. The first three go through FriendCalls and the network controller, the rest are built
 * here and handed to send.
 */
#include "game/features/social/FriendCalls.h"
#include "game/features/social/FriendRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls mail([](const UnsentCalls::Send& send) {
  FriendCalls::GetRequests();
  FriendCalls::GetWakeUpState({});
  NetworkController::Instance()->Request().FinishEvent(1, {});
  send(new SendRequestRequest({1}, 1, true));
  // The factory returns an owning pointer, so release() hands the request over as a raw one, like
  // the plain new below.
  send(ResolveRequestRequest::AcceptRequest(1).release());
  send(ResolveRequestRequest::ReceiveGift(1, {}).release());
  send(ResolveRequestRequest::Expire(1).release());
  send(new WakeUpRequestRequest(1));
  send(new WakeUpRequest({}));
  send(new GetWakeUpAwardRequest(1, {}));
  send(new GetEncouragementsRequest({}));
  send(new ResolveEncouragementsRequest(1, {}));
  send(new UseCodeRequest("code", true, {}));
});
