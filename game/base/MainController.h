#pragma once
#include "engine/base/Streams.h"
#include "game/base/AdvertisingManager.h"
#include "game/base/BuildConfig.h"
#include "game/base/Singleton.h"
#include "game/base/TimeManager.h"
#include "game/base/TimerManager.h"

class InputManagerMiddleMan;
class LoaderManager;
class ShowAdManager;

// What a session of the game shares, and its main timers. The Session beside it in the main scene makes what stands here, begins and
// ends it.
class MainController : public SingletonBehaviour<MainController> {
 public:
  Event<> OnGameLoaded;  // before the first queued window opens and before the tutorials
  Event<> OnTick;        // each frame, after the timers
  Stream<Unit> GameFullyLoadedObservable() const { return gameFullyLoadedSubject; }  // once, a frame after the last step

  bool IsGameLoaded() const { return isGameLoaded; }
  bool IsLoading() const { return isLoading; }
  const std::string& PlatformId() const { return platformId; }  // of the player, on every message to the server

  ::TimerManager& TimerManager() { return timerManager; }
  ::TimeManager* TimeManager() { return timeManager.get(); }  // null until the profile has told the server's time
  ::LoaderManager& LoaderManager() { return *loaderManager; }

  // Set while the objects of the main scene go, this one among them.
  static inline bool IsUnloading = false;

  std::string LoadingTag;  // how far the load has come; empty without a loading screen
  static std::string CurrentLoadingTag() { return Instance() ? Instance()->LoadingTag : ""; }

  ::AdvertisingManager AdvertisingManager;
  std::shared_ptr<::ShowAdManager> ShowAdManager;
  std::shared_ptr<InputManagerMiddleMan> InputManager;  // of the map

  static void SetScreenSleepEnabled(bool enabled);
  void LaunchedWithCustomParams(const std::string& options);  // "key=value&key=value"

  // What the start of the game calls on its way.
  void SetPlatformId(const std::string& id) { platformId = id; }
  void SetLoaderManager(std::shared_ptr<::LoaderManager> manager) { loaderManager = std::move(manager); }
  void SetLoading(bool is) { isLoading = is; }
  void SetServerTime(int64_t timestamp, bool report);
  void FinishLoading();
  void FinishPostLoading() { gameFullyLoadedSubject.Next({}); }

  void OnUpdate() override;

 private:
  ::TimerManager timerManager;
  std::unique_ptr<::TimeManager> timeManager;
  std::shared_ptr<::LoaderManager> loaderManager;
  Subject<Unit> gameFullyLoadedSubject;
  std::string platformId;
  bool isLoading = false;
  bool isGameLoaded = false;
};
