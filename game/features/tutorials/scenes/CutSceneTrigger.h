#pragma once
#include "game/config/CutSceneDB.h"
#include "game/features/quests/exercises/ExerciseFactory.h"

// Watches for what lets a scene play, each time anew.
class CutSceneTrigger : public Living {
 public:
  const CutSceneData& Data;
  Event<int> OnTriggered;      // the scene's id
  int CurrentPhrasesPack = 0;  // the dialogue that comes next

  explicit CutSceneTrigger(const CutSceneData& data)
      : Data(data), exercise(ExerciseFactory::MakeExercise(data.ExerciseDescription, nullptr)) {
    exercise->OnChanged.On(this, [this](bool isFinished) {
      if (isFinished) OnTriggered.Raise(Data.Id);
    });
  }

  void StartTracking() {
    exercise->Init();
    exercise->StartTracking();
  }
  void StopTrack() { exercise->StopTracking(); }

 private:
  std::unique_ptr<Exercise> exercise;
};
