#pragma once
#include <string>

// Tells the server what the player looks at and touches.
struct Analytics {
  static void TrackWindow(const std::string& trackName, bool isOpened);
  static void TrackClickButton(const std::string& windowName, const std::string& buttonName);
};
