#pragma once
#include "game/base/Singleton.h"
#include "game/base/TimerManager.h"

// Finds out where a flow gets stuck: gathers its steps up to a moment, and then sends them to the server as one line. Whoever has
// come through ends it before.
class DebugTimerLogger : public Singleton<DebugTimerLogger>, public Living {
 public:
  enum class Tags { billing };

  void StartTimer(Tags tag, Moment time);
  void AddLog(Tags tag, const std::string& text);  // nothing unless the timer runs
  void AbortTimer(Tags tag, bool shallFire);       // sends what there is, or drops it

 private:
  struct Flow {
    TimerPtr timer;
    std::string text;
  };

  std::map<Tags, Flow> flows;
};
