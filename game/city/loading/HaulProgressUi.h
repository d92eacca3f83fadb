#pragma once
#include "engine/ui/Graphic.h"
#include "game/assets/HaulProgressor.h"

// A thin strip along the bottom of the screen while downloads run. Its colour tells developers how much there is to come.
class HaulProgressUi : public Graphic {
 public:
  static constexpr float ShowEnabledTime = 1;  // seconds after the last news
  static constexpr int Height = 2;             // pixels
  static constexpr int AlwaysVisibleSizeWidth = 4;

  void OnDownloadStateChanged(const std::optional<HaulProgressor::State>& state);

  void OnCreate() override;
  void OnUpdate() override;
  void Draw(DrawList& list) override;

 private:
  std::optional<HaulProgressor::State> lastState;
  float enabledTime = 0;
};
