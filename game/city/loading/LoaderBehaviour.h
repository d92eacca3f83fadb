/*
 * Declares the component of a loading screen: callers hand it a target for the bar, and it moves
 * there over the following frames. The slider's own value serves as the current state, so a screen
 * without a bar reports a progress of 0.
 */
#pragma once
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/city/loading/DownloadDataBinder.h"
#include "game/city/loading/LoadingPoint.h"
#include "game/city/loading/LoadingTipsView.h"

// The loading screen.
class LoaderBehaviour : public Component {
 public:
  // Also keeps the duration above zero, since OnUpdate divides by it.
  static constexpr float MinDurationToDesireValue = 0.1f;

  virtual void Init(LoaderType type);

  void SetProgressInstantly(float value);
  void SetProgress(float value, float seconds);  // moves the bar there; called thousands of times while a city is built
  float Progress() const { return progressBar ? progressBar->Value() : 0; }
  void SetPlayerId(const std::string& id);
  void SetTag(const std::string& tag);

  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("progressBar", progressBar);
    f("progressField", progressField);
    f("playerId", playerId);
    f("loadingTag", loadingTag);
    f("preloaderPlaceHolder", preloaderPlaceHolder, Required);
    f("tipsView", tipsView);
    f("download", download, Required);
  }

 private:
  Ref<Slider> progressBar;
  Ref<Label> progressField, playerId, loadingTag;
  Ref<SceneObject> preloaderPlaceHolder;
  Ref<LoadingTipsView> tipsView;
  Ref<DownloadDataBinder> download;

  float from = 0, target = 0;
  // A move is under way while elapsed is below duration. Both at 0 mean that nothing moves.
  float elapsed = 0, duration = 0;
};
