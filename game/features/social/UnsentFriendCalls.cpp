/*
 * Gives UnsentCalls a callback that passes one new GetUserHashRequest to send.
 */
#include "game/features/social/FriendRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls friends([](const UnsentCalls::Send& send) { send(new GetUserHashRequest({})); });
