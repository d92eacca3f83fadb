#pragma once
#include <string>

#include "engine/base/Clock.h"

// What the device shows by itself while the game is closed or in the background.
class LocalNotifications {
 public:
  virtual ~LocalNotifications() = default;
  virtual void Schedule(const std::string& text, Moment at) = 0;
  virtual void CancelAll() = 0;

  static LocalNotifications& Instance();
};
