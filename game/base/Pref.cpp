/*
 * Converts truth values and moments to and from text, and throws DataError on text that doesn't
 * fit in full.
 */
#include "game/base/Pref.h"

#include <strings.h>

#include <sstream>

bool PrefConverter<bool>::StringToValue(const std::string& text) {
  if (strcasecmp(text.c_str(), "true") == 0) return true;
  if (strcasecmp(text.c_str(), "false") == 0) return false;
  throw DataError("", "\"" + text + "\" is neither True nor False");
}

std::string PrefConverter<Moment>::ValueToString(Moment value) {
  std::tm date{};
  // Fractions of a second are lost here, so a moment read back can be slightly earlier than the
  // one written.
  time_t seconds = std::chrono::floor<std::chrono::seconds>(value).time_since_epoch().count();
  gmtime_r(&seconds, &date);
  char text[32];
  return std::string(text, strftime(text, sizeof text, "%Y-%m-%dT%H:%M:%SZ", &date));
}

Moment PrefConverter<Moment>::StringToValue(const std::string& text) {
  std::tm date{};
  const char* end = strptime(text.c_str(), "%Y-%m-%dT%H:%M:%SZ", &date);
  // A null end means no match; a character left at the end means trailing text, which is refused
  // too.
  if (!end || *end) throw DataError("", "\"" + text + "\" is no date and time");
  return Moment(std::chrono::seconds(timegm(&date)));
}
