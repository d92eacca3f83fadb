#pragma once
#include <string>

// The device that the game runs on.
struct Device {
  // All that tells the server who plays. Made at random once, kept for its owner alone, and in no log but for its beginning.
  static const std::string& Id();
  static void KeepId();  // once more, if somebody has tidied it away: the city is written again as well
  static std::string ShortId();

  static std::string Model();
  static std::string Language();  // of the system, such as "en" or "pt_BR"; empty if it tells none
  static int MemoryMegabytes();
  static void KeepScreenOn(bool on);
};

// What only the game's native plugin can tell on a phone.
class SystemInfo {
 public:
  virtual ~SystemInfo() = default;
  virtual bool IsGooglePlayServicesAvailable() = 0;
  virtual int GetApiLevel() = 0;

  static SystemInfo& Instance();
};
