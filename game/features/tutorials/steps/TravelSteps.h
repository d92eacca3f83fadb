#pragma once
#include "game/city/hud/DefHud.h"
#include "game/features/tutorials/steps/StepBases.h"

// The player picks where to go on the map of the world, and sets out.
class MapWindowStep : public WindowedTutorialStep {
 public:
  explicit MapWindowStep(std::string destination, bool showLocation = true)
      : WindowedTutorialStep(HudBehaviour::MAP_WINDOW), Destination(std::move(destination)), ShowLocation(showLocation) {}

  const std::string Destination;
  const bool ShowLocation;  // of an expedition with several maps; else its button alone

  bool SurvivesLocationLoad() const override { return true; }

 protected:
  void OnStepInterruptedByWindowClose() override { Finish(); }  // it closes for the journey
};
