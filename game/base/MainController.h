#pragma once
#include "engine/base/Streams.h"
#include "game/base/AdvertisingManager.h"
#include "game/base/BuildConfig.h"
#include "game/base/NetStatus.h"
#include "game/base/Singleton.h"
#include "game/base/TimeManager.h"
#include "game/base/TimerManager.h"
#include "game/net/CrashController.h"

class InputManagerMiddleMan;
class LoaderManager;
class ShowAdManager;
class StartUp;

// The root of the main scene. It sets up the services of one session, leads through the start-up, ticks the main timers and
// tears everything down.
class MainController : public SingletonBehaviour<MainController> {
 public:
  static constexpr const char* START_SCENE = "StartScene";

  MainController();
  ~MainController();

  Event<> OnGameLoaded;  // before the first queued window opens and before the tutorials
  Event<> OnTick;        // each frame, after the timers
  Stream<Unit> GameFullyLoadedObservable() const { return gameFullyLoadedSubject; }  // once, a frame after the last step

  bool IsGameLoaded() const { return isGameLoaded; }
  bool IsLoading() const { return isLoading; }
  const std::string& PlatformId() const { return platformId; }  // of the player, on every message to the server

  ::TimerManager& TimerManager() { return timerManager; }
  ::TimeManager* TimeManager() { return timeManager.get(); }  // null until the profile has told the server's time
  ::LoaderManager& LoaderManager() { return *loaderManager; }

  ::AdvertisingManager AdvertisingManager;
  std::unique_ptr<::ShowAdManager> ShowAdManager;
  const std::unique_ptr<InputManagerMiddleMan> InputManager;  // of the map
  ::CrashController CrashController;

  void StartGame(const std::string& id);
  static void SetScreenSleepEnabled(bool enabled);
  void LaunchedWithCustomParams(const std::string& options);  // "key=value&key=value"

  // The end of the session, and the screen that says why.
  void EndSession(NetStatus status, const std::string& message = {});
  void ErrorDownload(const std::string& message);
  void OnFailDownloadBundle();

  void Dispose();  // before the scene goes

  // What the start-up calls on its way.
  void BeginLoading();
  void SetServerTime(int64_t timestamp, bool report);
  void FinishLoading();
  void FinishPostLoading() { gameFullyLoadedSubject.Next({}); }

  void OnCreate() override;
  void OnStart() override;
  void OnUpdate() override;

 private:
  Routine Begin();
  void OnLogLine(const LogLine& line);

  ::TimerManager timerManager;
  std::unique_ptr<::TimeManager> timeManager;
  std::unique_ptr<::LoaderManager> loaderManager;
  std::unique_ptr<StartUp> startUp;
  Subscription errorsWhileLoading;
  Subject<Unit> gameFullyLoadedSubject;
  std::string platformId;
  bool isLoading = false;
  bool isGameLoaded = false;
  bool disposed = false;
};
