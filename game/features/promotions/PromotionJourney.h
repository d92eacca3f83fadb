#pragma once
#include "engine/base/Routine.h"
#include "game/profile/OfPlayer.h"

// Whoever is on a journey for a promotion goes home when that has ended: there is nothing left for him to do.
class PromotionJourney : public OfPlayer<PromotionJourney> {
 public:
  void Follow(const std::string& location);  // the player has arrived there

 private:
  Routine GoHome(std::string from);

  Subscription status;
  RoutineHost routines;
};
