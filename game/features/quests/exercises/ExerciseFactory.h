#pragma once
#include "engine/base/Describe.h"
#include "game/features/quests/exercises/Exercise.h"

// The server calls the types of exercises by the names that they have here: "CollectItems".
std::string MemberNameOf(ExerciseType type);

struct ItemData;

// Makes the exercise for a task. A type that the game doesn't know gives one that is never finished, so that all others of its quest
// keep their places.
class ExerciseFactory {
 public:
  // With what the server has saved of it, if anything.
  static std::unique_ptr<Exercise> MakeExercise(const ExerciseRecord& description, const Json::Object* exerciseInfo, const Path& path = {});

  // Those of a quest that the server describes itself.
  static std::vector<std::unique_ptr<Exercise>> ParseExercises(const Json::Object& quest, bool makeProductionTypeRemove);

  static bool CheckCanSkipWithoutConfigs(const ItemData& item);
};
