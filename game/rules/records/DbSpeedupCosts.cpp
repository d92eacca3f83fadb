/*
 * Prices the time left band by band: 90 s, with bands to 60 at 30 each and then endless at 60,
 * costs 2 + 1 = 3.
 */
#include "game/rules/records/DbSpeedupCosts.h"

#include <cmath>
#include <limits>

int DbSpeedupCosts::DbTimeTable::CostOf(Duration timeLeft) const {
  // Time already past counts as zero and costs nothing.
  double left = std::max(0., std::chrono::duration<double>(timeLeft).count());
  double from = 0;
  int cost = 0;
  for (auto& band : times) {
    double to = band.to < 1 ? std::numeric_limits<double>::infinity() : double(band.to);
    cost += int(std::ceil((std::min(to, left) - from) / double(band.flushTimer)));
    if (to > left) break;
    from = to;
  }
  return cost;
}
