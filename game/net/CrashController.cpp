/*
 * Passes the engine's exception lines to KibanaLogger, and its error lines to both KibanaLogger
 * and CrashReportHelper.
 */
#include "game/net/CrashController.h"

#include "game/base/CrashReportHelper.h"
#include "game/base/Logger.h"
#include "game/net/KibanaLogger.h"

void CrashController::OnLogMessageReceived(const LogLine& line) {
  if (Logger::IsLoggingToDevice()) return;
  // The crash reporter sees exceptions by itself.
  if (line.kind == LogKind::Exception) return KibanaLogger::Log(line.text, line.stack, LogLevel::critical);
  // ReportErrors silences errors only; exceptions have been handled above, whatever its value.
  if (line.kind != LogKind::Error || !ReportErrors) return;
  KibanaLogger::Log("EngineError: " + line.text, line.stack, LogLevel::error);
  CrashReportHelper::Instance().LogException(EngineError(line.text, line.stack));
}
