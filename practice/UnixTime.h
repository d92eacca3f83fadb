#pragma once
#include "engine/base/Clock.h"

namespace practice {

constexpr int64_t day = 24 * 3600, week = 7 * day;  // seconds

// The server's time is the device's, in whole seconds.
inline int64_t UnixTime() { return std::chrono::floor<std::chrono::seconds>(Clock::Now()).time_since_epoch().count(); }

}  // namespace practice
