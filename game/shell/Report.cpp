/*
 * Turns an error into a device log line, a crash report with the current stack and a KibanaLogger
 * record, in that order. Throwing comes last, so with shouldThrow set the records are made before
 * control leaves. Warn and Log go to KibanaLogger only.
 */
#include "game/shell/Report.h"

#include <execinfo.h>

#include <cstdlib>

#include "game/net/ExceptionText.h"
#include "game/shell/BuildConfig.h"
#include "game/shell/CrashReportHelper.h"
#include "game/shell/KibanaLogger.h"
#include "game/shell/Logger.h"

namespace {

std::string CurrentStack(int cutFrames) {
  void* frames[32];
  int count = backtrace(frames, 32);
  // backtrace_symbols returns a single allocated block, so one free releases all the names. It may
  // also return null, and then the text stays empty.
  std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(frames, count), std::free);
  std::string text;
  // Frame 0 is this function, hence the 1. ErrorIf passes 2 to cut Error and itself as well, so
  // its stack starts at frame 3, the caller, as long as nothing is inlined.
  for (int i = 1 + cutFrames; names && i < count; ++i) (text += names.get()[i]) += '\n';
  return text;
}

}  // namespace

void Report::Error(const std::string& reason, int cutStackFramesCount) {
  // Goes through Logger, whose lines CrashController skips, so the error isn't reported a second
  // time from the log.
  LogErrorToDevice("Report.Error: " + reason);
  std::string stack = CurrentStack(cutStackFramesCount);
  CrashReportHelper::Instance().LogException(LoggedException(reason, stack));
  KibanaLogger::Log("Report.Error: " + reason, stack, LogLevel::error);
  if (shouldThrow) throw AssertionException(reason);
}

void Report::Error(const std::exception_ptr& exception, const std::optional<std::string>& message) {
  LogErrorToDevice("Report.Error: " + message.value_or("") + " exception: " + ExceptionText::Full(exception));
  std::string stack = CurrentStack(1);
  if (message) CrashReportHelper::Instance().SetKeyValue("message", *message);
  CrashReportHelper::Instance().LogException(LoggedException(ExceptionText::Full(exception), stack));
  // Emptied again, or the text would stay attached to later reports that have no message.
  if (message) CrashReportHelper::Instance().SetKeyValue("message", "");
  KibanaLogger::Log("Report.Error: " + ExceptionText::Full(exception) + ": " + message.value_or(""), stack, LogLevel::error);
  if (shouldThrow) throw AssertionException(message.value_or(""));
}

void Report::Error() { Error("<unknown>", 1); }

void Report::ErrorIf(bool condition, const std::string& msg) {
  if (condition) Error(msg, 2);
}

void Report::Warn(const std::string& msg) { KibanaLogger::Log("Report.Warn: " + msg, LogLevel::warning); }
void Report::Log(const std::string& msg) { KibanaLogger::Log("Report.Log: " + msg, LogLevel::info); }

void Report::LogErrorToDevice(const std::string& msg) {
  isLoggingErrorToEngine = true;
  Logger::LogError(msg);
  isLoggingErrorToEngine = false;
}

void ContextLogger::ReleaseReportDebugWarn(const std::string& msg) const {
  if (!BuildConfig::IsDebug) Report::Error(GetMsg(msg), 1);
}
