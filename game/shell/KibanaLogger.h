#pragma once
#include <string>

#include "engine/scene/SceneObject.h"
#include "game/shell/LogType.h"

// Sends records of errors and warnings to the game server.
class KibanaLogger : public Component {
 public:
  // Each text with its stack once while the main scene lives.
  static void Log(const std::string& message, const std::string& stackTrace, LogLevel level);
  static void Log(const std::string& message, LogLevel level);
};
