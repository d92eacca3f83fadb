/*
 * Hands a new app rating request to the given sender.
 */
#include "game/net/StatisticsRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls rating([](const UnsentCalls::Send& send) { send(new RateAppRequest(RateAppRequest::Type::rate)); });
