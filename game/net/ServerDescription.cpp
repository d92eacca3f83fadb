/*
 * Builds the address of the game server from the settings, with the developers' choices and the
 * short version as its query.
 */
#include "game/net/ServerDescription.h"

#include "engine/web/Url.h"
#include "game/base/BuildConfig.h"

namespace {

// 1.2.3 of 1.2.3.4
std::string ShortVersion(const std::string& version) {
  size_t end = 0;
  // From the second round on the search starts behind the dot just found. "1.2" runs out of dots,
  // end becomes npos, and the whole text is kept.
  for (int parts = 0; parts < 3 && end != version.npos; ++parts) end = version.find('.', end + (parts > 0));
  return version.substr(0, end);
}

}  // namespace

std::string ServerDescription::GameUri() const {
  std::string query;
  auto add = [&query](const char* key, const std::string& value) {
    query += (query.empty() ? "?" : "&") + std::string(key) + "=" + Url::Escape(value);
  };
  if (CurrentDevelopmentServer) add("server", std::to_string(*CurrentDevelopmentServer));
  // A snapshot takes precedence over a data file; the two are not sent together.
  if (CurrentDevelopmentSnapshot) add("snapshot", *CurrentDevelopmentSnapshot);
  else if (CurrentDevelopmentDataFile) add("data-files", std::to_string(*CurrentDevelopmentDataFile));
  add("version", ShortVersion(BuildConfig::Version));
  return HostUrl + GameEntryName + query;
}
