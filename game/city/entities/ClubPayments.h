#pragma once
#include "engine/base/Callback.h"
#include "game/profile/PayData.h"

// What the parties of a club cost. The server hears of them as soon as they are paid for.
struct ClubPayments {
  static void TryToBuyStartEvent(int eventId, Callback<PayResult> callback = {});
  static void TryToBuySpeedUpEvent(int sceneId, int eventId, int cashCount, Callback<PayResult> callback = {});
  static void TryToBuyEventBot(int eventId, int cash, Callback<PayResult> callback = {});  // a guest who needn't be a friend
};
