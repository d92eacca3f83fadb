#pragma once
#include <cstdint>

#include "engine/base/Clock.h"

// Stands between the clocks of the device and of the server, which states every time in whole seconds. A deadline of the server
// comes at the right moment even where the device's clock is wrong.
class TimeManager {
 public:
  TimeManager(Moment clientTime, int64_t serverTimestamp, bool report);

  int64_t ServerTimestamp() const { return serverTimestamp; }
  Duration ServerDiff() const { return serverDiffTime; }  // above zero when the device is ahead

  Moment ServerNowUtc() const { return Clock::Now() - serverDiffTime; }
  Moment ServerTimestampToClientTime(int64_t timestamp) const { return TimestampToDateTime(timestamp) + serverDiffTime; }
  int64_t ClientTimeToServerTimestampSec(Moment clientTime) const { return DateTimeToTimestamp(clientTime - serverDiffTime); }

  static bool AreEqual(Moment a, Moment b) { return DateTimeToTimestamp(a) == DateTimeToTimestamp(b); }  // to the second
  static int64_t DateTimeToTimestamp(Moment time);
  static Moment TimestampToDateTime(int64_t timestamp);

 private:
  int64_t serverTimestamp;
  Duration serverDiffTime;
};
