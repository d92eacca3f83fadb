#pragma once
#include <vector>

#include "game/base/Reminder.h"

// What there is to remind the player of.
struct BrimsteadPushProvider {
  struct ComeBack {
    std::chrono::days delay;
    const char* key;
  };
  static const std::vector<ComeBack>& GetPushes();                    // whatever happens in the city
  static const std::vector<Step<Reminder>>& GetPushesForTimetable();  // those before go first
};
