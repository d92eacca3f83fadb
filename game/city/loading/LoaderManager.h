#pragma once
#include <set>
#include <string>

#include "engine/base/Event.h"
#include "engine/base/Routine.h"
#include "game/city/loading/LoadingPoint.h"

class LoaderBehaviour;

// Owns the loading screen, and turns the stages that others report into the progress of its bar.
class LoaderManager : public Living {
 public:
  Event<std::string> DownloadingTitleChanged;  // what is being downloaded, as a finished text

  void StartLoad(LoaderType type);
  void OpenLoadingScreen(LoaderType type);
  void ShowFirstLoadScreen() { StartLoad(LoaderType::LoadGame); }
  void DestroyLoader();

  // For journeys to other locations.
  void ShowLocationLoadScreen(const std::string& locationId, bool isFriend);
  Running LoadLocationAsync(const std::string& locationId, bool isFriend);
  void SetLocation(const std::string& locationId, bool isFriend);
  // What breaks off on the way would leave the screen standing for ever, so it ends the session.
  Routine OrEndSession(Routine journey);

  void SetProgress(LoadingPoint point, float seconds);
  void SetProgressInLoop(LoadingPoint point, int count, int index);  // a stage of `count` items, after each of them

  void SetTag(const std::string& tag, bool send = true);
  void SetPlayerId(const std::string& id);

  bool IsLoading() const { return bool(currentLoader); }
  int CurrentLoaderPercent() const;
  void FireDownloadingTitleChanged(const std::string& title) { DownloadingTitleChanged.Raise(title); }

 private:
  void RevealGame();
  void UpdateProgress(LoadingPoint point);
  float WeightOf(LoadingPoint point) const;

  Ref<LoaderBehaviour> currentLoader;
  LoaderType loaderType = LoaderType::LoadGame;
  float progress = 0;  // of the points before the last one
  float fullProgress = 1;
  std::set<LoadingPoint> completedSteps;
  LoadingPoint lastStep = LoadingPoint::None;
  Subscription loadedSubscription;
};
