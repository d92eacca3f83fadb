#pragma once
#include <string>
#include <string_view>

struct DeviceUtils {
  // The player's platform id: all that tells the server who plays. Made at random once and kept privately on the device.
  static const std::string& UDID();
  // Logs and records only name the last four characters: whoever knows an id can play as that player.
  static std::string EndOf(const std::string& id) { return id.substr(id.size() - std::min<size_t>(id.size(), 4)); }
  static constexpr bool IsIphoneX = false;
};

struct SystemInfoWrapper {
  static std::string APP_ID();  // the application's name in the store
};

// Dotted version texts: 1.10 is greater than 1.9, and 1.2.0 is greater than 1.2.
struct VersionHelper {
  static bool IsGreater(std::string_view version, std::string_view than);
  static int Compare(std::string_view x, std::string_view y);
};
