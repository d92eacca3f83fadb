#pragma once

// What developers see over the game: version, speed and memory, whether pushes come, the first exception, the console and the switches.
struct DebugHud {
  static void Init();    // with the first start of the game
  static void Toggle();  // F1
  static void Wake();    // something is to be shown; until then the tools cost nothing
};
