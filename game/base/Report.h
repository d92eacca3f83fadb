#pragma once
#include <exception>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "game/base/LogType.h"

// Tells the developers of a state that is unexpected but can be survived. The game goes on.
class Report {
 public:
  // What the crash reporter is told beside an exception.
  static constexpr const char* MESSAGE_KEY = "message";
  static constexpr const char* LOG_STACK_KEY = "log-stack";

  // To the device's log, the crash reporter and, once for each text and stack, to the server. The stack leaves out as many of the
  // innermost frames as the count says; 1 stands for this call itself.
  static void Error(const std::string& reason, int cutStackFramesCount = 1);
  static void Error(const std::exception_ptr& exception, const std::optional<std::string>& message = "");
  static void Error();
  static void ErrorIf(bool condition, const std::string& msg);

  // Only to the server, and every time.
  static void Warn(const std::string& msg);
  static void Log(const std::string& msg);

  static void LogErrorToDevice(const std::string& msg);
  static bool IsLoggingErrorToEngine() { return isLoggingErrorToEngine; }

  // What the server shall learn: a text, where it comes from, and how bad it is.
  static Event<std::string, std::string, LogLevel>& OnReport();

  static inline bool shouldThrow = false;  // every Error ends in an AssertionException

 private:
  static inline bool isLoggingErrorToEngine = false;
};

// Reports with a fixed text in front.
class ContextLogger {
 public:
  explicit ContextLogger(std::string contextMsg) : contextMsg(std::move(contextMsg)) {}

  std::string GetMsg(const std::string& msg) const { return contextMsg + ": " + msg; }
  void ReportError(const std::string& msg) const { Report::Error(GetMsg(msg), 1); }
  void ReportError(const std::exception_ptr& exception, const std::string& userMsg) const { Report::Error(exception, GetMsg(userMsg)); }
  void ReportError(const std::exception_ptr& exception) const { Report::Error(exception, contextMsg); }
  void ReleaseReportDebugWarn(const std::string& msg) const;

 private:
  std::string contextMsg;
};
