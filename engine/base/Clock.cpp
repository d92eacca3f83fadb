#include "engine/base/Clock.h"

#include <atomic>

namespace {

// The practice server reads this clock from its own thread.
constexpr int64_t unheld = INT64_MIN;
std::atomic<int64_t> held = unheld;

}  // namespace

Moment Clock::Now() {
  int64_t now = held;
  return now == unheld ? std::chrono::time_point_cast<Duration>(std::chrono::system_clock::now()) : Moment(Duration(now));
}

void Clock::Hold(Moment now) { held = now.time_since_epoch().count(); }
void Clock::Move(Duration time) { Hold(Now() + time); }
void Clock::Release() { held = unheld; }
