#pragma once
#include "game/profile/OfPlayer.h"

class LocationLockModel;

// Leads to what has just opened: a location, or the expedition that a story sets out for.
class MapWindowTutorialsController : public OfPlayer<MapWindowTutorialsController> {
 public:
  MapWindowTutorialsController();

 private:
  static void HandleLocationStateChanged(const LocationLockModel& location);
  static void OnQuestStarted(int questId);
};
