#pragma once
#include "game/base/Singleton.h"

// Lives in the start scene and survives every reload of the game. It loads the main scene, unloads it when a session ends, and
// loads it again.
class StartController : public SingletonBehaviour<StartController> {
 public:
  static constexpr const char* MAIN_SCENE = "MainScene";

  bool IsLoaded = false;       // the game has been loaded once
  std::string LastPlatformId;  // of the last session
  std::string BuildClientHash, BuildServerHash;

  void OnCreate() override;
  void OnStart() override;
  void OnApplicationPause(bool paused) override;

  // The way back into the game from every screen that ends a session. It does nothing while a load runs. What is asked for during
  // the opposite follows it: a player may press "reload" at once, and a session may end before it has begun.
  void LoadMainScene();
  void UnloadMainScene();

 private:
  enum class LoadType { Unload, Load };

  void StartLoadRoutine(LoadType type);
  Routine LoadRoutine(LoadType type);

  std::optional<LoadType> running;
  std::optional<LoadType> next;  // was asked for meanwhile
};
