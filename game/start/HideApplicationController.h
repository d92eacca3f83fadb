#pragma once
#include "engine/base/Clock.h"
#include "game/base/Singleton.h"

// A city that was left for long would be stale. This reloads the game when the player comes back on another day, by his clock or by the
// server's, or at an hour that is two or more away from the one at which the game was loaded. Behind another window the game runs on, and
// only his new day counts. Who has left the game open and the room finds that and its presents when he is back. It also does so when the
// device's clock is set back, since the server's never is.
class HideApplicationController : public SingletonBehaviour<HideApplicationController> {
 public:
  void Init();  // the game is loaded now, with the city of the moment when the server told of it
  void OnApplicationPause(bool paused) override;
  void OnApplicationFocus(bool hasFocus) override;
  void OnUpdate() override;

  static bool IsStale(Moment openTime, Moment now);

 private:
  void OnReturn();
  static bool HasDayChanged();
  void Reload();

  double untouched = 0;  // for so many seconds of the open game
  Moment openTime, lastFrame;
  bool isInited = false;
};
