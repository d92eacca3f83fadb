#pragma once
#include "game/city/entities/SpeedUp.h"

// What the parties of a club cost. The server hears of them as soon as they are paid for. What isn't wanted any more when the player has
// answered a question costs nothing.
struct ClubPayments {
  using IsWanted = std::function<bool()>;

  static void TryToBuyStartEvent(int eventId, Callback<PayResult> callback = {}, Callback<> onStarted = {});  // on the server
  static void TryToBuySpeedUpEvent(int sceneId, int eventId, PriceOfTime price, Callback<PayResult> callback = {});
  static void TryToBuyEventBot(int eventId, int cash, Callback<PayResult> callback = {},
                               IsWanted isWanted = {});  // a guest who needn't be a friend
};
