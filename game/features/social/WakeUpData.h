#pragma once
#include <set>

#include "engine/base/Json.h"
#include "game/profile/OfPlayer.h"

// Friends who have been away for long, and whom the player has called back.
class WakeUpData : public OfPlayer<WakeUpData> {
 public:
  void WakeUp(int playerId);
  bool IsWakeUpRequested(int playerId) const { return playersRequestedWakeUp.contains(playerId); }

 private:
  std::set<int> playersRequestedWakeUp;
};
