#pragma once
#include <string>

// Asks at the start of the game who plays, and on which day.
struct PanelAccountChooser {
  static void Open(void (*startGame)(const std::string& platformId));
  static void Show();  // in each frame
};
