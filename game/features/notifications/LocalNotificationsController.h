#pragma once
#include "engine/base/Clock.h"
#include "game/base/Singleton.h"

// Reminds the player of his city while the game is away. On leaving it plans what the device will show; on return all of that goes.
class LocalNotificationsController : public SingletonBehaviour<LocalNotificationsController> {
 public:
  void OnStart() override { CancelAll(); }  // a start is a return, too
  void OnApplicationPause(bool paused) override;

  void ScheduleLocalNotifications();

  // When the player may hear of it: at 02:00 up to 06:15 he sleeps.
  static Moment GetDateTimePostponingIfAtNight(Duration delay);
  static std::vector<Duration> GetAvailableTimeWindows();  // each takes one reminder

 private:
  void Leave();
  void CancelAll();

  bool isAway = false;
};
