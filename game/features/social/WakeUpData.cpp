#include "game/features/social/WakeUpData.h"

#include "game/features/social/FriendRequests.h"
#include "game/net/Call.h"
#include "game/profile/ProfileLoad.h"

void WakeUpData::WakeUp(int playerId) {
  playersRequestedWakeUp.insert(playerId);
  Send<WakeUpRequestRequest>(playerId);
}

static const StepOf<ProfileLoad> load("wake-up data", [](ProfileLoad& load) { load.Make<WakeUpData>(); });
