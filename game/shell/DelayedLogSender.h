#pragma once
#include <string>

#include "game/shell/LogType.h"
#include "game/shell/Singleton.h"

// Keeps one log record over a reload or a restart: why the session has ended.
class DelayedLogSender : public Singleton<DelayedLogSender> {
 public:
  void AddLog(const std::string& message, LogLevel level = LogLevel::error);
};
