/*
 * Turns spans into text for the player. Parts cuts a span into days, hours, minutes and seconds;
 * the static form rounds these up and writes the units that aren't zero, while the running form
 * prints digits and hands spans of a day or more to the static one. The overloads with a text key
 * put the result into that text.
 */
#include "game/config/TimeFormatter.h"

#include "game/config/Localization.h"

namespace {

struct Parts {
  int64_t days, hours, minutes, seconds;

  // Spans of tables come as floats: five hours may lack some microseconds.
  explicit Parts(Duration time) {
    // The 10 ms are added before rounding down, so 17999.995 seconds count as five full hours.
    int64_t all = std::chrono::floor<std::chrono::seconds>(time + std::chrono::milliseconds(10)).count();
    days = all / 86400;
    hours = all / 3600 % 24;
    minutes = all / 60 % 60;
    seconds = all % 60;
  }
};

// What is too small to show counts as one more of the next unit.
Parts RoundUp(Parts time) {
  // Settled before the carries below: 59 min 30 s keeps its seconds, while 2 h 14 min 5 s becomes
  // 2 h 15 min.
  bool isLong = time.days != 0 || time.hours != 0;
  if (isLong && time.seconds >= 1) {
    time.seconds = 0;
    ++time.minutes;
  }
  // Going from small to large lets a carry run through: 23:59:01 becomes 60 minutes, then 24
  // hours, then one day.
  if (time.minutes >= 60 || (time.days != 0 && time.minutes >= 1)) {
    time.minutes = 0;
    ++time.hours;
  }
  if (time.hours > 23) {
    time.hours = 0;
    ++time.days;
  }
  return time;
}

std::string Within(const std::string& locKey, const std::string& time) {
  Json::Object param;
  param["time"] = time;
  return Localization::LocEx(locKey, param);
}

}  // namespace

std::string TimeFormatter::StaticTimeToString(Duration span, StaticTimeFormat format) {
  Parts time = RoundUp(Parts(span));
  std::string text;
  auto add = [&](int64_t count, const char* unit) {
    std::string key = format == StaticTimeFormat::SHORT ? "#SHORT_TIMER_" : "#";
    text += (text.empty() ? "" : " ") + Localization::LocEx(key + unit, count);
  };
  if (time.days > 0) add(time.days, "DAYS");
  if (time.hours > 0) add(time.hours, "HOURS");
  if (time.minutes > 0) add(time.minutes, "MINUTES");
  // A span of zero still writes its seconds, so the text isn't empty.
  if (time.seconds > 0 || text.empty()) add(time.seconds, "SECONDS");
  return text;
}

std::string TimeFormatter::StaticTimeToString(Duration time, const std::string& locKey, StaticTimeFormat format) {
  return Within(locKey, StaticTimeToString(time, format));
}

std::string TimeFormatter::RunningTimeToString(Duration span, RunningTimeFormat runningFormat, StaticTimeFormat staticFormat) {
  Parts time(span);
  if (time.days != 0) return StaticTimeToString(span, staticFormat);
  if (runningFormat == RunningTimeFormat::HHMMSS || time.hours >= 1) {
    return fmt::format("{}:{:02}:{:02}", time.hours, time.minutes, time.seconds);
  }
  return fmt::format("{:02}:{:02}", time.minutes, time.seconds);
}

std::string TimeFormatter::RunningTimeToString(Duration time, const std::string& locKey, RunningTimeFormat runningFormat,
                                               StaticTimeFormat staticFormat) {
  return Within(locKey, RunningTimeToString(time, runningFormat, staticFormat));
}
