#pragma once
#include "engine/base/Clock.h"

// Spreads a long loop over several frames: it asks for a break when enough time has passed, but not before a number of rounds.
class IterationInterrupter {
 public:
  IterationInterrupter(Duration skipTime, int skipIterCount) : skipTime(skipTime), skipIterCount(skipIterCount) { Reset(); }

  void Reset() {
    lastBreak = Clock::Real();
    roundsLeft = skipIterCount;
  }

  // After each round. The last one always asks for a break.
  bool Skip(int count, int index) {
    if (index + 1 == count) return Reset(), true;
    if (--roundsLeft >= 0 || Clock::Real() - lastBreak < skipTime) return false;
    Reset();
    return true;
  }

 private:
  Duration skipTime;
  int skipIterCount;
  std::chrono::steady_clock::time_point lastBreak;
  int roundsLeft = 0;
};
