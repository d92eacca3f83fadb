#include "game/profile/Level.h"

#include "game/config/DataBaseController.h"
#include "game/config/LevelData.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/ProfileController.h"
#include "game/ui/Analytics.h"

// Whoever has come further than the tables go keeps his level, and has what their last one gives.
Level::Level(int level, int experience) : value(level), experience(experience) {
  for (int known = level; known > 0 && !data; --known) data = DataBaseController::Instance().GetLevelData(known);
  if (!data) throw std::invalid_argument(fmt::format("there is no level {}", level));
  Analytics::playerLevel = level;
}

Level::~Level() { Analytics::playerLevel.reset(); }

std::optional<int> Level::ExpToNextLevel() const {
  if (!data->totalExpToNextLevel) return {};
  return *data->totalExpToNextLevel - experience;
}

void Level::AddExperience(int count) {
  int old = value;
  experience += count;
  while (data->totalExpToNextLevel && experience >= *data->totalExpToNextLevel) {
    auto* next = DataBaseController::Instance().GetLevelData(value + 1);
    if (!next) break;  // nothing lies beyond the last level
    experience -= *data->totalExpToNextLevel;
    ++value;
    data = next;
  }
  int now = value;
  Analytics::playerLevel = now;
  OnExperienceChanged.Raise(experience);
  if (now == old) return;
  EconomyWindows::Current().QueueLevelUp(old, now);
  Analytics::TrackLevel(now, ProfileController::Instance()->CreationTime());
  for (int level = old + 1; level <= now; ++level) {
    OnLevelChanged.Raise(level, level - 1);
    LevelChangedObservable.Next(level);
  }
}
