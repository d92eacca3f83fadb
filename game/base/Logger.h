#pragma once
#include <deque>
#include <optional>
#include <set>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "game/base/BuildConfig.h"
#include "game/base/LogType.h"
#include "game/base/Singleton.h"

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

  // The developer console shows the last lines, without the categories that are switched off. At first all are.
  static constexpr size_t MaxConsoleMessageLen = 1024;
  static constexpr size_t MaxFilteredMessagesLen = 8192;

  bool DisableCommonLogs = false;
  bool DisableWarningLogs = false;
  Event<> OnFilteredMessage;

  bool IsLogEnabled(LogType type) const { return enabledTypes.contains(type); }
  void EnableLog(LogType type, bool enable);
  void InvalidateFilteredMessages();
  const std::string& GetFilteredMessages();

  struct LogFile {
    std::string fileName, text;
  };
  static LogFile PrepareLogFile();
  static std::string LogToFile();   // the path it has written
  static std::string LogToSlack();  // the developers' channel; its answer comes as a line of the log

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("disableCommonLogs", DisableCommonLogs);
    f("disableWarningLogs", DisableWarningLogs);
  }

 private:
  struct Msg {
    Moment time;
    LogKind kind;
    std::optional<std::string> category;  // the text in brackets at the start, be it a LogType or not
    std::string message;
    std::string stacktrace;

    size_t Size() const { return sizeof(Msg) + message.size() + stacktrace.size(); }
    std::string BeautifulString(bool clamp) const;
  };

  static void Write(LogKind kind, const std::string& message);
  static Routine Upload(std::string url, std::string path);
  void ConsoleMessageReceived(const LogLine& line);
  bool AddToFiltered(const Msg& msg);

  static inline bool isLoggingToDevice = false;
  std::set<LogType> enabledTypes;
  std::deque<Msg> msgs;
  size_t msgsSize = 0;
  std::optional<std::string> filteredMessages;  // built anew when asked for
};
