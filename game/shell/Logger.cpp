/*
 * Funnels the game's log lines into the engine's log through Write, which marks them as the game's
 * own while they are written. Errors pass in every build, while plain lines and warnings pass only
 * in debug builds. The overloads with a type or an exception only build the text and call the
 * plain ones.
 */
#include "game/shell/Logger.h"

#include "game/net/ExceptionText.h"
#include "game/shell/Exceptions.h"

namespace {

std::string Categorised(LogType type, const std::string& message) { return fmt::format("[{}] {}", NameOf(type), message); }

}  // namespace

void Logger::Write(LogKind kind, const std::string& message) {
  // CrashController skips lines that reach it while this flag is set. The earlier value is put
  // back rather than false, so a write nested in another doesn't clear the flag too soon.
  bool before = std::exchange(isLoggingToDevice, true);
  ::Log::Write(kind, message);
  isLoggingToDevice = before;
}

void Logger::LogError(const std::string& message) { Write(LogKind::Error, message); }
void Logger::LogError(LogType type, const std::string& message) { LogError(Categorised(type, message)); }
void Logger::LogError(const std::exception_ptr& exception, const std::string& message) {
  LogError("Error: " + message + " exception: " + ExceptionText::Full(exception));
}
void Logger::LogCritical(const std::exception_ptr& exception, const std::string& message) {
  LogError("Critical: " + message + " exception: " + ExceptionText::Full(exception));
}
void Logger::ErrorIf(bool condition, const std::string& message) {
  if (condition) LogError(message);
}
void Logger::Log(const std::string& message, LogLevel level) { ErrorIf(level == LogLevel::error, message); }

void Logger::Verbose(const std::string& message) {
  if (IsVerbose) Log("Verbose: " + message);
}
void Logger::Log(const std::string& message) {
  if (BuildConfig::IsDebug) Write(LogKind::Info, message);
}
void Logger::Log(LogType type, const std::string& message) { Log(Categorised(type, message)); }
void Logger::LogWarning(const std::string& message) {
  if (BuildConfig::IsDebug) Write(LogKind::Warning, message);
}
void Logger::LogWarning(LogType type, const std::string& message) { LogWarning(Categorised(type, message)); }
void Logger::Assert(bool condition, const std::string& message) {
  // A release build neither logs nor throws here, whatever AssertThrows says.
  if (condition || !BuildConfig::IsDebug) return;
  LogError("Logger: Assert: " + message);
  if (AssertThrows) throw AssertionException(message);
}
