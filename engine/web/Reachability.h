#pragma once
#include <optional>

// Whether the device is connected to any network at all.
class Reachability {
 public:
  static bool IsOnline();
  static void Pretend(std::optional<bool> isOnline) { pretended = isOnline; }  // for tests and scripts

 private:
  static inline std::optional<bool> pretended;
};
