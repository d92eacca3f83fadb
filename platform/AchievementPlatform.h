#pragma once
#include "engine/base/Waits.h"

// The device's service for achievements, where other players can see them. The game counts by itself and reports how far they are.
class IAchievementPlatform {
 public:
  struct Progress {
    std::string id;
    double percentCompleted = 0;
    bool completed = false;
  };

  virtual ~IAchievementPlatform() = default;
  virtual Result<bool> ReportProgress(const std::string& id, int percent) = 0;  // whether it was accepted
  virtual Result<std::vector<Progress>> Achievements() = 0;                     // in which the player has got anywhere
  virtual Result<std::vector<std::string>> AchievementsDescriptions() = 0;      // the ids of all that there are

  static IAchievementPlatform& Instance();
};
