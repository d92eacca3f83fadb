/*
 * Passes each error on in a fixed order: the device's log, the crash reporter, the listeners of
 * OnReport, and last, if shouldThrow is set, an AssertionException to the caller. Warnings and
 * plain messages go only to the listeners, without a stack. For a caught exception, the stack of
 * its throw is preferred, and the stack of the report goes along as an extra.
 */
#include "game/base/Report.h"

#include <execinfo.h>

#include <cstdlib>

#include "engine/base/ThrowStacks.h"
#include "game/base/BuildConfig.h"
#include "game/base/CrashReportHelper.h"
#include "game/base/ExceptionText.h"
#include "game/base/Logger.h"

namespace {

// Taking a stack costs little, naming its functions a lot. The same reports come from the same places.
std::string CurrentStack(int cutFrames) {
  // Keyed by the raw addresses left after cutting, so the same path through the code is named only
  // once and its text is reused.
  static std::map<std::vector<void*>, std::string> known;
  std::vector<void*> frames(48);
  frames.resize(backtrace(frames.data(), int(frames.size())));
  // The added 1 stands for this function's own frame. A count of 1 thus removes two frames, this
  // one and that of Report::Error; the minimum keeps a short stack from being cut past its end.
  frames.erase(frames.begin(), frames.begin() + std::min(frames.size(), size_t(1 + cutFrames)));

  auto [entry, isNew] = known.try_emplace(frames);
  if (!isNew) return entry->second;
  std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(frames.data(), int(frames.size())), std::free);
  // If the names can't be had, the text stays empty, and is remembered as such.
  for (size_t i = 0; names && i < frames.size(); ++i) (entry->second += names.get()[i]) += '\n';
  return entry->second;
}

// Rethrowing is the way to reach the object behind the pointer. Whatever doesn't derive from
// std::exception is wrapped with its text in a runtime_error.
void RecordItself(const std::exception_ptr& exception) {
  try {
    std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    CrashReportHelper::Instance().LogException(error);
  } catch (...) {
    CrashReportHelper::Instance().LogException(std::runtime_error(ExceptionText::Full(exception)));
  }
}

}  // namespace

void Report::Error(const std::string& reason, int cutStackFramesCount) {
  LogErrorToDevice("Report.Error: " + reason);
  std::string stack = CurrentStack(cutStackFramesCount);
  CrashReportHelper::Instance().LogException(LoggedException(reason, stack));
  OnReport().Raise("Report.Error: " + reason, stack, LogLevel::error);
  if (shouldThrow) throw AssertionException(reason);
}

void Report::Error(const std::exception_ptr& exception, const std::optional<std::string>& message) {
  std::string text = ExceptionText::Full(exception), thrownAt = StackOfThrow(exception), stack = CurrentStack(1);
  LogErrorToDevice("Report.Error: " + message.value_or("") + " exception: " + text + "\n" + thrownAt);

  auto& crashes = CrashReportHelper::Instance();
  if (message) crashes.SetKeyValue(MESSAGE_KEY, *message);
  // The keys must be set before the exception is logged, and are emptied afterwards so that they
  // don't cling to a later report.
  if (!thrownAt.empty()) crashes.SetKeyValue(LOG_STACK_KEY, stack);
  if (thrownAt.empty()) crashes.LogException(LoggedException(text, stack));
  else RecordItself(exception);
  if (!thrownAt.empty()) crashes.SetKeyValue(LOG_STACK_KEY, "");
  if (message) crashes.SetKeyValue(MESSAGE_KEY, "");

  OnReport().Raise("Report.Error: " + text + ": " + message.value_or(""), thrownAt + "\n" + stack, LogLevel::error);
  // Throwing comes last, so the report is complete before the caller's flow is broken off.
  if (shouldThrow) throw AssertionException(message.value_or("") + " " + text);
}

// The count is 2 because this overload adds a frame of its own between the caller and the
// reporting one.
void Report::Error() { Error("<unknown>", 2); }

void Report::ErrorIf(bool condition, const std::string& msg) {
  if (condition) Error(msg, 2);
}

void Report::Warn(const std::string& msg) { OnReport().Raise("Report.Warn: " + msg, "", LogLevel::warning); }
void Report::Log(const std::string& msg) { OnReport().Raise("Report.Log: " + msg, "", LogLevel::info); }

Event<std::string, std::string, LogLevel>& Report::OnReport() {
  static auto& event = *new Event<std::string, std::string, LogLevel>;  // others may still report while the program ends
  return event;
}

void Report::LogErrorToDevice(const std::string& msg) {
  // The flag is up only during the call of the logger, so code that runs within it can tell these
  // lines from others.
  isLoggingErrorToEngine = true;
  Logger::LogError(msg);
  isLoggingErrorToEngine = false;
}

void ContextLogger::ReleaseReportDebugWarn(const std::string& msg) const {
  if (!BuildConfig::IsDebug) Report::Error(GetMsg(msg), 1);
}
