#pragma once
#include <functional>

#include "game/features/tutorials/scenes/CutScene.h"
#include "game/features/tutorials/scenes/CutSceneTrigger.h"
#include "game/profile/OfPlayer.h"

// Decides when scenes play: one at a time, in their own location, when the player has nothing else in front of him. The server remembers
// those that come only once.
class CutSceneManager : public OfPlayer<CutSceneManager> {
 public:
  // Who plays scenes over the explorer of an expedition. None as long as there is no explorer.
  static inline std::function<std::unique_ptr<CutScene>(const CutSceneData&, int dialogue)> OverExplorer;

  Event<int> OnSceneClosed;  // its id

  void Init();  // when the player has loaded
  bool IsPlaying() const { return cutScene != nullptr; }

 private:
  struct Accepted {
    const CutSceneData* data;
    int dialogue;
  };

  void OnLocationStartLoad();
  void OnLocationLoaded(bool isFriend);
  void OnTriggered(int id);
  bool AddCutScene(const CutSceneTrigger& scene);
  static bool CheckWindowsTutorialsLocation(const CutSceneData& scene);
  void StartWaiting();  // those that may begin, as soon as nothing else is being seen
  void StartNext();
  void StartCutScene(const Accepted& scene);
  void RemoveCutScene(int id);

  std::map<int, std::unique_ptr<CutSceneTrigger>> ActiveCutScenes;  // of the location on show
  std::map<std::string, Accepted> waiting;                          // by location
  std::unique_ptr<CutScene> cutScene;
};
