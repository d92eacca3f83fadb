#pragma once
#include "engine/base/Streams.h"
#include "game/city/loading/LoadingPoint.h"
#include "game/config/LocalizationComponent.h"

// Tips, jokes and stories that pass the time while something loads. A new player is welcomed instead.
class LoadingTipsView : public Component {
 public:
  static constexpr float TIP_DURATION = 4;
  static constexpr float FIRST_LAUNCH_TIP_DURATION = 5;
  static constexpr double JOKE_PROBABILITY = 0.2;
  static constexpr double STORY_PROBABILITY = 0.3;
  static constexpr double FRIEND_JOKE_PROBABILITY = 0.4;

  // Each value of the stream ends the tip on show.
  void Init(LoaderType type, Stream<Unit> nextTip);

  template <class Fields>
  void Describe(Fields& f) {
    f("tipTextFiled", tipTextFiled, Required);
  }

 private:
  Routine ShowTips();
  Routine Wait(float seconds);
  void Show(const std::string& key);
  std::string DrawTip() const;

  Ref<LocalizationComponent> tipTextFiled;
  LoaderType loaderType = LoaderType::LoadGame;
  std::string currentTip;
  Running pause;
};
