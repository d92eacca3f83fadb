/*
 * Passes log lines on to the reporters. Lines written through Logger are skipped, exceptions go to
 * KibanaLogger alone, and errors go to both reporters, but only while ReportErrors is set.
 */
#include "game/shell/CrashController.h"

#include "game/shell/CrashReportHelper.h"
#include "game/shell/KibanaLogger.h"
#include "game/shell/Logger.h"

void CrashController::OnLogMessageReceived(const LogLine& line) {
  if (Logger::IsLoggingToDevice()) return;
  // The crash reporter sees exceptions by itself.
  if (line.kind == LogKind::Exception) return KibanaLogger::Log(line.text, line.stack, LogLevel::critical);
  if (line.kind != LogKind::Error || !ReportErrors) return;
  KibanaLogger::Log("EngineError: " + line.text, line.stack, LogLevel::error);
  CrashReportHelper::Instance().LogException(EngineError(line.text, line.stack));
}
