/*
 * Accepts a log record and returns without doing anything with it.
 */
#include "game/shell/DelayedLogSender.h"

void DelayedLogSender::AddLog(const std::string&, LogLevel) {}
