#pragma once
#include "engine/base/Event.h"
#include "game/profile/OfPlayer.h"
#include "game/rules/records/DbAchievements.h"
#include "platform/AchievementPlatform.h"

// Something that the player works on all his life, like ten houses. It only ever gets more.
class Achievement : public Living {
 public:
  explicit Achievement(const DbAchievements::DbAchievement& data);
  void Init();

  const std::string& PlatformId() const { return data.androidId; }
  int Count() const { return count; }
  void UpdateProgress(int diff);

  void SetPlatform(IAchievementPlatform* to) { platform = to; }
  void ReportProgressToPlatform(bool completed, int percentCompleted);  // as far as the platform knows
  void ReportProgressToPlatformIfNotReported();                         // what it doesn't know yet

 private:
  int GetRealCount() const;  // by what stands in the city now
  void StartTracking();
  void StopTracking();
  void UpdatePlatformProgress();
  std::string VarName() const { return "Achievement" + std::to_string(data.id); }

  template <class... Args, class Call>
  void Watch(Event<Args...>& event, Call call) {
    watched.push_back(event.On(this, std::move(call)));
  }

  const DbAchievements::DbAchievement& data;
  int count;
  std::optional<int> platformProgress;  // percent
  IAchievementPlatform* platform = nullptr;
  std::vector<Subscription> watched;
};

class AchievementController : public OfPlayer<AchievementController> {
 public:
  AchievementController();

  const std::vector<std::unique_ptr<Achievement>>& Achievements() const { return achievementsList; }
  void SetPlatform(IAchievementPlatform* to);  // null once the player has signed out of it

 private:
  template <class Call>
  void ForEachWithId(const std::string& platformId, Call call);

  std::vector<std::unique_ptr<Achievement>> achievementsList;
  IAchievementPlatform* achievementPlatform = nullptr;
};
