#pragma once
#include <fmt/chrono.h>

#include "engine/base/Clock.h"

// A moment as the player's own calendar and clock show it.
//
//   LocalTime time(Clock::Now());
//   fmt::format("{:%H:%M:%S}.{:03}", time.date, time.millis);
struct LocalTime {
  std::tm date;  // and the time of the day
  int millis;

  explicit LocalTime(Moment moment) {
    auto second = std::chrono::floor<std::chrono::seconds>(moment);
    time_t unixTime = second.time_since_epoch().count();
    tzset();  // a journey may have changed the zone
    localtime_r(&unixTime, &date);
    millis = int(std::chrono::floor<std::chrono::milliseconds>(moment - second).count());
  }
};
