#pragma once
#include <functional>
#include <optional>
#include <string>
#include <unordered_set>

#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/scene/SceneObject.h"
#include "game/base/LogType.h"

// When a record was made, and by whom.
struct KibanaMeta {
  int64_t time = 0;  // Unix seconds
  std::optional<int> playerId;
  std::optional<std::string> platformId, sessionId;

  static KibanaMeta CreateDefault();

  template <class Fields>
  void Describe(Fields& f) {
    f("time", time, Required);
    f("playerId", playerId);
    f("platformId", platformId);
    f("sessionId", sessionId);
  }
};

// Sends records of errors and warnings to the game server, beside the session's own messages. The first one that fails
// silences it until the main scene is loaded again.
class KibanaLogger : public Component {
 public:
  using LogMeta = KibanaMeta;

  // Each text with its stack once while the main scene lives.
  static void Log(const std::string& message, const std::string& stackTrace, LogLevel level);
  static void Log(const std::string& message, LogLevel level);

  void OnCreate() override;

  static KibanaLogger* OfMainScene();  // null between two loads
  void LogReplacingMeta(const std::string& message, LogLevel level, std::function<void(bool)> sentCallback = {},
                        const std::optional<LogMeta>& meta = {});

 private:
  static Json CreatePayload(const std::string& message, LogLevel level, const LogMeta& meta);
  Routine Send(Json payload, std::function<void(bool)> sentCallback);

  std::unordered_set<size_t> reported;
  bool failedSending = false;
};
