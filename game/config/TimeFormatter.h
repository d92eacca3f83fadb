#pragma once
#include <string>

#include "engine/base/Clock.h"
#include "engine/base/Describe.h"

enum class StaticTimeFormat { SHORT, NORMAL };  // "2h 15m" or "2 hours 15 minutes"
enum class RunningTimeFormat { MMSS, HHMMSS };  // the first shows hours only when there are any

constexpr auto NamesOf(StaticTimeFormat) {
  return Names<StaticTimeFormat>({{"SHORT", StaticTimeFormat::SHORT}, {"NORMAL", StaticTimeFormat::NORMAL}});
}
constexpr auto NamesOf(RunningTimeFormat) {
  return Names<RunningTimeFormat>({{"MMSS", RunningTimeFormat::MMSS}, {"HHMMSS", RunningTimeFormat::HHMMSS}});
}

// Writes spans of time for the player. With a text key, the span becomes the parameter "time" of that text.
struct TimeFormatter {
  // The two largest units. The smaller one is rounded up, minutes and seconds are exact.
  static std::string StaticTimeToString(Duration time, StaticTimeFormat format);
  static std::string StaticTimeToString(Duration time, const std::string& locKey, StaticTimeFormat format);

  // "1:02:05" or "01:05"; spans of a day and more in the static form.
  static std::string RunningTimeToString(Duration time, RunningTimeFormat runningFormat, StaticTimeFormat staticFormat);
  static std::string RunningTimeToString(Duration time, const std::string& locKey, RunningTimeFormat runningFormat,
                                         StaticTimeFormat staticFormat);
};
