/*
 * Gives UnsentCalls a callback that passes one new AcceptPrivacyRequest to send.
 */
#include "game/net/UnsentCalls.h"
#include "game/profile/ProfileRequests.h"

static const UnsentCalls accounts([](const UnsentCalls::Send& send) { send(new AcceptPrivacyRequest()); });
