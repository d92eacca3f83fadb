#pragma once
#include "game/base/MainController.h"
#include "game/city/hud/DefHud.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/MapController.h"
#include "game/features/tutorials/steps/WindowedTutorialStep.h"
#include "game/rules/records/DbLocations.h"

// The player picks where to go on the map of the world, and sets out.
class MapWindowStep : public WindowedTutorialStep {
 public:
  explicit MapWindowStep(std::string destination, bool showLocation = true)
      : WindowedTutorialStep(HudBehaviour::MAP_WINDOW), Destination(std::move(destination)), ShowLocation(showLocation) {}

  const std::string Destination;
  const bool ShowLocation;  // of an expedition with several maps; else its button alone

  bool SurvivesLocationLoad() const override { return true; }

 protected:
  // It closes for the journey. Who has closed it himself doesn't want to go.
  void OnStepInterruptedByWindowClose() override {
    bool isOnTheWay = MainController::Instance()->LoaderManager().IsLoading();
    if (isOnTheWay || MapController::Instance()->Map->CurrentLocation->id == Destination) Finish();
    else EndCurrentTutorial();
  }
};
