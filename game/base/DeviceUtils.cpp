/*
 * Answers who the device and the application are, and orders version texts. A comparison cuts both
 * versions at their dots and lets the first differing part decide.
 */
#include "game/base/DeviceUtils.h"

#include <charconv>
#include <vector>

#include "engine/files/Settings.h"
#include "platform/Device.h"

namespace {

std::vector<std::string_view> Parts(std::string_view version) {
  std::vector<std::string_view> parts;
  for (size_t dot; (dot = version.find('.')) != version.npos; version.remove_prefix(dot + 1)) {
    parts.push_back(version.substr(0, dot));
  }
  // What follows the last dot is a part too, so there is at least one, even for an empty text.
  parts.push_back(version);
  return parts;
}

bool ReadNumber(std::string_view text, int& number) {
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // The whole part has to be a number: "12b" stops early and is refused, as is a number too large
  // for int.
  return error == std::errc() && end == text.data() + text.size();
}

}  // namespace

const std::string& DeviceUtils::UDID() { return Device::Id(); }

std::string SystemInfoWrapper::APP_ID() { return Settings::Get("applicationId", "com.brimstead.game"); }

bool VersionHelper::IsGreater(std::string_view version, std::string_view than) { return Compare(version, than) > 0; }

int VersionHelper::Compare(std::string_view x, std::string_view y) {
  auto left = Parts(x), right = Parts(y);
  for (size_t i = 0; i < std::min(left.size(), right.size()); ++i) {
    int a = 0, b = 0;
    bool areNumbers = ReadNumber(left[i], a) && ReadNumber(right[i], b);
    // Unless both parts are numbers, they compare as text.
    int order = areNumbers ? (a > b) - (a < b) : left[i].compare(right[i]);
    if (order != 0) return order > 0 ? 1 : -1;
  }
  return (left.size() > right.size()) - (left.size() < right.size());
}
