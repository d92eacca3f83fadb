#include "game/net/SessionTime.h"

void SessionTime::OnGoodAnswer(NetworkController&) {}
