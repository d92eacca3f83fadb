#pragma once
#include <optional>
#include <string>

#include "game/base/Exceptions.h"

// What the crash-report service is told beside the crashes that it sees itself.
class ICrashReportHelper {
 public:
  virtual ~ICrashReportHelper() = default;

  virtual void AddMarker(const std::string&) {}
  virtual void RemoveMarker(const std::string&) {}
  virtual void LogException(const std::exception&) {}
  virtual void SetKeyValue(const std::string&, const std::string&) {}
  virtual void UpdateData(std::optional<int> playerId = {}, const std::optional<std::string>& sessionId = {}) {
    (void)playerId, (void)sessionId;
  }
};

struct CrashReportHelper {
  // Does nothing until the platform services have started. Ask for it at every call.
  static ICrashReportHelper& Instance();
};
