#pragma once
#include "game/base/Singleton.h"
#include "game/base/TimerManager.h"
#include "game/rules/Resource.h"

// Asks the player to rate the game, and stops asking when he has, or has said "later" twice. The device remembers all of it.
class RateAppController : public SingletonBehaviour<RateAppController> {
 public:
  static constexpr int MAX_LATER_ANSWER_COUNT = 2;
  static constexpr const char* APP_RATED_KEY = "APP_ALREADY_RATED";
  static constexpr const char* TIMER_END_KEY = "RATE_APP_REQUEST_TIMER_END";  // Unix seconds
  static constexpr const char* LATER_ANSWER_COUNT_KEY = "LATER_ANSWER_COUNT";
  static constexpr std::chrono::hours ASK_DELAY_LONG{48};
  static constexpr int SCENE_BEFORE = 112;  // which ends on a high note

  void Init();  // the game has loaded
  void ShowWindow();
  void OnResult(bool rated);
  void Check(const std::vector<Resource>& awards);  // a thing to put up is a good moment to ask

  static bool IsAppRated();
  static int LaterCount();

 private:
  void SetTimer(Duration delay);
  void OnTimer();  // the next level is the moment
  void OnLevelChanged();
  void AskAfter(const std::vector<Resource>& awards);
  static void SaveAppRated();

  TimerPtr timer;
  Subscription nextLevel, freeScreen;
};
