#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/config/QuestDescription.h"
#include "game/config/RecordMap.h"
#include "game/rules/records/DbScenes.h"

// A few words between friends, and when they fall.
struct CutSceneData {
  struct CutScenePhrase {
    std::string Personage;
    bool LeftSide = false;
    std::string LocKey;
  };
  struct CutSceneDialog {
    std::vector<CutScenePhrase> Phrases;
  };

  int Id = 0;
  ExerciseRecord ExerciseDescription;  // what has to happen
  std::vector<CutSceneDialog> Dialog;  // each time the next one
  std::vector<Resource> Award;
  bool Camera = false, Repitable = false, ExpeditionStyle = false;  // the last one plays over the explorer
  bool Welcome = false;                                             // into a location that lies under its veil
  std::optional<int> Probability;                                   // in percent
  std::string Animation;
  std::optional<DbTutor> Tutorial;  // what follows
  std::string Location;

  explicit CutSceneData(const DbScene& record);
  static ExerciseRecord GetExerciseDescription(const DbQuest::DbExercise& record);
};

class CutSceneDB : public ConfigDbHandler<DbScenes> {
 public:
  const RecordMap<int, CutSceneData>& Scenes() const { return sceneById; }  // in the order of the table

 protected:
  void DbInitialized() override;

 private:
  RecordMap<int, CutSceneData> sceneById;
};
