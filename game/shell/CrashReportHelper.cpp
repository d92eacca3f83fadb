/*
 * Hands out one shared ICrashReportHelper, made at the first call.
 */
#include "game/shell/CrashReportHelper.h"

ICrashReportHelper& CrashReportHelper::Instance() {
  static ICrashReportHelper dummy;
  return dummy;
}
