/*
 * Accepts log records in both forms and does nothing with them.
 */
#include "game/shell/KibanaLogger.h"

void KibanaLogger::Log(const std::string&, const std::string&, LogLevel) {}
void KibanaLogger::Log(const std::string&, LogLevel) {}
