/*
 * Simulates an achievement service in memory: accepted reports go into a map, from which the
 * progress list is answered at once.
 */
#include "platform/AchievementPlatform.h"

#include <map>

#include "platform/SimulatedService.h"

namespace {

// It knows the achievements a1 to a20.
class SimulatedAchievements : public IAchievementPlatform, public SimulatedService {
 public:
  SimulatedAchievements() : SimulatedService("Achievements") {}

  // The decision that stores the percent is also the caller's result. A refused report keeps the
  // former value; an accepted one replaces it, even with a lower number.
  Result<bool> ReportProgress(const std::string& id, int percent) override {
    Note("{} is at {} %", id, percent);
    auto decision = Decide();
    decision.Then(this, [this, id, percent](bool isAccepted) {
      if (isAccepted) progress[id] = percent;
    });
    return decision;
  }

  Result<std::vector<Progress>> Achievements() override {
    std::vector<Progress> list;
    // Only ids with an accepted report appear, and only exactly 100 counts as completed.
    for (auto& [id, percent] : progress) list.push_back({id, double(percent), percent == 100});
    Result<std::vector<Progress>> result;
    result.Give(list);
    return result;
  }

  Result<std::vector<std::string>> AchievementsDescriptions() override {
    std::vector<std::string> ids;
    for (int number = 1; number <= 20; ++number) ids.push_back("a" + std::to_string(number));
    Result<std::vector<std::string>> result;
    result.Give(ids);
    return result;
  }

 private:
  std::map<std::string, int> progress;
};

}  // namespace

IAchievementPlatform& IAchievementPlatform::Instance() {
  // Never deleted, so it stays usable while other statics are destroyed at exit.
  static auto& instance = *new SimulatedAchievements;
  return instance;
}
