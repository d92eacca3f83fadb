#pragma once
#include "engine/base/Event.h"
#include "game/shell/Singleton.h"
#include "game/shell/TimeManager.h"
#include "game/shell/TimerManager.h"

class LoaderManager;

// The root of the main scene. It sets up the services of one session, leads through the start-up, ticks the main timers and
// tears everything down.
class MainController : public SingletonBehaviour<MainController> {
 public:
  static constexpr const char* START_SCENE = "StartScene";

  Event<> OnGameLoaded;       // before the first queued window opens and before the tutorials
  Event<> OnGameFullyLoaded;  // one frame after the last step of the start-up
  Event<> Updated;            // each frame, after the timers

  MainController();
  ~MainController();

  bool IsGameLoaded() const { return isGameLoaded; }
  bool IsLoading = false;
  const std::string& PlatformId() const { return platformId; }

  ::TimerManager& TimerManager() { return *timerManager; }   // from the first frame on
  ::TimeManager* TimeManager() { return timeManager.get(); }  // once the profile has told the server's time
  ::LoaderManager* LoaderManager() { return loaderManager.get(); }

  void StartGame(const std::string& platformId);
  static void SetScreenSleepEnabled(bool enabled);
  void ErrorDownload(const std::string& message);
  void OnFailDownloadBundle();
  void LaunchedWithCustomParams(const std::string& options);
  void Dispose();  // before the scene goes

 private:
  std::unique_ptr<::TimerManager> timerManager;
  std::unique_ptr<::TimeManager> timeManager;
  std::unique_ptr<::LoaderManager> loaderManager;
  std::string platformId;
  bool isGameLoaded = false;
  bool disposed = false;
};
