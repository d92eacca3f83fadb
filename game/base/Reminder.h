#pragma once
#include "engine/base/Clock.h"
#include "game/base/Steps.h"

// What the device could tell the player when he has been away for `delay`. The rows are in one table, first things first, in
// game/features/notifications/BrimsteadPushProvider.cpp; a feature fills its own:
//
//   static const StepOf<Reminder> bingo("NewBingoCardReadyLocalNotification", [](Reminder& reminder) {
//     if (nextCard->TimeLeft() < reminder.delay) reminder.text = Localization::Loc("#MOBILE_NOTIF_BINGO");
//   });
struct Reminder : Living {
  const Duration delay;
  std::string text;  // none: there is nothing to tell by then

  explicit Reminder(Duration delay) : delay(delay) {}
};
