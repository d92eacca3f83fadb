/*
 * Turns configuration text into a Moment by reading the day, then an optional clock, then an
 * optional zone, each step starting where the last one stopped.
 */
#include "game/rules/ConfigDate.h"

#include <ctime>
#include <stdexcept>
#include <string>

namespace {

Moment FromLocalTime(std::tm time) {
  time.tm_isdst = -1;  // the zone's own rules say
  return std::chrono::time_point_cast<Duration>(std::chrono::system_clock::from_time_t(std::mktime(&time)));
}

Moment FromUtc(std::tm time) { return std::chrono::time_point_cast<Duration>(std::chrono::system_clock::from_time_t(timegm(&time))); }

}  // namespace

std::optional<Moment> ParseConfigDate(std::string_view text) {
  if (text.empty()) return {};
  std::string date(text);
  auto refuse = [&] { return std::invalid_argument("not a date: \"" + date + "\""); };

  std::tm time{};
  const char* rest = strptime(date.c_str(), "%Y-%m-%d", &time);
  if (!rest) throw refuse();
  if (*rest == ' ' || *rest == 'T') {
    const char* clock = strptime(rest + 1, "%H:%M:%S", &time);
    // Seconds may be left out, as in "2024-12-31 18:00".
    rest = clock ? clock : strptime(rest + 1, "%H:%M", &time);
    if (!rest) throw refuse();
  }
  if (!*rest) return FromLocalTime(time);

  std::tm zone{};  // %z leaves the time as it is and tells the offset
  const char* end = strptime(rest, "%z", &zone);
  if (!end || *end) throw refuse();
  // For "18:00:00+02:00" the offset is 7200 seconds, so 18:00 read as UTC becomes 16:00 UTC.
  return FromUtc(time) - std::chrono::seconds(zone.tm_gmtoff);
}
