#pragma once
#include <deque>
#include <optional>
#include <set>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/shell/BuildConfig.h"
#include "game/shell/LogType.h"
#include "game/shell/Singleton.h"

// The game's way to the log. Errors are always written, the lines of development only in debug builds; wrap those into DEBUG_ONLY,
// and a release build doesn't even make their texts:
//
//   Logger::LogError(LogType::Map, fmt::format("no cell {}", cell));
//   DEBUG_ONLY(Logger::Log(LogType::Map, fmt::format("{} cells", cells.size())));
//
// The object in the start scene keeps the lines for the developer console and for log files.
class Logger : public SingletonBehaviour<Logger> {
 public:
  static void LogError(const std::string& message);
  static void LogError(LogType type, const std::string& message);
  static void LogError(const std::exception_ptr& exception, const std::string& message = "");
  static void LogCritical(const std::exception_ptr& exception, const std::string& message = "");
  static void ErrorIf(bool condition, const std::string& message);
  static void Log(const std::string& message, LogLevel level);  // only errors are written

  static void Verbose(const std::string& message);
  static void Log(const std::string& message);
  static void Log(LogType type, const std::string& message);
  static void LogWarning(const std::string& message);
  static void LogWarning(LogType type, const std::string& message);
  static void Assert(bool condition, const std::string& message);

  static inline bool IsVerbose = false;
  static inline bool AssertThrows = false;
  static bool IsLoggingToDevice() { return isLoggingToDevice; }  // the line comes from the game, not from the engine or a library

 private:
  static void Write(LogKind kind, const std::string& message);
  static inline bool isLoggingToDevice = false;
};
