#include "game/base/TimeManager.h"

#include <algorithm>

#include "game/base/Report.h"

namespace {

// Far beyond any date of the game, so that sums of moments stay defined whatever the server says.
constexpr int64_t farthestSecond = int64_t(1) << 42;

std::string InSeconds(Moment time) { return fmt::format("{} s", TimeManager::DateTimeToTimestamp(time)); }

}  // namespace

TimeManager::TimeManager(Moment clientTime, int64_t serverTimestamp, bool report)
    : serverTimestamp(serverTimestamp),
      serverDiffTime(TimestampToDateTime(DateTimeToTimestamp(clientTime)) - TimestampToDateTime(serverTimestamp)) {
  std::string text =
      fmt::format("TimeManager: ctor: \nServerTimestamp = {}\nNow = {}\nServerDiff = {} s\nServerNowUtc = {}", serverTimestamp,
                  InSeconds(clientTime), serverDiffTime.count() / 1000000, InSeconds(clientTime - serverDiffTime));
  // Moments are instants, so only a time that no calendar holds gets lost on the way there and back.
  Moment now = ServerTimestampToClientTime(serverTimestamp);
  if (ClientTimeToServerTimestampSec(now) != serverTimestamp) {
    Report::Error(text + "\nError: CheckDoubleConvertReturnNow = " + InSeconds(now), 1);
  } else if (report) {
    Report::Log(text);
  }
}

int64_t TimeManager::DateTimeToTimestamp(Moment time) { return std::chrono::floor<std::chrono::seconds>(time).time_since_epoch().count(); }

Moment TimeManager::TimestampToDateTime(int64_t timestamp) {
  return Moment(std::chrono::seconds(std::clamp(timestamp, -farthestSecond, farthestSecond)));
}
