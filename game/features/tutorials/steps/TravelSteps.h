#pragma once
#include "game/features/tutorials/steps/StepBases.h"

// The player picks where to go on the map of the world, and sets out.
class MapWindowStep : public WindowedTutorialStep {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/MapWindow/MapWindow";

  explicit MapWindowStep(std::string destination, bool showLocation = false)
      : WindowedTutorialStep(TEMPLATE_PATH), Destination(std::move(destination)), ShowLocation(showLocation) {}

  const std::string Destination;
  const bool ShowLocation;  // only that; the player decides

  bool SurvivesLocationLoad() const override { return true; }

 protected:
  void OnStepInterruptedByWindowClose() override { Finish(); }  // it closes for the journey
};
