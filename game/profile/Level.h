#pragma once
#include "engine/base/Streams.h"
#include "game/config/LevelsDB.h"

// The player's level, and the experience gained within it.
class Level : public Living {
 public:
  Event<int, int> OnLevelChanged;  // the new and the old one, once for each level gained
  Subject<int> LevelChangedObservable;
  Event<int> OnExperienceChanged;

  Level(int level, int experience);
  ~Level();

  int Value() const { return value; }
  int Experience() const { return experience; }
  const LevelData& CurrentLevelData() const { return *data; }
  std::optional<int> ExpToNextLevel() const;  // nothing on the last level

  void AddExperience(int count);

 private:
  int value;
  int experience;
  const LevelData* data = nullptr;
};
