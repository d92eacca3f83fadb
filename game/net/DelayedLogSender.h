#pragma once
#include "game/base/LogType.h"
#include "game/base/Singleton.h"

// Keeps one log record across a reload or a restart: why the last session ended. It goes out, with the time and the ids of
// its writing, when the next main scene has started.
class DelayedLogSender : public Singleton<DelayedLogSender> {
 public:
  void AddLog(const std::string& message, LogLevel logLevel = LogLevel::error);  // the first record stays
  void TrySendLogs();

 private:
  void TrySetMessage(const std::string& message, LogLevel logLevel);
  void OnSent(bool isSent);

  bool sending = false;
};
