#pragma once
#include "engine/ui/Button.h"
#include "game/ui/BaseTimer.h"

// The server is down for works. The screen counts the time until their end and then loads the game again; without a known end it
// tries every few minutes. It outlives the main scene, so it ticks timers of its own.
class TechWorkScreen : public Component {
 public:
  static constexpr int RELOAD_TIME_MINUTES = 5;

  static TechWorkScreen& CreateError(const std::string& message);

  void Init(const std::string& message);  // {"date": end of the works, "serverTime": now}, in seconds
  void Reload();
  void OpenCommunity();

  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("timer", timer, Required);
    f("timerLable", timerLable, Required);
    f("loading", loading, Required);
    f("reloadButton", reloadButton, Required);
    f("communityButton", communityButton, Required);
  }

 private:
  void ShowCountdown(bool show);

  Ref<TimerBehaviour> timer;
  Ref<SceneObject> timerLable, loading;
  Ref<Button> reloadButton, communityButton;
  TimerManager timerManager;
  bool reload = false;
};
