#pragma once
#include "engine/base/Log.h"

// Watches the engine's log. What the game hasn't reported itself becomes a crash record and a record for the server.
class CrashController : public Living {
 public:
  bool ReportErrors = true;  // the profile can turn it off

  void Start() { listening = Log::OnLine().On(this, &CrashController::OnLogMessageReceived); }
  void Stop() { listening.End(); }

 private:
  void OnLogMessageReceived(const LogLine& line);

  Subscription listening;
};
